/*
 * Holds the display side of the board: the content component hands each part its values through
 * Setup, SetDatum or Open, and the parts report nothing back. The rank-up strip has an order to
 * keep, as Reset folds it flat and hides its text before Open unfolds it. The tips are different
 * in that they leave the scene, taking the chat overlay along.
 */
#include "client/Scenes/BattleResult/BattleResultParts.h"

#include <cmath>
#include <map>

#include <fmt/format.h>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Common/Stamps/ColorPalette.h"
#include "client/Frame/SceneManager.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/ShowEntries.h"
#include "core/State/Account.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

using namespace engine;
using base::Format;
using VORN::ResultGrade;

namespace {

// The numbers are positions in the rank object's _rankObjects, so the order there and this table
// have to change together.
const std::map<ResultGrade, int32_t> RankIndexs{
    {ResultGrade::GradeC, 0}, {ResultGrade::GradeB, 1}, {ResultGrade::GradeA, 2}, {ResultGrade::GradeS, 3}};

void ShowOnly(const std::vector<Handle<Object>>& objects, int32_t index) {
  // An index that matches no object, such as -1, hides them all.
  for (int32_t i = 0; auto& object : objects) object->SetActive(i++ == index);
}

void LeaveFor(const std::string& scene) {
  // Already being in the wanted scene makes the shortcut do nothing, not even to the overlay.
  if (Scenes::Current() == scene) return;
  auto overlay = CommunicationSceneController::Instance();
  if (overlay->IsOpenCheck()) overlay->OpenCloseCommunicationScene(OverlayTransition::None);
  overlay->ChangePrefab({"CircleChat", 3, OverlayTransition::Fade}, [overlay] { overlay->ChangeCanvas(); });
  SceneManager::NextScene({scene, 0, TransitionType::Fade});
}

}

void BattleResultScore::SetScore(int32_t score) {
  std::string digits = Format("{0:000,000,000}", score);
  // Finds where the grey part ends. A score of 1250 reads 000,001,250, so the first 6 characters
  // are grey and 1,250 keeps the label's colour. A score of 0 has no such digit, and the limit
  // keeps its last zero out of the grey part.
  std::size_t plain = std::min(digits.find_first_not_of("0,"), digits.size() - 1);
  // Turns a channel from 0 to 1 into a byte: 0.5 gives 127.5, rounded to 128, which is written as
  // 80.
  auto byte = [](float channel) { return std::lround(channel * 255); };
  _scoreText->SetText(fmt::format("<color=#{:02X}{:02X}{:02X}>{}</color>{}", byte(_zeroFieldColor.r),
                                  byte(_zeroFieldColor.g), byte(_zeroFieldColor.b), digits.substr(0, plain),
                                  digits.substr(plain)));
}

void BattleResultRankObject::Setup(std::optional<ResultGrade> grade, int32_t score) {
  _battleScore->SetScore(score);
  // No index matches -1, so a missing grade hides every grade object after the score has been set.
  if (!grade) return ShowOnly(_rankObjects, -1);
  auto index = RankIndexs.find(*grade);
  // An unknown grade is logged and leaves the grade objects as they were.
  if (index == RankIndexs.end()) return base::Log::Mistake(Format("Not Defined Grade => {0}", *grade));
  ShowOnly(_rankObjects, index->second);
  // It comes down like a seal.
  Object& seal = *_rankObjects[std::size_t(index->second)];
  seal.SetLocalScale(Vec3(2.2f));
  // The seal shrinks from 2.2 to 1 within 0.3 seconds; this easing runs a little past the target
  // before it settles.
  ScaleTo(seal, 1, 0.3f).SetEase(Ease::OutBack);
}

void BattleResultPlayerRankObject::SetRank(int32_t rank) {
  // The signed size avoids comparing a negative rank as a huge unsigned number. A rank out of
  // range leaves the medals unchanged.
  if (rank < 0 || rank >= std::ssize(_rankObjects))
    return base::Log::Mistake(Format("Not Defined Rank => {0}", rank));
  ShowOnly(_rankObjects, rank);
}

