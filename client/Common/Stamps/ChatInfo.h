#pragma once

// The stamp feed of a battle room, used by the lobby, the battle and the results. Each member has a place on
// the screen; a stamp that they send stands there for a second and floats away.
//
//   Feed from=stamps/feed                    (move its parts Center, Left and Right as the screen needs)
//   chatInfo->Setup();                       // whenever the room's members have changed
//   chatInfo->AddChatItem(member, stampId);

#include <map>

#include "core/Shared/Hubs/RoomInfo.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Battle::UI {

// One stamp with its sender's name.
class ChatItem : public engine::Component {
public:
  engine::Handle<engine::CanvasGroup> canvasGroup;
  engine::Handle<engine::Label> nameText;
  engine::Handle<engine::Image> nameBg, stampImage;
  FIELDS(canvasGroup, nameText, nameBg, stampImage)

  void Setup(const VORN::RoomMember& member, int64_t stampId);
  // Floats away and destroys itself.
  void Close();
};

class ChatInfo : public engine::Component {
public:
  engine::Handle<ChatItem> itemOrigin;
  engine::Handle<engine::Object> parentCenter, parentLeft, parentRight;
  FIELDS(itemOrigin, parentCenter, parentLeft, parentRight)

  // Gives the player the centre, and the others left and right in the order of their ids.
  void Setup();
  // Dropped when the member has no place.
  void AddChatItem(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId);
  engine::Routine<> CloseCoroutine(engine::Handle<ChatItem> item);

  // Removes the stamps that are shown, since the routines that would do it end here.
  void OnDisabled() override;

private:
  std::map<int64_t, engine::Handle<engine::Object>> parents;
};

}
