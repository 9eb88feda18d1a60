#include "client/Common/GachaViews/GachaViewBase.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Api/Gacha/GachaSceneApi.h"
#include "client/Api/Gacha/GachaUtility.h"
#include "client/Api/Home/TutorialApi.h"
#include "client/Api/Shop/ShopBridgeDatum.h"
#include "client/Common/GachaViews/GachaCards.h"
#include "client/Common/GachaViews/GachaDrawDialogContent.h"
#include "client/Common/GachaViews/GachaExchangeShopContent.h"
#include "client/Common/GachaViews/WinningRate.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Common/Platform/AttributionManager.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneDepths.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/Master/NamedRows.h"
#include "core/State/Account.h"

namespace Vorn {

using namespace engine;
using Resource = GachaUtility::GachaResouce;

namespace {

constexpr const char* Attention =
    "◆注意事項\r\n"
    "・ガチャの内容は予告なく変更する場合がございます。\r\n"
    "・ガチャから出現する隊員の提供割合は、隊員によって異なります。\r\n"
    "・ガチャから出現する隊員は重複する場合がございますが、同じ隊員を重複して獲得することはできません。\r\n"
    "・出現した隊員が重複した場合、該当の隊員の核に自動で変換されます。\r\n"
    "・獲得した核は直接所持数に追加されます。\r\n"
    "・サーバーとの通信状況によってはガチャの演出の一部または全部が正常ではない状態で"
    "表示されることがございますが、隊員やアイテム等の獲得は正しく行われております。\r\n"
    "・ガチャは1回ごとに提供割合にもとづいて抽選を行っております。"
    "そのため提供割合が1%の隊員が100回中1回必ず出現するわけではございません。\r\n"
    "\r\n"
    "◆マイレージについて\r\n"
    "・マイレージは対象のガチャを実行するたびに1P 獲得できます\r\n"
    "・人事チケットを使用してガチャを実行した場合もマイレージを獲得できます。\r\n"
    "・マイレージはガチャごとに累積され、ガチャが終了するまで保持されます。\r\n"
    "・マイレージはガチャ画面にある交換所にて使用することができます。\r\n"
    "\r\n"
    "◆ガチャPtについて\r\n"
    "・ガチャの開催期間が終了後に自動でマイレージからガチャPtに変換されます\r\n"
    "・マイレージはガチャ画面にあるガチャPtから使用することができます。";

std::string Question(int32_t draws) { return base::Format("{0}回人員募集を行いますか？", draws); }

int64_t Owned(const GachaDrawDatum& datum) {
  return GachaUtility::GetResourcePossessionCount(datum.Resource->Type, datum.Resource->Id);
}

// By the server, since the device's clock may be wrong. Absent when it gives no answer.
Asking<bool> IsOnSale(int64_t gachaId) {
  auto gachas = co_await GachaSceneApi::GetGachaList();
  if (!gachas) co_return std::nullopt;
  co_return std::ranges::any_of(*gachas, [=](auto& gacha) { return gacha && gacha->Id == gachaId; });
}

int64_t OwnedGems() { return GachaUtility::GetResourcePossessionCount("Gem", 0); }

}

void GachaViewBase::Initialize() {
  _gachaBannerSpinBox->SetSelectContentEvent(
      Bound(*this, [this](const GachaBannerDatum& banner) { OnClickBanner(banner); }));
}

void GachaViewBase::SetModelSetting(Handle<Object> modelRoot, std::string modelLayer) {
  _modelRoot = modelRoot;
  _modelLayer = std::move(modelLayer);
}

void GachaViewBase::OnEnabled() {
  if (isChangeDisable && _currentGachaDatum) SetDatum(_currentGachaDatum);
}

void GachaViewBase::OnDisabled() {
  isChangeDisable = true;
  DeleteModel();
}

void GachaViewBase::SetData(std::vector<Gacha> data, GachaExchangeInfos info,
                            VORN::Ref<VORN::GachaPointExchangeInfo> gachaPointInfo, int64_t currentGachaId) {
  _gachaData = std::move(data);
  _exchangeInfos = std::move(info);
  if (gachaPointInfo) _gachaPointExchangeInfo = gachaPointInfo;
  if (!GachaUtility::IsTutorial()) {
    std::erase_if(_gachaData, [](auto& gacha) { return gacha->Id == GachaDatum::TutorialId; });
  }
  _notOpenImageObject->SetActive(!IsOpen());
  _exchangePointArea->SetActive(IsOpen());
  if (!IsOpen()) return base::Log::Error("[Gacha] GachaDataが0個で来ました");

  std::vector<GachaBannerDatum> banners;
  for (auto& gacha : _gachaData) banners.push_back({gacha->Id, gacha->HomeBannerAsset, gacha->ShopItemData});
  auto found = std::ranges::find(banners, currentGachaId, &GachaBannerDatum::Id);
  auto index = found == banners.end() ? 0 : found - banners.begin();
  _gachaBannerSpinBox->Setup(banners, int32_t(index));
  SetDatum(_gachaData[std::size_t(index)]);
}

void GachaViewBase::SetDatum(Gacha datum) {
  if (!datum) return base::Log::Error("[Gacha] 正常なデータが来ていません");
  _currentGachaDatum = datum;
  _gachaImage->SetSprite(ResourcesLoader::LoadGachaBanner(datum->GachaBannerAsset));
  _gachaImage->SetEnabled(_gachaImage->GetSprite() != nullptr);
  if (_gachaBgImage) _gachaBgImage->SetSprite(ResourcesLoader::LoadGachaBg(datum->GachaBgAsset));
  DeleteModel();
  if (IsActive()) loadingModel_ = Start(LoadModel(datum->SkinId));
  _termText->SetText(datum->Term.size() < 2 ? "" : base::Format("{0:yyyy/MM/dd HH:mm}まで", datum->Term[1]));
  OnFrame();

  auto ceiling = FindExchangeInfo(_exchangeInfos, datum->Id);
  bool hasCeiling = ceiling && !ceiling->Items.empty();
  _exchangePointArea->SetActive(hasCeiling);
  _exchangeShopButton->SetActive(hasCeiling);
  _exchangePointGaugeBar->Owner().SetActive(hasCeiling);
  if (!hasCeiling) return;
  _exchangePointGaugeBar->SetDatum(ceiling->GachaCount, ceiling->Items.front()->Price);
  _onChangeGachaEvent(datum);
}

void GachaViewBase::OnClickBanner(const GachaBannerDatum& datum) {
  auto found = std::ranges::find_if(_gachaData, [&](auto& gacha) { return gacha->Id == datum.Id; });
  SetDatum(found == _gachaData.end() ? nullptr : *found);
}

Routine<> GachaViewBase::LoadModel(int64_t skinId) {
  constexpr float shrink = 0.8f;
  auto card = GachaCards::CardInSkin(skinId);
  if (!card) card = GachaCards::CardInSkin(skinId = NamedRows::UsualSkin);
  Handle<Object> model;
  if (card && _modelRoot) {
    model = co_await ModelUtility::CreateModel(card->CharacterCardId, _modelRoot, card, _modelLayer);
  }
  if (!model) co_return base::Log::Error(base::Format("Can't Load Model => id: {0}", skinId));
  model->SetLocalPosition(Vec3(modelPlace, 0));
  model->SetLocalScale(model->LocalScale() * shrink);
}

void GachaViewBase::DeleteModel() {
  loadingModel_.Stop();
  if (!_modelRoot.Lives()) return;
  while (Object* model = _modelRoot->Child(0)) model->Destroy();
}

void GachaViewBase::OnClickDraw(Draw datum) {
  if (!_currentGachaDatum) return;
  if (GachaUtility::IsTutorial()) return OpenDrawDialog(datum);
  if (!datum) return;
  if (Owned(*datum) >= datum->Price()) return OpenDrawDialog(datum);
  auto kind = GachaUtility::ParseResource(datum->Resource->Type);
  if (kind == Resource::GachaGem && Owned(*datum) + OwnedGems() >= datum->Price()) {
    OpenConvertGemToDrawDialog(datum);
  } else if (kind == Resource::GachaGem || kind == Resource::Gem) {
    OnGemNotEnough("蒼環石と煌貨の数が足りません。");
  } else {
    OnItemNotEnough(datum->Resource->Type, datum->Resource->Id, datum->Price());
  }
}

GachaDrawDialogContent& GachaViewBase::CreatePaymentBody(const base::Text& type, int64_t id, int64_t price,
                                                         const base::Text& text) const {
  int64_t owned = GachaUtility::GetResourcePossessionCount(type, id);
  auto& body = Instantiate<GachaDrawDialogContent>("gacha/DrawConfirm");
  body.SetDatum({type, id, owned}, {type, id, owned - price}, GachaUtility::GetResourceName(type, id), text,
                _termText->GetText());
  return body;
}

void GachaViewBase::ConfirmDraw(DialogContent& body, bool canCancel, std::function<void()> draw) {
  int32_t ok = canCancel ? 1 : 0;
  SimpleDialogSetting setting("ガチャ確認", {}, Bound(*this, [ok, draw](int32_t id) {
                                if (id != ok) return;
                                draw();
                                DialogManager::Instance()->AllClose();
                              }));
  if (canCancel) setting.ButtonSettings.push_back({0, "キャンセル", ButtonType::Negative});
  setting.ButtonSettings.push_back({ok, "OK"});
  DialogManager::Instance()->OpenDialog(std::move(setting), body);
}

void GachaViewBase::OpenDrawDialog(Draw datum) {
  constexpr int32_t tutorialDraws = 10;
  Gacha gacha = _currentGachaDatum;
  if (GachaUtility::IsTutorial()) {
    return ConfirmDraw(SimpleTextDialogContent::Create(Question(tutorialDraws)), false,
                       [this, gacha] { Start(RollTutorialGacha(gacha)); });
  }
  auto text = base::Format("上記アイテムを{0}個消費して\n", datum->Price()) + Question(datum->Count);
  ConfirmDraw(CreatePaymentBody(datum->Resource->Type, datum->Resource->Id, datum->Price(), text), true,
              [this, gacha, datum] { Start(RollGacha(gacha, datum)); });
}

void GachaViewBase::OpenConvertGemToDrawDialog(Draw datum) {
  int64_t gems = OwnedGems(), owned = Owned(*datum), convertCount = datum->Price() - owned;
  auto& type = datum->Resource->Type;
  auto text = base::Format("煌貨{0}個を蒼環石{1}個に変換して\n", convertCount, convertCount);
  auto& body = Instantiate<GachaExchangeDrawDialogContent>("gacha/ConvertConfirm");
  body.SetDatum({"Gem", 0, gems}, {"Gem", 0, gems - convertCount}, "煌貨", text + Question(datum->Count),
                {type, 0, owned}, {type, 0, 0}, "蒼環石", _termText->GetText());
  ConfirmDraw(body, true, [this, gacha = _currentGachaDatum, datum, convertCount] {
    Start(ConvertToRollGacha(gacha, datum, convertCount));
  });
}

void GachaViewBase::OnItemNotEnough(const base::Text& type, int64_t id, int64_t price) {
  auto text = base::Format("{0}が{1}個足りません。", GachaUtility::GetResourceName(type, id),
                           price - GachaUtility::GetResourcePossessionCount(type, id));
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("アイテム不足", {{0, "OK"}}),
                                        CreatePaymentBody(type, id, price, text));
}

