#pragma once

// The window in which the room's members may join a skill that somebody has fired. It counts the frames in
// which the battle went on, not time. When it closes, the controller plays the chain's cut-ins. Skills that
// several members have fired at once halt the battle for longer, and it stays open until the cut-ins are due.

#include <functional>
#include <set>

#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {
class FullScreenLoadingBar;
}

namespace Battle::UI {

class CombinationSkillButton : public engine::Component {
public:
  struct CombinationActivateData {
    int32_t UnitId = 0;
    int64_t UserId = 0;
  };

  // The length of the window, in calls of TickUpdate.
  int32_t 入力待機時間 = 75;
  engine::Handle<Vorn::FullScreenLoadingBar> timerGauge;
  // Keeps the player from joining twice, or from joining their own skill.
  engine::Handle<engine::Object> _notTouchObject;
  // The faces of those who take part, the starter's name, and their number.
  std::vector<engine::Handle<engine::Image>> faces;
  engine::Handle<engine::Image> starterFace;
  engine::Handle<engine::Label> starterName, countText, hintText;
  FIELDS(入力待機時間, timerGauge, _notTouchObject, faces, starterFace, starterName, countText, hintText)

  std::function<void()> CombinationSkillWaitComplete = [] {};
  // In the order of joining, the starter first.
  std::vector<CombinationActivateData> ActivatorList;
  // Users in here are not added again. Nothing fills it.
  std::set<int64_t> ActivateIdList;
  int32_t TickCount = 0;
  bool IsStart = false;

  void Setup(CombinationActivateData starter);
  void Activate(CombinationActivateData data);
  // The player joins with this unit.
  void Select(int32_t unitID);
  void TickUpdate();

private:
  void ShowParticipants();
  void SetCanJoin(bool canJoin);

  int32_t length_ = 0;
};

// The name of a member of the room; empty for anybody else.
base::Text RoomMemberName(int64_t userId);

}
