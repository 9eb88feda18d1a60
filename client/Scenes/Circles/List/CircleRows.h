#pragma once

// The rows of the circle screen: one of the player's own circles, and one that a search has found.

#include "client/Api/Circles/Delivery.h"
#include "client/Scenes/Circles/CircleHashTag.h"
#include "core/Shared/Hubs/ChatHub.h"
#include "engine/Ui/Image.h"

namespace Vorn {

class ChatListPrefab : public engine::Component {
public:
  engine::Handle<engine::Label> name, talk, talkCount, activeUserCount;
  engine::Handle<engine::Image> icon;
  engine::Handle<engine::Object> unreadChatCountObject, officialMark;
  FIELDS(name, talk, talkCount, activeUserCount, icon, unreadChatCountObject, officialMark)

  void OnClickChat() {
    if (onClickChat_) onClickChat_(info_);
  }
  OPERATIONS(OnClickChat)

  // `chatInfo` may be absent.
  void SetData(CircleRef info, CircleAction onClickChat, const VORN::Ref<VORN::CircleChatInfo>& chatInfo);

private:
  CircleRef info_;
  CircleAction onClickChat_;
};

class CircleRecommendPrefab : public engine::Component {
public:
  engine::Handle<engine::Label> circleName, Lv, comment, menberNum;
  engine::Handle<engine::Image> circleIcon;
  engine::Handle<CircleHashTagGroup> hashTagGroup;
  engine::Handle<engine::Object> officialMark;
  FIELDS(circleName, Lv, comment, menberNum, circleIcon, hashTagGroup, officialMark)

  void OnClickCircle() {
    if (onClickEvent_) onClickEvent_(info_);
  }
  OPERATIONS(OnClickCircle)

  void SetData(CircleRef info);
  void SetClickEvent(CircleAction action) { onClickEvent_ = std::move(action); }

private:
  CircleRef info_ = VORN::CircleInfo{};
  CircleAction onClickEvent_;
};

}