void GachaViewBase::OnGemNotEnough(const std::string& shortage) {
  DialogManager::Instance()->OpenConfirmation(
      *this, "煌貨不足", shortage + "\nショップで煌貨を購入しますか？", [this] { OpenShopDialog(); },
      "ショップ", "閉じる");
}

Routine<> GachaViewBase::RollGacha(Gacha gacha, Draw datum) {
  Loading busy;
  auto result = co_await GachaSceneApi::RollGacha(gacha->Id, datum);
  if (!result) co_return co_await RefreshAfterFailure(gacha->Id);
  AttributionManager::SendEvent(AttributionEventString::RunGacha,
                                {{"run_count", std::to_string(datum->Count)}});
  auto after = co_await GachaSceneApi::GetGachaExchangeInfo(gacha->Id);
  auto before = FindExchangeInfo(_exchangeInfos, gacha->Id);
  if (!after && before) {
    // The player sees what was drawn all the same. Each draw adds a point.
    after = VORN::GachaExchangeInfo(*before);
    after->GachaCount += datum->Count;
  }
  OnReceiveResult(gacha, {.GachaResultInfo = result, .AfterExchangeInfo = after});
}

Routine<> GachaViewBase::RefreshAfterFailure(int64_t gachaId) {
  if (co_await IsOnSale(gachaId) == false) {
    Start(LeaveEndedGacha());
    co_return;
  }
  auto now = co_await GachaSceneApi::GetGachaExchangeInfo(gachaId);
  auto known = FindExchangeInfo(_exchangeInfos, gachaId);
  if (known && now) *known = *now;
  SetDatum(_currentGachaDatum);
}

