#include "client/Scenes/Home/HomeSceneController.h"

#include <algorithm>
#include <stdexcept>

#include "base/Random.h"
#include "client/Api/Cards/DeckApi.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Common/Account/VipHelpDialog.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Common/Notices/Oshirase.h"
#include "client/Common/Overlay/CommunicationNews.h"
#include "client/Common/Rewards/CircleRaidReceiveRewardContent.h"
#include "client/Common/Stamps/StampList.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/Bundles.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Scenes/Home/DeveloperControls.h"
#include "client/Scenes/Home/HomeLoginBonus.h"
#include "client/Scenes/Home/InterstitialBannerDialog.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/NamedRows.h"
#include "core/State/Account.h"
#include "core/State/LastUseDeck.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

namespace {

// Of one of UserData's caches, in its order.
template <class Cache> auto Records(const Cache& cache) {
  std::vector<typename Cache::mapped_type> records;
  for (auto& [id, record] : cache) records.push_back(record);
  return records;
}

}

void HomeSceneController::OpenCommunication() { Destinations::Open("Communication"); }
void HomeSceneController::ToPresentBox() { ToSceneController::GoTo("PresentBox"); }
void HomeSceneController::ToItemBox() { ToSceneController::GoTo("ItemBox"); }

void HomeSceneController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  if (auto* datum = bridgeData.As<HomeBridgeDatum>()) {
    if (datum->BannerInfo) bannerInfo_ = *datum->BannerInfo;
    rewardInfos_ = datum->RewardInfos;
  }
  AddPrefetchRequest("sound/BGM/" + SoundUtility::FindNameById(SoundId::Home));
  for (auto* bundle :
       {"sprite/card/icon", "sprite/banner", "sprite/item", "sprite/stamp/icon", "sprite/shop/character",
        "sprite/interstitial", "sprite/playericon", "sprite/frame", "sprite/circleicon"}) {
    AddPrefetchRequest(bundle);
  }
  // For the chats of the overlay.
  for (auto* bundle : StampList::Bundles) AddPrefetchRequest(bundle);
  // For the raid lobby, which opens over this scene.
  for (auto id : {SoundId::SE_BattleStart, SoundId::SE_Stamp})
    AddPrefetchRequest("sound/SE/" + SoundUtility::FindNameById(id));
  ListupDialogPictures();
  GetUserCardinfo();
  GetLastDeckInfo();
  SetCharacterIdList(lastUseDeckIds_, userCardInfos_);
  ListupCharacters();
  for (auto& [character, line] : Oshirase::Voices) ListupPrefetchVoice(character, {line});
  ListupPrefetchVoice(NamedRows::Guide, {"voice23", "voice24", "voice25", "voice26"});
}

void HomeSceneController::ListupDialogPictures() {
  AddPrefetchRequest(Bundles::SkinIcon);
  // All of them: the overlay shows other players' too.
  for (auto& honor : MasterDataCollection::honorMaster.All()) {
    if (honor.id != 0) AddPrefetchRequest(Bundles::HonorImage(std::to_string(honor.imageId)));
  }
}

void HomeSceneController::GetUserCardinfo() {
  userCardInfos_ = Records(UserData::Instance().UserCards());
  if (!userCardInfos_.empty()) return;
  Start(FetchCards());
}

engine::Routine<> HomeSceneController::FetchCards() {
  if (co_await DeckApi::GetCardInfo()) userCardInfos_ = Records(UserData::Instance().UserCards());
}

void HomeSceneController::GetLastDeckInfo() {
  auto decks = Records(UserData::Instance().UserDecks());
  decks.empty() ? void(Start(FetchDecks())) : SetLastDeckInfo(decks);
}

engine::Routine<> HomeSceneController::FetchDecks() {
  if (co_await DeckApi::GetDeckInfo()) SetLastDeckInfo(Records(UserData::Instance().UserDecks()));
}

void HomeSceneController::SetLastDeckInfo(const Decks& deckInfo) {
  lastUseDeckIds_.clear();
  if (deckInfo.empty()) return;
  auto& deck = *deckInfo[std::size_t(LastUseDeckIndex(deckInfo.size()))];
  for (auto* ids : {&deck.ShortRangeCardIds, &deck.LongRangeCardIds})
    lastUseDeckIds_.insert(lastUseDeckIds_.end(), ids->begin(), ids->end());
}

void HomeSceneController::SetCharacterIdList(const std::vector<int64_t>& deckInfo, const Cards& cardInfo) {
  for (int64_t id : deckInfo) {
    auto card = std::ranges::find(cardInfo, id, [](auto& owned) { return owned->Id; });
    // A card whose row the content has lost must not keep the player from every other screen.
    bool isKnown =
        card != cardInfo.end() && MasterDataCollection::characterCardMaster.Exists((*card)->CharacterCardId);
    if (!isKnown) continue;
    auto place = base::Random::Between(0, viewCardInfos_.size() + 1);
    viewCardInfos_.insert(viewCardInfos_.begin() + place, *card);
  }
}

void HomeSceneController::ListupCharacters() {
  for (auto& card : viewCardInfos_) {
    auto unit = Battle::Unit::Read(card->CharacterCardId, &*card);
    ListupPrefetchModelAsset(*unit);
    ListupPrefetchVoice(card->CharacterId, homeCharacterContent->TapVoices);
  }
}

void HomeSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  auto& developerControls = *Owner().Get<DeveloperControls>();
  developerControls.SetupButton();
  developerControls.ToChangePrefab(false);
  footer->SetSceneIcon(SceneType::Home);
}

engine::Routine<> HomeSceneController::WaitBeforeStart() {
  co_await place->Load();
  co_await SceneBase::WaitBeforeStart();
}

void HomeSceneController::OnStart() {
  SceneBase::OnStart();
  PlayBgm(SoundId::Home);
  StartSettings();
  if (FrameHooks::Get().Purchases.HasPendingProduct()) {
    RestorePurchaseFlow();
  } else {
    CheckAssetsDownload();
  }
  if (RaidManager::AwaitsResult()) Start(RaidManager::ConnectRaidHub());
  tutorial->Start(tutorial->Begin());
  HomeLoginBonus::CheckEveryDay();
}

void HomeSceneController::OnLate() {
  SetBadgeInfo();
  SetVipButton();
}

void HomeSceneController::CompleteRestorePurchaseDialogCloseAction() {
  SceneBase::CompleteRestorePurchaseDialogCloseAction();
  CheckAssetsDownload();
}

void HomeSceneController::CheckAssetsDownload() {
  if (!OffersDownloads || !DownloadResourceManager::IsDownloadResource() ||
      BackgroundDownloader::Instance()->IsDownloading()) {
    return;
  }
  // The remark is small enough to stay on one line.
  auto& body = SimpleTextDialogContent::Create(
      "更新データがあります\n\n\nダウンロードサイズ：" + DownloadResourceManager::GetDownloadSizeString() +
      "\n<size=31>（ダウンロード中もゲームをプレイすることができます）</size>");
  auto download = [](Dialog&) { DownloadResourceManager::DownloadResourceFull([] {}); };
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("アセットダウンロード", {{0, "OK"}}, nullptr, download), body);
}

void HomeSceneController::CallVipAction() {
  auto& limit = Account::headerInfo->UserInfo->VipLimit;
  bool isMember = limit && *limit >= ServerClock::Now();
  if (isMember) {
    ToVipShop(VORN::ShopCategory::Vip, ShopSubCategory::None);
  } else {
    OpenVipHelpDialog(VORN::ShopCategory::Normal, ShopSubCategory::Dia);
  }
}

void HomeSceneController::ToVipShop(VORN::ShopCategory shopCategory, ShopSubCategory subCategory) {
  auto datum = std::make_shared<ShopBridgeDatum>();
  datum->SelectLineup = ShopSelectLineup{shopCategory, subCategory};
  ToSceneController::GoTo("Shop", datum);
}

void HomeSceneController::OpenVipHelpDialog(VORN::ShopCategory shopCategory, ShopSubCategory subCategory) {
  auto& body = Instantiate<VipHelpDialog>("account/VipHelp");
  body.Initialize();
  auto onSelect = [=](int32_t id) {
    if (id == 1) ToVipShop(shopCategory, subCategory);
  };
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("VIPヘルプ", {{0, "戻る", ButtonType::Negative}, {1, "購入へ"}}, onSelect), body);
}

void HomeSceneController::StartSettings() {
  header->Setup(Account::headerInfo->UserInfo);
  announcementBannerController->SetSpinBox(bannerInfo_.AnnouncementBannerList);
  if (!rewardInfos_.empty()) OpenReceiveSeasonReward();
  Start(StartFlow());
  FrameHooks::Get().Communication.ActiveCanvas();
  CircleUIButtonSettings();
  homeCharacterContent->Initialize();
  homeCharacterContent->SetModelSetting(modelRoot, "Model");
  if (!viewCardInfos_.empty()) homeCharacterContent->SetDatum(viewCardInfos_);
  if (bannerInfo_.InterstitialBanner) OpenInterstitialBanner();
}

void HomeSceneController::OpenReceiveSeasonReward() {
  auto& body = Instantiate<CircleRaidReceiveRewardContent>("home/SeasonReward");
  body.SetDatum("シーズンが切り替わりましたので\n前シーズンの報酬をアイテムボックスへ送りました",
                rewardInfos_);
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("シーズン報酬", {{0, "戻る"}}), body);
}

void HomeSceneController::CircleUIButtonSettings() {
  circleList->SetStaminaInfo(*Account::headerInfo);
  circleList->SetupList();
}

void HomeSceneController::OpenInterstitialBanner() {
  if (Account::IsTutee() || FrameHooks::Get().Communication.IsOpen()) return;
  InterstitialBannerDialogSetting setting;
  setting.Info = *bannerInfo_.InterstitialBanner;
  DialogManager::Instance()->OpenDialog(std::move(setting));
}

void HomeSceneController::SetVipButton() {
  vipButton->SetUp(*Account::headerInfo->UserInfo, [this] { CallVipAction(); });
}

engine::Routine<> HomeSceneController::StartFlow() {
  Loading busy;
  co_await GetBadgeInfo();
}

void HomeSceneController::SetBadgeInfo() {
  auto& badges = *UserData::Instance().BadgeInfo();
  missionBadge->SetBadgeCount(badges.ClearedMissionCount);
  presentBadge->SetBadgeCount(badges.NewPresentCount);
  communicationBadge->SetBadgeChcek(CommunicationNews::Any());
}

engine::Routine<> HomeSceneController::GetBadgeInfo() { return CommunicationNews::Count(true); }

}