void BattleResultPlayerCell::SetDatum(int64_t userId, const base::Text& playerName, int64_t contribution,
                                      int32_t rank, int32_t playerRank) {
  // Must be set first, because IsOwn compares it further down.
  _userId = userId;
  _playerName->SetText(playerName);
  _contribution->SetText(Format("{0}pt", contribution));
  // The tutorial's battle belongs to no circle, so there is nothing to contribute to.
  _contribution->Owner().SetActive(contribution > 0);
  _rankObject->SetRank(rank);
  SetPlayerRank(playerRank);
  ownMark->SetActive(IsOwn());
  stripe->SetColour(Battle::ColorPalette::GetPlayerColor(BattleHubHandlerConverter::GetMemberNo(userId)));
  // Without the gauge below it, the name stands in the middle of the line.
  if (!IsOwn()) _playerName->Owner().SetOffset({_playerName->Owner().Offset().x, 0});
}

void BattleResultPlayerCell::SetPlayerRank(int32_t playerRank) {
  _currentRank->SetText(Format("RANK {0}", playerRank));
}

bool BattleResultPlayerCell::IsOwn() const {
  auto& header = Account::headerInfo;
  // The account keeps its id as text, so the number is converted before the comparison. Without a
  // loaded account no line is the player's own.
  return header && header->UserInfo && header->UserInfo->Id == std::to_string(_userId);
}

void BattleResultPlayerRankUpText::Reset() {
  // Only the height is folded to 0, so the strip later opens vertically at full width.
  _bgImage->Owner().SetLocalScale({1, 0, 1});
  _textGroup->SetActive(false);
}

void BattleResultPlayerRankUpText::Open(const VORN::UserRankingInfo& ranking) {
  _rankupTextBox->SetText(Format("RANK {0} に上がった。", ranking.CurrentRank));
  _rewardTextBox->SetText("報酬：" + ranking.RankUpDescription);
  // Without a reward text the rank line moves to the middle of the strip: a strip 80 high puts it
  // at -40.
  if (ranking.RankUpDescription.empty()) {
    Object& line = _rankupTextBox->Owner();
    line.SetOffset({line.Offset().x, -0.5f * _bgImage->Owner().Size().y});
    _rewardTextBox->Owner().SetActive(false);
  }
  // The text appears only when the strip is fully open. With the default times that is after 1
  // second of delay and 1 of growth, so 2 seconds after the call.
  Sequence(*this).Wait(_textDisplayDelay).Append(ScaleTo(_bgImage->Owner(), 1, _textScaleTime)).Call([this] {
    _textGroup->SetActive(true);
  });
}

void BattleResultPlayerRankUp::Reset() {
  _rankupIcon->SetActive(false);
  _rankupText->Reset();
}

void BattleResultPlayerRankUp::Open(const VORN::UserRankingInfo& ranking) {
  _rankupIcon->SetActive(true);
  _rankupText->Open(ranking);
}

void BattleResultItemList::Setup(const base::List<VORN::Ref<VORN::ResultRewardInfo>>& rewards) {
  std::vector<BattleResultItemDatum> data;
  for (auto& reward : rewards) {
    // Null rewards are left out here, so they neither get an icon nor set off the drop sound.
    if (reward)
      data.push_back({base::EnumText(reward->ContentType), reward->ContentId, reward->ContentQuantity});
  }
  if (!data.empty()) SoundManager::Instance().PlayOneShotSE(SoundId::SE_BattleResultRewardDrop);
  ShowEntries(*_scrollRect->content, *_multiIcon, data, &BattleResultItemDatum::ContentId,
              [](MultiIcon& icon, const BattleResultItemDatum& datum) {
                icon.SetDatum(datum.ContentType, datum.ContentId);
                icon.SetQuantity(datum.Amount);
              });
}

void BattleResultTips::ToCardList() { LeaveFor("CardList"); }

void BattleResultTips::ToDeck() { LeaveFor("Deck"); }

}
