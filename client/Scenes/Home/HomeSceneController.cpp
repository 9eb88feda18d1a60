#include "client/Scenes/Home/HomeSceneController.h"

#include <charconv>

#include "base/Random.h"
#include "client/Api/BadgeApi.h"
#include "client/Api/Delivery.h"
#include "client/Api/DirectMessageApi.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Frame/LoadingManager.h"
#include "core/State/Account.h"
#include "core/State/LastUseDeck.h"

namespace Vorn {

void HomeSceneController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  bridgeDatum_ = bridgeData.As<HomeBridgeDatum>();
  SetCharacterIdList();
}

void HomeSceneController::SetCharacterIdList() {
  auto deck = LastUseDeck();
  if (!deck) return;
  for (auto* ids : {&deck->ShortRangeCardIds, &deck->LongRangeCardIds}) {
    for (int64_t id : *ids) {
      auto* card = UserData::Instance().UserCards().Find(id);
      if (!card) continue;
      auto place = base::Random::Between(0, viewCardInfos_.size() + 1);
      viewCardInfos_.insert(viewCardInfos_.begin() + place, *card);
    }
  }
}

void HomeSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  footer->SetSceneIcon(SceneType::Home);
}

engine::Routine<> HomeSceneController::WaitBeforeStart() {
  co_await place->Load();
  // Whoever stands there first is unpacked while nobody sees the screen yet.
  if (!viewCardInfos_.empty()) {
    auto& card = *viewCardInfos_.front();
    if (auto unit = Battle::Unit::Read(card.CharacterCardId, &card)) {
      firstLook_ = co_await ModelUtility::LoadLook(unit->ModelName);
    }
  }
  co_await SceneBase::WaitBeforeStart();
}

void HomeSceneController::OnStart() {
  SceneBase::OnStart();
  PlayBgm(SoundId::Home);
  StartSettings();
}

void HomeSceneController::StartSettings() {
  auto& user = Account::headerInfo->UserInfo;
  header->Setup(user);
  Start(StartFlow());
  circleList->SetStaminaInfo(*Account::headerInfo);
  circleList->SetupList();
  if (!viewCardInfos_.empty()) homeCharacterContent->SetDatum(viewCardInfos_);
  vipButton->SetUp(*user, nullptr);
}

engine::Routine<> HomeSceneController::StartFlow() {
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  co_await GetBadgeInfo();
  SetBadgeInfo();
  LoadingManager::CloseLoading();
}

engine::Routine<> HomeSceneController::GetBadgeInfo() {
  auto circles = std::make_shared<VORN::ReadTimes>(VORN::ReadTimes::Empty());
  auto partners = std::make_shared<VORN::ReadTimes>(VORN::ReadTimes::Empty());
  auto readAt = [](int64_t seconds) {
    return base::DateTimeOffset(base::DateTime::FromUnixSeconds(seconds), 0);
  };
  for (auto& circle : Delivery::Circle::SubscribedCircles()) {
    circles->Add(circle->Id, readAt(SaveDataUtility::GetTimeToReadCircleChat(circle->Id)));
  }
  co_await DirectMessageApi::GetDirectMessageRelationAsync(
      [=](auto& relations) {
        for (auto& relation : relations) {
          if (relation->Relation != VORN::UserDirectMessageRelation::Accept) continue;
          auto& name = relation->UserInfo->Id;
          int64_t id = 0;
          auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), id);
          if (error != std::errc() || end != name.data() + name.size()) continue;
          partners->Add(id, readAt(SaveDataUtility::GetTimeToReadDM(name)));
        }
      },
      [this] { WebApiFailed(); });
  co_await BadgeApi::GetAllBadgeInfo(*partners, *circles, nullptr, [this] { WebApiFailed(); });
}

void HomeSceneController::SetBadgeInfo() {
  // Before the first answer nothing is new.
  auto& known = UserData::Instance().BadgeInfo();
  auto badges = known ? *known : VORN::BadgeInfo{};
  missionBadge->SetBadgeCount(badges.ClearedMissionCount);
  presentBadge->SetBadgeCount(badges.NewPresentCount);
  communicationBadge->SetBadgeChcek(
      badges.UnreadCircleChatMessageCount > 0 || badges.UnreadDirectMessageCount > 0 ||
      badges.NewApplicationForCircleCount > 0 || badges.DirectMessageRequestCount > 0 ||
      badges.NewContributionRewardCount > 0 || badges.NewFriendRequestCount > 0);
}

}
