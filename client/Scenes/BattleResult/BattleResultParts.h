#pragma once

// The parts of the result board, from top to bottom.

#include "client/Common/Gauges/PlayerExpBar.h"
#include "client/Common/Icons/MultiIcon.h"
#include "core/Shared/Hubs/BattleResult.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// The title: victory or defeat.
class BattleResultImageObject : public engine::Component {
public:
  engine::Handle<engine::Object> _winObject, _loseObject;
  FIELDS(_winObject, _loseObject)

  void Setup(bool isWin) { _winObject->SetActive(isWin), _loseObject->SetActive(!isWin); }
};

class BattleResultScore : public engine::Component {
public:
  engine::Handle<engine::Label> _scoreText;
  // Of the leading zeros.
  engine::Colour _zeroFieldColor{0.5f, 0.5f, 0.5f, 1};
  FIELDS(_scoreText, _zeroFieldColor)

  void SetScore(int32_t score);
};

// The grade and the score.
class BattleResultRankObject : public engine::Component {
public:
  // From grade C up to S.
  std::vector<engine::Handle<engine::Object>> _rankObjects;
  engine::Handle<BattleResultScore> _battleScore;
  FIELDS(_rankObjects, _battleScore)

  // Without a grade only the score is shown.
  void Setup(std::optional<VORN::ResultGrade> grade, int32_t score);
};

// The medal of a place.
class BattleResultPlayerRankObject : public engine::Component {
public:
  std::vector<engine::Handle<engine::Object>> _rankObjects;
  FIELDS(_rankObjects)

  // The first place is 0.
  void SetRank(int32_t rank);
};

// One member's line.
class BattleResultPlayerCell : public engine::Component {
public:
  engine::Handle<engine::Label> _playerName, _contribution, _currentRank, _getExp;
  engine::Handle<BattleResultPlayerRankObject> _rankObject;
  engine::Handle<PlayerExpBar> _expBar;
  // Only on the player's own line; it holds the gauge and the gain.
  engine::Handle<engine::Object> ownMark;
  // In the member's colour.
  engine::Handle<engine::Image> stripe;
  FIELDS(_playerName, _contribution, _currentRank, _getExp, _rankObject, _expBar, ownMark, stripe)

  void SetDatum(int64_t userId, const base::Text& playerName, int64_t contribution, int32_t rank,
                int32_t playerRank);
  void SetPlayerRank(int32_t playerRank);

  bool IsOwn() const;

private:
  int64_t _userId = 0;
};

// The strip that tells the new rank.
class BattleResultPlayerRankUpText : public engine::Component {
public:
  engine::Handle<engine::Image> _bgImage;
  engine::Handle<engine::Label> _rankupTextBox, _rewardTextBox;
  engine::Handle<engine::Object> _textGroup;
  // Seconds until the strip opens, and how long that takes.
  float _textDisplayDelay = 1, _textScaleTime = 1;
  FIELDS(_bgImage, _rankupTextBox, _rewardTextBox, _textGroup, _textDisplayDelay, _textScaleTime)

  void Reset();
  void Open(const VORN::UserRankingInfo& ranking);
};

class BattleResultPlayerRankUp : public engine::Component {
public:
  engine::Handle<engine::Object> _rankupIcon;
  engine::Handle<BattleResultPlayerRankUpText> _rankupText;
  FIELDS(_rankupIcon, _rankupText)

  void Reset();
  void Open(const VORN::UserRankingInfo& ranking);
};

struct BattleResultItemDatum {
  // The name of a ResultRewardContentType.
  base::Text ContentType = "";
  int64_t ContentId = 0, Amount = 0;
};

class BattleResultItemList : public engine::Component {
public:
  engine::Handle<engine::ScrollView> _scrollRect;
  engine::Handle<MultiIcon> _multiIcon;
  FIELDS(_scrollRect, _multiIcon)

  void Setup(const base::List<VORN::Ref<VORN::ResultRewardInfo>>& rewards);
};

// The advice after a defeat, with two shortcuts. Neither leaves the raid's room.
class BattleResultTips : public engine::Component {
public:
  void ToCardList();
  void ToDeck();
  OPERATIONS(ToCardList, ToDeck)
};

}
