#pragma once

// The first prototype of the circle chat (chat/Prototype), over CircleHubHandler::instance. No screen of the
// game opens it.

#include <random>

#include "client/Common/Stamps/StampList.h"
#include "client/Scenes/Chat/Prototype/CircleHubHandler.h"
#include "client/Scenes/Chat/Rows/ChatItem.h"
#include "engine/Controls/InputField.h"
#include "engine/Ui/CanvasGroup.h"

namespace Vorn {

class IChatGetMessageReceiver {
public:
  virtual ~IChatGetMessageReceiver() = default;
  virtual void GetMessage(const VORN::Hubs::ChatMessageInfo& info) = 0;
};

// Ten rows of the list of circle chats, without data.
class ChatList : public engine::Component {
public:
  engine::Handle<engine::Object> parentObject;
  FIELDS(parentObject)

  void SetList();
};

// Placeholders without behaviour.
class FriendRequestList : public engine::Component {};
class DMPolicy : public engine::Component {};

class ChatController : public engine::Component, public IStampListEventReceiver {
public:
  // The last one that woke.
  static engine::Handle<ChatController> Instance() { return instance_; }

  engine::Handle<engine::CanvasGroup> canvasGroup;
  engine::Handle<StampList> stampList;
  engine::Handle<engine::InputField> inputField;
  engine::Handle<engine::Label> inputFieldText, log, ChatSceneButtonText;
  engine::Handle<engine::Object> closeStamList, itemParent, imputItemArea, openItem, closeItem,
      chatSceneObject, chatListTOP, chatTOP;
  engine::Handle<ChatList> chatList;
  FIELDS(canvasGroup, stampList, inputField, inputFieldText, log, ChatSceneButtonText, closeStamList,
         itemParent, imputItemArea, openItem, closeItem, chatSceneObject, chatListTOP, chatTOP, chatList)

  // Hears of every message, after its row was made.
  Registered<IChatGetMessageReceiver> receiver;

  void OnCreated() override;
  void OnFrame() override;
  void OnClickChatOpenClose();
  void OpenChatList() { ShowList(true); }
  void OpenChat() { ShowList(false); }
  // "true" or "false".
  void StampListActive(const std::string& isActive);
  void SubmitMessage();
  void OnClickStamp(int64_t id) override;
  void OnValueChanged(const std::string& text) { inputFieldText->SetText(text); }
  void OnClickGachaParty();
  OPERATIONS(OnClickChatOpenClose, OpenChatList, OpenChat, StampListActive, SubmitMessage, OnValueChanged,
             OnClickGachaParty)
  void GetMessage(const VORN::Hubs::ChatMessageInfo& info);

  // Posts five made-up draws as one text.
  void GachapaAction();
  std::string CreateRandomData();
  void AddChatItem(ChatItem::Type type, const base::Text& name, const base::Text& text,
                   base::DateTimeOffset time);
  void AddChatItem(ChatItem::Type type, const base::Text& name, int32_t stampId, base::DateTimeOffset time);
  // Shows the last three lines.
  void UpdateLog();

private:
  static constexpr int GachaMax = 5;

  void ShowList(bool isList);
  ChatItem& AddRow(ChatItem::Type type, const base::Text& name, base::DateTimeOffset time,
                   const std::string& logLine);

  static inline engine::Handle<ChatController> instance_;
  // "Simple log": a line for each message.
  std::vector<std::string> 簡易ログ;
  std::mt19937 random_;
};

}
