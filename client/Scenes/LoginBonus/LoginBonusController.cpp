#include "client/Scenes/LoginBonus/LoginBonusController.h"

#include "client/Api/Home/LoginBonusBridgeDatum.h"
#include "client/Common/Rewards/ReceiveItems.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/Bundles.h"

namespace Vorn {

void LoginBonusController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  if (auto* datum = bridgeData.As<LoginBonusBridgeDatum>()) loginBonuses_ = datum->LoginBonuses;
  for (auto* bundle : {Bundles::LoginBonusAsset, Bundles::ItemIcon, Bundles::SkinIcon, Bundles::CardIcon})
    AddPrefetchRequest(bundle);
  for (auto& bonus : loginBonuses_) {
    if (bonus && bonus->CharacterId >= 1 && !bonus->VoiceName.empty())
      ListupPrefetchVoice(bonus->CharacterId, {bonus->VoiceName});
  }
}

void LoginBonusController::OnStart() {
  SceneBase::OnStart();
  SetLoginItem();
}

void LoginBonusController::SetLoginItem() {
  obj_ = normalPrefab;
  for (auto& bonus : loginBonuses_) {
    if (!LoginBonusUtility::CheckLoginBonsusNowGet(bonus)) continue;
    CheckPrefabInfo(bonus->Kind);
    auto& sheet = *obj_->Owner().Copy(&*canvas).Get<LoginBonusBase>();
    sheet.Owner().SetActive(true);
    sheet.SetUp(*bonus, engine::Bound(*this, [this](auto& rewards) { CallGetReward(rewards); }));
    loginBonusBaseQueue_.emplace_back(&sheet);
    sheet.Owner().SetActive(false);
  }
  Start(ShowFrontSheet());
}

void LoginBonusController::CheckPrefabInfo(VORN::LoginBonusKind kind) {
  using enum VORN::LoginBonusKind;
  switch (kind) {
  case Normal: obj_ = normalPrefab; break;
  case Beginner: obj_ = beginnerPrefab; break;
  case Event: obj_ = eventPrefab; break;
  case Special: obj_ = specialPrefab; break;
  }
}

// Under the cover of the scene change, the stamp wouldn't be seen and a request for home would be ignored.
engine::Routine<> LoginBonusController::ShowFrontSheet() {
  co_await engine::Until([] { return !SceneManager::IsCovered(); });
  if (loginBonusBaseQueue_.empty()) co_return ToHome();
  auto sheet = loginBonusBaseQueue_.front();
  sheet->Owner().SetActive(true);
  sheet->StartAnimation();
  Start(WaitFrame(waitFrame, [sheet] { sheet->StartStampAnimation(); }));
}

engine::Routine<> LoginBonusController::WaitFrame(int frameNum, std::function<void()> callback) {
  for (int frame = 0; frame < frameNum; ++frame) co_await engine::NextFrame();
  if (callback) callback();
}

void LoginBonusController::CallGetReward(const LoginBonusRewards& rewards) {
  std::vector<ReceiveItemInfo> entries;
  for (auto& reward : rewards) {
    if (reward) entries.push_back({reward->ContentType, reward->ContentId, reward->ContentQuantity});
  }
  ReceiveItems::Create(*canvas).SetUp(entries, engine::Bound(*this, [this] { ReRord(); }));
}

void LoginBonusController::ReRord() {
  auto sheet = loginBonusBaseQueue_.front();
  loginBonusBaseQueue_.pop_front();
  sheet->Owner().SetActive(false);
  sheet->KillAnimation();
  Start(ShowFrontSheet());
}

void LoginBonusController::ToHome() { SceneManager::NextScene({"Home", 0, TransitionType::Fade, {}}); }

}
