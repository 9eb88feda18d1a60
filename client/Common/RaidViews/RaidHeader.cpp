#include "client/Common/RaidViews/RaidHeader.h"

#include <algorithm>
#include <cmath>

#include "base/Format.h"
#include "client/Api/Circles/Delivery.h"
#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Common/Gauges/Badge.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "client/Common/RaidViews/RaidRewardContents.h"
#include "client/Frame/LoadingManager.h"
#include "client/Net/CircleRaidHubHandler.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/UserData.h"
#include "core/Wire/ServerClock.h"

namespace Vorn {

using namespace VORN;

namespace {

int64_t ContributionOf(const CircleRaidInfo& circle) {
  int64_t total = 0;
  for (auto& contributor : circle.Contributors) total += contributor->contribution;
  return total;
}

}

void RankingPlayerInfo::SetPlayerName(const Text& name) { playerName->SetValue(name); }
void RankingPlayerInfo::SetContributionValue(int64_t value) { contribution->SetValue(std::to_string(value)); }

void RankingPlayerView::SetDatum(const List<Ref<Contributor>>& contributors) {
  for (std::size_t place = 0; auto& contributor : contributors)
    SetPlayerDatum(place++, contributor->Name, contributor->contribution);
}

void RankingPlayerView::SetPlayerDatum(std::size_t place, const Text& name, int64_t value) {
  if (place >= places.size()) return;
  places[place]->SetPlayerName(name);
  places[place]->SetContributionValue(value);
}

void RankingPlayerView::Clear() {
  for (auto& place : places) {
    place->SetPlayerName("―");
    place->contribution->SetValue("");
  }
}

void RaidStageInfoView::SetBossInfo(bool isActive, int32_t challengeCount) {
  bossStamp->SetActive(isActive);
  challengeArea->SetActive(isActive);
  challengeCountText->SetText(base::Format("残り挑戦回数： {0}回", challengeCount));
}

void RaidStageInfoView::SetBadgeInfo(bool isActive) { contributionBadge->SetBadgeChcek(isActive); }

void RaidHeader::Initialize() {
  isInitialized_ = true;
  _defaultYPostion = Owner().Offset().y;
  viewToggle->changed.AddOnce(this, Life(), [this](bool isOn) { OnClickViewToggle(isOn); });
  stageView->OnClickSeasonRewardDelegaty.AddOnce(this, Life(), [this] { OnClickSeasonReward(); });
  stageView->OnClickContributionRewardDelegaty.AddOnce(this, Life(), [this] { OnClickContributionReward(); });
  RenewContributionRewards();
}

void RaidHeader::OnLate() {
  auto& info = RaidManager::CircleRaidInfo;
  if (info != shown_ && info && info->CircleId == Delivery::Circle::SelectCircleID()) Setup(info);
}

void RaidHeader::Setup(const Ref<CircleRaidInfo>& info) {
  // Others may have won the battle in which this player's game has died.
  if (shown_ && info && ContributionOf(*info) > ContributionOf(*shown_)) CallContributionRewardList(false);
  shown_ = info;
  if (!info || !info->SeasonId || !info->StageId) return;
  auto* season = MasterDataCollection::FindSeason(*info->SeasonId);
  auto* stage = MasterDataCollection::FindStage(*info->StageId);
  if (!season || !stage) return;
  if (_seasonEndAt && _seasonEndAt != season->endAt) {
    _timer.Stop();
    rankingView->Clear();
    RenewContributionRewards();
  }
  _seasonEndAt = season->endAt;
  stageNameText->SetText(stage->name);
  supportBonusText->SetText(std::to_string(info->SupportBonus));
  if (info->RaidState == CircleRaidState::Bossfight) {
    ShowBoss(*info, stage->bossEnemyId);
  } else {
    ShowStage(*info, stage->durability);
  }
  rankingView->SetDatum(info->Contributors);
  StartTimer();
}

void RaidHeader::ShowBoss(const CircleRaidInfo& info, int64_t bossEnemyId) {
  auto* boss = MasterDataCollection::FindEnemy(bossEnemyId);
  int64_t maxHp = boss ? boss->maxHp : 0;
  durabilityText->SetText(base::Format("{0} / {1}", info.CurrentBossHp, maxHp));
  gauge->SetFill(maxHp > 0 ? float(info.CurrentBossHp) / float(maxHp) : 0);
  background->SetSprite(backgroundSprites.at(1));
  stageView->SetBossInfo(true, info.BossChallengeLimit - info.CurrentChallengeCount);
}

void RaidHeader::ShowStage(const CircleRaidInfo& info, int64_t durability) {
  float remaining = durability > 0 ? 1 - float(info.CurrentProgress) / float(durability) : 0;
  // Halves go to the even neighbour.
  durabilityText->SetText(base::Format("{0}%", std::lrint(remaining * 100)));
  gauge->SetFill(remaining);
  background->SetSprite(backgroundSprites.at(0));
  stageView->SetBossInfo(false, 0);
}

void RaidHeader::StartTimer() {
  if (_seasonEndAt && !_timer.IsRunning() && IsActive()) _timer = Start(RunTimer());
}

engine::Routine<> RaidHeader::RunTimer() {
  for (;; co_await engine::Seconds(1)) {
    auto left = *_seasonEndAt - ServerClock::Now().ToUtc();
    if (left.ticks <= 0) break;
    timeLeftText->SetText(
        base::Format("{0}日 {1}:{2}:{3}", left.Days(), left.Hours(), left.Minutes(), left.Seconds()));
  }
  timeLeftText->SetText("0日 00:00:00");
  co_await FetchNextSeason();
}

engine::Routine<> RaidHeader::FetchNextSeason() {
  // The server may begin it a moment later, or be away. Once it is shown, Setup ends this.
  for (;; co_await engine::Seconds(5)) {
    int64_t circleId = Delivery::Circle::SelectCircleID();
    auto call = CircleRaidHubHandler::Instance->Call(ICircleRaidHub::GetRaidInfoAsync, circleId);
    co_await engine::Until([call] { return call.IsDone(); });
    auto info = call.Error() ? nullptr : call.Result();
    bool isNew = info && !(shown_ && shown_->SeasonId == info->SeasonId);
    if (isNew) RaidManager::OnUpdateInfo(circleId, info);
  }
}

void RaidHeader::OnClickViewToggle(bool isOn) {
  viewToggle->SetSilently(isOn);
  viewArea->SetActive(isOn);
  stageView->Owner().SetActive(isOn);
  Owner().SetOffset({Owner().Offset().x, _defaultYPostion - (isOn ? PullDownLengthPosY() : 0)});
  closedImage->SetAlpha(isOn ? 0 : 1);
  ViewToggledEvent(isOn);
}

void RaidHeader::CallContributionRewardList(bool isAskedFor) {
  if (Delivery::Circle::SelectCircle() && IsActive()) Start(FetchContributionRewards(isAskedFor));
}

void RaidHeader::RenewContributionRewards() {
  Delivery::Circle::SetSelectCircleContributionRewardsInfo(nullptr);
  CallContributionRewardList();
}

engine::Routine<> RaidHeader::FetchContributionRewards(bool isAskedFor) {
  auto list =
      co_await CircleRaidApi::GetContributionRewardList(Delivery::Circle::SelectCircleID(), isAskedFor);
  if (!list && isAskedFor) WebApiFailed();
  if (!list) co_return;
  Delivery::Circle::SetSelectCircleContributionRewardsInfo(list);
  UpdateBadgeInfo();
}

void RaidHeader::UpdateBadgeInfo() {
  auto list = Delivery::Circle::SelectCircleContributionRewards();
  if (!list) return;
  auto count = std::ranges::count(list->RewardList, ReciveState::Receivable,
                                  [](auto& reward) { return reward->State; });
  UserData::Instance().BadgeInfo()->NewContributionRewardCount = int32_t(count);
  hasContributionReward_ = count > 0;
  stageView->SetBadgeInfo(hasContributionReward_);
}

void RaidHeader::OnClickSeasonReward() { Start(OpenSeasonRewards()); }
void RaidHeader::OnClickContributionReward() { Start(OpenContributionRewards()); }

engine::Routine<> RaidHeader::OpenSeasonRewards() {
  Loading busy;
  auto list = co_await CircleRaidApi::GetSeasonRewardList(Delivery::Circle::SelectCircleID());
  if (!list) co_return WebApiFailed();
  auto& body = Instantiate<CircleRaidSeasonRewardContent>("raids/SeasonRewards");
  body.SetDatum(*list);
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("シーズン報酬", {{0, "戻る", ButtonType::Negative}}), body);
}

engine::Routine<> RaidHeader::OpenContributionRewards() {
  if (!Delivery::Circle::SelectCircleContributionRewards()) {
    // The first fetch has failed or is still under way.
    Loading busy;
    co_await FetchContributionRewards();
  }
  auto list = Delivery::Circle::SelectCircleContributionRewards();
  if (!list) co_return;
  auto& body = Instantiate<CircleRaidContributionRewardContent>("raids/ContributionRewards");
  body.WebApiFailedEvent.Add(Life(), [this] { WebApiFailed(); });
  body.SetDatum(list);
  body.SetAction(Bound(*this, [this] { CallContributionRewardList(); }));
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("貢献度報酬一覧", {{0, "戻る", ButtonType::Negative}}), body);
}

}
