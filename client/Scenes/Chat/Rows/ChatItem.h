#pragma once

#include <functional>

#include "client/Common/Icons/PlayerIcon.h"
#include "core/Shared/Hubs/ChatMessage.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// One row of a chat: a text or a stamp, with who sent it and when.
class ChatItem : public engine::Component {
public:
  MEMBER_ENUM(Type, Self, Other, System)
  using ProfileAction = std::function<void(const base::Text& userName, Type type)>;

  static constexpr const char *pathSelf = "Prefab/Chat/ChatItemSelf",
                              *pathOther = "Prefab/Chat/ChatItemOther",
                              *pathSystem = "Prefab/Chat/ChatItemSystem";
  static ChatItem& CreateItem(Type type, engine::Object& parent);

  engine::Handle<engine::Label> text, name, time;
  engine::Handle<engine::Object> textBg;
  engine::Handle<PlayerIcon> playerIcon;
  engine::Handle<engine::Image> stamp;
  FIELDS(text, name, time, textBg, playerIcon, stamp)

  void OpenUserProfile();

  // `info` may be absent.
  virtual void SetDatum(const VORN::Ref<VORN::ChatUserInfo>& info, base::DateTimeOffset dateTimeOffset);
  virtual void SetText(const base::Text& value) { text->SetText(value); }
  void SetTime(base::DateTimeOffset value);
  void SetStamp(int64_t id);
  // The name in place of the icon.
  void SetName(const base::Text& value);
  void SetChatType(Type type) { type_ = type; }
  void SetCallbackEvent(ProfileAction callback) { callback_ = std::move(callback); }
  void SetTimeActive(bool isActive) { time->Owner().SetActive(isActive); }

  // An id of 0 leaves that part of the icon as it is.
  static void ShowSpeaker(PlayerIcon& icon, const VORN::ChatUserInfo& speaker);

private:
  base::Text userName_;
  Type type_ = Type::Self;
  ProfileAction callback_;
};

// The game's own words in a chat, on the panel of their design.
class SystemChatItem : public ChatItem {
public:
  engine::Handle<engine::Object> userAppeal, shareAppeal, helpAppeal, likeAppeal;
  engine::Handle<engine::Image> helpStamp, likeStamp;
  // Takes the place of `time`. May be missing.
  engine::Handle<engine::Label> userAppealTime;
  BASE(ChatItem)
  FIELDS(userAppeal, shareAppeal, helpAppeal, likeAppeal, helpStamp, likeStamp, userAppealTime)

  static SystemChatItem& Create(engine::Object& parent) {
    return dynamic_cast<SystemChatItem&>(CreateItem(Type::System, parent));
  }

  void ToRoomList();
  OPERATIONS(ToRoomList)

  // An unknown design looks like UserAppeal.
  void SetDesignType(VORN::SystemMessageDesignType designType);
  void SetDatum(const VORN::Ref<VORN::ChatUserInfo>& info, base::DateTimeOffset dateTimeOffset) override;
  void SetText(const base::Text& value) override;
};

}
