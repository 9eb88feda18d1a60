/*
 * Fills the board and drives its motions as a chain: Setup ends in SlideIn, whose end starts the
 * experience gauge, whose end may open the rank-up strip. SetupPlayers keeps the player's own
 * entry, cell and earlier experience for those later steps. A defeat leaves the chain out and
 * shows the tips instead. Stamps the player picks go out through OnClickStamp, while received ones
 * are passed on as an event.
 */
#include "client/Scenes/BattleResult/BattleResultContent.h"

#include <algorithm>

#include "base/Format.h"
#include "client/Api/Battle/BattleMode.h"
#include "client/Common/Stamps/RoomStamp.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Sound/SoundManager.h"
#include "core/Battle/BattleData.h"
#include "core/Master/NamedRows.h"
#include "core/State/Account.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

using namespace engine;

namespace {

// What the tutorial's scripted members say to a victory: user id and stamp.
constexpr std::pair<int64_t, int64_t> TutorialStamps[] = {
    {Battle::TutorialBattleData::Companion1, NamedRows::WinStamp},
    {Battle::TutorialBattleData::Companion2, NamedRows::ThanksStamp}};

void ReceiveTutorialStamps() {
  auto& session = BattleHubHandlerConverter::Session();
  // The stamps enter through the session's own receiving method, so they take the same path as
  // real ones. A companion who is not in the room is skipped.
  for (auto [userId, stampId] : TutorialStamps) {
    if (auto* member = session.RoomMembers.Find(userId)) session.OnReceivedStamp(*member, stampId);
  }
}

}

void BattleResultContent::Initialize() {
  if (Battle::BattleMode::IsMulti) BattleHubHandlerConverter::MultiBattleResultEventReceiver() = this;
  _stampList->Setup(this);
}

void BattleResultContent::Setup(bool isWin, const VORN::Ref<VORN::BattleResultData>& resultData) {
  _resultImageObject->Setup(isWin);
  _playerRankUp->Reset();
  _playersParent->SetActive(isWin);
  _rankObject->Owner().SetActive(isWin);
  _resultItems->Owner().SetActive(isWin);
  _resultTips->Owner().SetActive(!isWin);
  if (!isWin) return;

  // A missing result becomes an empty one, which hides all lines. The grade is then passed as
  // absent rather than as a default value, while the score still comes from the battle model.
  VORN::BattleResultData result = resultData ? *resultData : VORN::BattleResultData{};
  auto* battle = Battle::BattleData::Instance.get();
  _rankObject->Setup(resultData ? std::optional(result.Grade) : std::nullopt,
                     battle ? battle->BattleScore : 0);
  SetupPlayers(result.Ranking);
  NameCompanions(result.Ranking);
  SoundManager::Instance().PlayOneShotSE(SoundId::SE_BattleResultWin);
  _resultItems->Setup(result.Rewards);
  SoundManager::Instance().PlayOneShotSE(SoundId::SE_BattleResultBoard);
  if (BattleHubHandlerConverter::IsTuto()) ReceiveTutorialStamps();
  SlideIn();
}

void BattleResultContent::SetupPlayers(const base::List<VORN::Ref<VORN::UserRankingInfo>>& ranking) {
  for (std::size_t place = 0; place < _players.size(); ++place) {
    auto& cell = *_players[place];
    // Lines beyond the ranking, and those with a null entry, are hidden. The index doubles as the
    // place, so the first is 0.
    auto entry = place < ranking.size() ? ranking[place] : nullptr;
    cell.Owner().SetActive(bool(entry));
    if (!entry) continue;
    cell.SetDatum(entry->UserId, entry->Name, entry->Contribution, int32_t(place), entry->CurrentRank);
    if (!cell.IsOwn()) continue;
    myRankingInfo = entry;
    myCell_ = cell;
    // IsOwn has already found the header and its user info present, so only the property info
    // still needs a test.
    auto& property = Account::headerInfo->UserInfo->UserPropertyInfo;
    exp_ = property ? property->Exp : 0;
    cell._getExp->SetText(base::Format("+{0}EXP", entry->Exp));
    // The gauge starts at the old experience, from which PlayExpGauge later adds the gain.
    cell._expBar->SetGauge(exp_);
  }
}

// The tutorial's scripted members have fought along, but the server ranks only players.
void BattleResultContent::NameCompanions(const base::List<VORN::Ref<VORN::UserRankingInfo>>& ranking) {
  // Names go into the seats after the ranked lines: with one ranked player the companions take
  // seats 1 and 2. Members for whom no seat is left are dropped.
  std::size_t seat = ranking.size();
  for (auto& [userId, member] : BattleHubHandlerConverter::RoomMembers()) {
    bool isRanked =
        std::ranges::any_of(ranking, [&](auto& entry) { return entry && entry->UserId == userId; });
    if (!isRanked && member && seat < _seats.size()) _seats[seat++]->SetText(member->Name);
  }
}

void BattleResultContent::SlideIn() {
  constexpr float seconds = 1, stagger = 0.2f;
  Sequence sequence(*this);
  float start = 0;
  for (auto& cell : _players) {
    Object& line = cell->Owner();
    if (!line.ActiveSelf()) continue;
    Vec2 place = line.Offset();
    // The final position is read before the line is shifted, since the tween has to lead back to
    // it.
    line.SetOffset(place + Vec2(SlideInX, 0));
    // Each visible line starts 0.2 seconds after the one before: three start at 0, 0.2 and 0.4,
    // and the last arrives at 1.4. Hidden lines use up no delay.
    sequence.Insert(std::exchange(start, start + stagger), SlideXTo(line, place.x, seconds));
  }
  sequence.OnEnd([this] { PlayExpGauge(); });
}

void BattleResultContent::PlayExpGauge() {
  // Without an own entry in the ranking, myCell_ was not set either, so there is no gauge to play.
  if (!myRankingInfo) return;
  myCell_->_expBar->PlayGaugeAnimation(
      exp_, myRankingInfo->Exp, [this](int32_t rank) { myCell_->SetPlayerRank(rank); },
      [this] {
        // Checked only after the gauge has finished, so the strip does not appear ahead of the
        // motion that explains it.
        if (myRankingInfo->BeforeRank != myRankingInfo->CurrentRank) OpenRankup(*myRankingInfo);
      });
}

void BattleResultContent::OpenRankup(const VORN::UserRankingInfo& ranking) {
  _playerRankUp->Open(ranking);
  SoundManager::Instance().PlayOneShotSE(SoundId::SE_BattleResultRankup);
}

void BattleResultContent::StampListActive(bool isActive) {
  _stampList->Owner().SetActive(isActive);
  _closeStampList->SetActive(isActive);
}

void BattleResultContent::OnClickStamp(int64_t id) {
  StampListActive(false);
  Start(SendRoomStamp(id));
}

void BattleResultContent::ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) {
  ReceiveStampEvent(member, stampId);
}

}