Routine<> GachaViewBase::ConvertToRollGacha(Gacha gacha, Draw datum, int64_t convertCount) {
  Loading busy;
  // The stones can't be changed back, so the gacha has to be on sale still.
  auto isOnSale = co_await IsOnSale(gacha->Id);
  if (!isOnSale) co_return;
  if (!*isOnSale) {
    DialogManager::Instance()->OpenMessage("ガチャ確認", "このガチャの開催期間は終了しました。");
    Start(LeaveEndedGacha());
  } else if (co_await GachaSceneApi::ConvertGemToGachaGem(convertCount)) {
    co_await RollGacha(gacha, datum);
  }
}

Routine<> GachaViewBase::LeaveEndedGacha() {
  co_await Until([] { return !DialogManager::Instance()->IsOpen(); });
  SceneManager::NextScene({"Gacha", SceneDepths::Of("Gacha").value(), TransitionType::Fade});
}

Routine<> GachaViewBase::RollTutorialGacha(Gacha gacha) {
  Loading busy;
  auto result = co_await TutorialApi::RollTutorialGacha();
  if (!result) co_return TutorialApiFailed();
  OnReceiveResult(gacha,
                  {.TutorialGachaResultInfo = *result, .AfterExchangeInfo = VORN::GachaExchangeInfo{}});
}

