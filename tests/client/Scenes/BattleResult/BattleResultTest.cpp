#include "client/Scenes/BattleResult/BattleResultController.h"
#include "core/Battle/BattleData.h"
#include "core/Shared/Services/ItemBoxService.h"
#include "engine/Figures/Figure.h"
#include "tests/client/BattleRoom.h"

namespace Vorn {
namespace {

using Condition = Battle::BattleData::BattleCondition;
using Reward = VORN::ResultRewardContentType;

struct ResultScreen : BattleRoom {
  void End(Condition condition, int32_t score = 0) {
    local.services.On(VORN::IItemBoxService::ListUserItemAsync,
                      [](auto&) -> VORN::Ref<VORN::ItemBoxInfo> { return VORN::ItemBoxInfo{}; });
    auto data = FillRoom();
    ASSERT_TRUE(
        Battle::BattleData::Initialization({.OperationId = Battle::BattleData::OperationId,
                                            .data = *data,
                                            .RoomId = "1234",
                                            .SelfId = Self,
                                            .RoomMembers = BattleHubHandlerConverter::RoomMembers()}));
    Battle::BattleData::Writable()->Condition = condition;
    Battle::BattleData::Writable()->BattleScore = score;
  }
  static BattleResultController& Scene() { return *engine::Loop::FindFirst<BattleResultController>(); }
  static void WaitForBoard() {
    RunUntil([] { return Scene()._resultUiCanvas->IsActive(); });
  }
  static std::size_t Fighters() { return engine::Loop::FindAll<engine::Figure>().size(); }
};

TEST_F(ResultScreen, AVictoryShowsPlacesRewardsAndTheNewRank) {
  End(Condition::Win, 1234567);
  Account::headerInfo->UserInfo->UserPropertyInfo->Exp = 50;
  VORN::BattleResultData result{.Grade = VORN::ResultGrade::GradeS};
  result.Ranking = {VORN::UserRankingInfo{1, Higher, "ツバメ", 40, 18420, 51, 51},
                    VORN::UserRankingInfo{2, Self, "ミナト", 40, 15070, 1, 2, "煌貨 50"}};
  result.Rewards = {VORN::ResultRewardInfo{Reward::Gold, 0, 12000},
                    VORN::ResultRewardInfo{Reward::GachaGem, 0, 50},
                    VORN::ResultRewardInfo{Reward::Item, 2101001, 3}};
  Load("BattleResult", VORN::Ref<VORN::BattleResultData>(result));
  RunUntil([] { return Fighters() == 1; });
  Run(0.6), Shoot("result-third");
  Run(2.6), Shoot("result-first");
  WaitForBoard();
  EXPECT_EQ(Fighters(), 1) << "only the first member's fighter stays";
  auto& board = *Scene()._content;
  EXPECT_EQ(board._rankObject->_battleScore->_scoreText->GetText(), "<color=#808080>00</color>1,234,567");
  EXPECT_TRUE(Says("18420pt") && Says("+40EXP"));
  EXPECT_FALSE(board._players[2]->IsActive());
  EXPECT_EQ(board._seats[2]->GetText(), "くろねこ便") << "not ranked, as the tutorial's companions";
  EXPECT_FALSE(board._players[0]->_expBar->IsActive());
  EXPECT_EQ(board._resultItems->Owner().GetAllBelow<MultiIcon>().size(), 3);
  RunUntil([&] { return board._playerRankUp->_rankupIcon->IsActive(); });
  Run(0.7), Shoot("result-rank-up");
  Run(1.5);
  EXPECT_TRUE(Says("RANK 2 に上がった。") && Says("報酬：煌貨 50"));
  for (int64_t member : {Self, Lower, Higher})
    board.ReceiveStamp(BattleHubHandlerConverter::RoomMembers().At(member), 1104000122);
  Run(0.4), Shoot("result-win");
  EXPECT_EQ(Scene()._chatInfo->parentLeft->GetBelow<Battle::UI::ChatItem>()->nameText->GetText(),
            "くろねこ便");
  Run(1.1);
  EXPECT_FALSE(Scene()._chatInfo->Owner().GetBelow<Battle::UI::ChatItem>());

  auto& score = *board._rankObject->_battleScore;
  score.SetScore(0);
  EXPECT_EQ(score._scoreText->GetText(), "<color=#808080>000,000,00</color>0");
  score.SetScore(100000);
  EXPECT_EQ(score._scoreText->GetText(), "<color=#808080>000,</color>100,000");
}

TEST_F(ResultScreen, AnythingButAVictoryShowsAdvice) {
  End(Condition::End);
  Load("BattleResult");
  WaitForBoard();
  Settle();
  Shoot("result-lose");
  EXPECT_EQ(Fighters(), 3);
  EXPECT_TRUE(Says("敗北") && Says("一覧へ"));
  EXPECT_FALSE(Says("スコア") || Says("報酬"));
}

TEST_F(ResultScreen, TheBoardOpensWithoutResultOrFightersAndAFailedLeaveLeadsToTheTitle) {
  End(Condition::Win);
  BattleHubHandlerConverter::RoomMembers().Clear();
  Load("BattleResult");
  WaitForBoard();
  Run(2);
  Settle();
  EXPECT_TRUE(Says("勝利"));
  // No hub is connected.
  TapCaption("サークルへ戻る");
  RunUntil([] { return Seen() == "情報: タイトルに戻ります"; });
  EXPECT_EQ(LoadingManager::State(), LoadingType::None);
}

}
}
