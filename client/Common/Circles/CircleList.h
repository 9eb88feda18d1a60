#pragma once

// The player's circles on the home screen, a row each: stamina, unread messages, an open share gacha, and the
// ways into the circle's chat and raids. The list follows the cached circles and header by itself.

#include <set>

#include "client/Api/Circles/Delivery.h"
#include "client/Common/Gauges/Badge.h"
#include "client/Common/Gauges/StaminaGauge.h"
#include "core/Shared/Services/HeaderService.h"

namespace Vorn {

class CircleCell : public engine::Component {
public:
  engine::Handle<StaminaGauge> gauge;
  engine::Handle<engine::Label> circleName, shareGachaLimitTime;
  engine::Handle<Badge> badge;
  engine::Handle<engine::Object> shareGachaIcon, officialMark;
  FIELDS(gauge, circleName, shareGachaLimitTime, badge, shareGachaIcon, officialMark)

  void OnCreated() override;
  void OnEnabled() override;

  void ToCircleChat();
  void ToCircleRoom();
  OPERATIONS(ToCircleChat, ToCircleRoom)
  // The unread messages of that circle were counted anew.
  void OnNext(int64_t circleId);

  // `buttonAction` is the raid button's, `callback` the chat button's. Unless `isAwaited`, the player neither
  // waits for the share gachas nor hears when they can't be fetched.
  void SetInfo(CircleRef info, CircleAction buttonAction, CircleAction callback, bool isAwaited = true);
  // Counts down to the end of each share gacha, unless that is being done.
  void StartTimer();

private:
  engine::Routine<> ShowShareGachas(int64_t circleId, bool isAwaited);
  engine::Routine<> CountDown();

  CircleRef keepCircleInfo_;
  CircleAction buttonAction_, callback_;
  engine::Started<> timer_, asking_;
  // Of the open share gachas.
  std::vector<base::DateTimeOffset> ends_;
};

class CircleList : public engine::Component {
public:
  // Its children are the rows.
  engine::Handle<engine::Object> circleCells;
  FIELDS(circleCells)

  void OnFrame() override;

  // Only circles that the header knows get a row.
  void SetStaminaInfo(const VORN::HeaderInfo& header);
  void SetupList();

  // Both open the overlay.
  static void OnClickCircleButton(const CircleRef& info);
  static void OnClickCircleRoomButton(const CircleRef& info);
  static void CallBackHomeScene();
  // Presses the first row's chat button.
  void OpenCircleChatTutorial();

private:
  // The player's circles that get a row.
  std::vector<CircleRef> Listed() const;
  void Fill(bool isAwaited);

  std::set<int64_t> keepStamina_;
  // Those that the rows were made for; none before the first SetupList. Fetched anew they are others, and
  // what the rows fetch may be new, too.
  std::optional<std::vector<CircleRef>> shown_;
};

}
