#pragma once

// The result board. After a victory: grade, score, the members' places, the player's experience and the
// rewards. After a defeat: advice. Either way the members can still send stamps.

#include "client/Common/Stamps/StampList.h"
#include "client/Scenes/BattleResult/BattleResultParts.h"

namespace Vorn {

class BattleResultContent : public engine::Component,
                            public IMultiBattleResultEventReceiver,
                            public IStampListEventReceiver {
public:
  // How far to the right the members' lines begin.
  static constexpr float SlideInX = 200;

  engine::Handle<BattleResultImageObject> _resultImageObject;
  engine::Handle<engine::Object> _playersParent, _closeStampList;
  std::vector<engine::Handle<BattleResultPlayerCell>> _players;
  // What stands in the places that no line covers.
  std::vector<engine::Handle<engine::Label>> _seats;
  engine::Handle<BattleResultRankObject> _rankObject;
  engine::Handle<BattleResultItemList> _resultItems;
  engine::Handle<BattleResultPlayerRankUp> _playerRankUp;
  engine::Handle<BattleResultTips> _resultTips;
  engine::Handle<StampList> _stampList;
  FIELDS(_resultImageObject, _playersParent, _closeStampList, _players, _seats, _rankObject, _resultItems,
         _playerRankUp, _resultTips, _stampList)

  base::Event<> ToStartEvent;
  base::Event<const VORN::Ref<VORN::RoomMember>&, int64_t> ReceiveStampEvent;

  void OnClickStamp(int64_t id) override;
  void ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) override;

  // Registers with the hub and the picker; both let go when the board is destroyed.
  void Initialize();
  // Shows what there is of `resultData`, which may be missing.
  void Setup(bool isWin, const VORN::Ref<VORN::BattleResultData>& resultData);
  void OpenRankup(const VORN::UserRankingInfo& ranking);
  void ToStart() { ToStartEvent(); }
  void StampListActive(bool isActive);
  OPERATIONS(ToStart, StampListActive)

private:
  void SetupPlayers(const base::List<VORN::Ref<VORN::UserRankingInfo>>& ranking);
  void NameCompanions(const base::List<VORN::Ref<VORN::UserRankingInfo>>& ranking);
  void SlideIn();
  void PlayExpGauge();

  VORN::Ref<VORN::UserRankingInfo> myRankingInfo;
  engine::Handle<BattleResultPlayerCell> myCell_;
  // Before this battle.
  int64_t exp_ = 0;
};

}