void GachaViewBase::OnReceiveResult(const Gacha& gacha, GachaBridgeDatum result) {
  result.GachaDatum = gacha;
  result.BeforeExchangeInfo = FindExchangeInfo(_exchangeInfos, gacha->Id);
  SceneManager::NextScene({"GachaAnimation", 1, TransitionType::Fade, std::move(result)});
}

void GachaViewBase::TutorialApiFailed() { TutorialManager::Instance()->TutorialApiFailed(); }

auto GachaViewBase::CurrentGachaWinningRate() const -> Rates {
  if (!_currentGachaDatum) return nullptr;
  auto cached = gachaWinningRateCache.find(_currentGachaDatum->Id);
  return cached == gachaWinningRateCache.end() ? nullptr : cached->second;
}

auto GachaViewBase::WinningRates(int64_t gachaId) -> Routine<Rates> {
  Loading busy;
  auto& cached = gachaWinningRateCache[gachaId];
  if (!cached) cached = co_await GachaSceneApi::GachaWinningRates(gachaId);
  co_return cached;
}

void GachaViewBase::OnClickRate() {
  if (_currentGachaDatum) Start(ShowRates(_currentGachaDatum->Id));
}

Routine<> GachaViewBase::ShowRates(int64_t gachaId) {
  if (auto rates = co_await WinningRates(gachaId)) winningRate->SetWinningRates(*rates);
}

void GachaViewBase::OnClickAttention() {
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("注意事項", {{0, "戻る", ButtonType::Negative}}),
                                        SimpleScrollTextDialogContent::Create(Attention));
}

void GachaViewBase::OnClickExchangeShop() {
  if (_currentGachaDatum) _onClickExchangeShopEvent(_currentGachaDatum);
}

void GachaViewBase::OpenShopDialog() { Destinations::Open("ShopDialog"); }

void GachaViewBase::OpenSkinShop() {
  auto datum = std::make_shared<ShopBridgeDatum>();
  datum->SelectLineup = ShopSelectLineup{VORN::ShopCategory::SetSkin, ShopSubCategory::None};
  ToSceneController::GoTo("Shop", datum);
}

}
