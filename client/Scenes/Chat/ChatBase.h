#pragma once

// What the circle's room and the direct-message room share: the log, the input and the stamp picker. A room
// loads the last messages, then adds what the hub pushes. When the connection was down, it loads them again
// and adds those that it missed. Sending adds no row: the player's own line appears when the hub pushes it
// back.

#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Common/Stamps/StampList.h"
#include "client/Scenes/Chat/ChatRoom.h"
#include "client/Scenes/Chat/Rows/ChatItem.h"
#include "client/Scenes/Chat/Rows/ChatLog.h"
#include "core/Shared/Service.h"
#include "core/Wire/CallResults.h"
#include "engine/Controls/InputField.h"

namespace Vorn {

class GiftChatItem;

class ChatBase : public CirclePrefabBase, public IStampListEventReceiver {
public:
  engine::Handle<engine::Label> chatTitle;
  engine::Handle<engine::InputField> chatInput;
  engine::Handle<StampList> stampList;
  engine::Handle<engine::Object> closeStampList, officialMark;
  engine::Handle<ChatLog> chatTalkScroll;
  // Shown while nobody has said anything.
  engine::Handle<engine::Object> emptyHint;
  FIELDS(chatTitle, chatInput, stampList, closeStampList, officialMark, chatTalkScroll, emptyHint)

  // False while the tutorial waits for the player's first message.
  bool IsTutorialFinish = true;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnClickChatEnter();
  void OnClickStamp(int64_t id) override { Start(StampEnter(id)); }
  void OpenStampList() { StampListActive(true); }
  void CloseStampList() { StampListActive(false); }
  OPERATIONS(OnClickChatEnter, OpenStampList, CloseStampList)

  void StampListActive(bool isActive);
  // What the hub pushes: `circleId` is 0 for a direct message. Messages of other rooms are passed over.
  void ReceiveClientChat(int64_t circleId, const VORN::Ref<VORN::ChatTextMessage>& message) {
    Receive(circleId, message);
  }
  void ReceiveStampChat(int64_t circleId, const VORN::Ref<VORN::ChatStampMessage>& message) {
    Receive(circleId, message);
  }
  void ReceiveSystemChat(int64_t circleId, const VORN::Ref<VORN::ChatSystemMessage>& message) {
    Receive(circleId, message);
  }
  void ReceiveGiftChat(int64_t circleId, const VORN::Ref<VORN::ChatGiftMessage>& message) {
    Receive(circleId, message);
  }
  void OpenUserProfile(const base::Text& name, ChatItem::Type type);

  int64_t RoomId() const { return room_.id; }
  VORN::ChatRoomType NowRoom() const { return room_.type; }
  static int32_t NextDepth();

protected:
  using Message = VORN::Ref<VORN::ChatMessageBase>;
  using Messages = VORN::List<Message>;
  using LogCall = engine::Routine<HubResult<VORN::Ref<VORN::ChatMessageLog>>>;
  using SendCall = engine::Routine<HubResult<VORN::Nil>>;
  static constexpr int32_t LogLength = 50;

  explicit ChatBase(int64_t roomId) : room_{.id = roomId} {}

  // The rooms set their title, and call the second with their kind.
  void OnStart() override {}
  virtual void OnStart(VORN::ChatRoomType roomType);
  virtual void OnEnableAction() = 0;
  virtual void OnDisableAction() = 0;
  virtual LogCall GetLogsApi(int64_t roomId) = 0;
  virtual SendCall SendMessageApi(int64_t roomId, const base::Text& message) = 0;
  virtual SendCall SendStamp(int64_t roomId, int64_t stampId) = 0;
  virtual void OnClickGiftButton(GiftChatItem&, const VORN::DirectMessageGiftInfo&) {}
  // A log has come, be it an empty one. `shown` holds all messages that have a row.
  virtual void OnLog(const Messages& /*shown*/) {}

  // Up to when the player has read everything, by the server's clock. Absent while nothing has been shown.
  std::optional<base::DateTimeOffset> ReadUntil() const;

  ChatRoom room_;

private:
  engine::Routine<> Load() override { return KeepLog(); }
  // Loads the log now and after every reconnection, as long as the screen is shown.
  engine::Routine<> KeepLog();
  // Ends with what tells the end of the connection over which the log was asked for.
  engine::Routine<base::Task<>> ChatLoad();
  engine::Routine<> ChatEnter(base::Text text);
  engine::Routine<> StampEnter(int64_t stampId);
  engine::Routine<> ShowProfile(base::Text name, ChatItem::Type type);
  engine::Routine<> WaitScrollPositionChange();
  // Ends with the screen, while the message goes on.
  engine::Routine<> AwaitSent(SendCall call, base::Text text, int64_t stampId);
  // By the server's clock, and not before any message that is shown.
  base::DateTimeOffset Now() const;
  void BindPushes();
  void Receive(int64_t circleId, const Message& message);
  // Adds the messages of the log that aren't shown yet, then those that were pushed meanwhile.
  void CreateLogs(const VORN::ChatMessageLog& log);
  // Builds the row of a message, and for a gift the system line above it.
  void SetChatData(const Message& message);
  void AddGiftSystemMessage(const VORN::ChatGiftMessage& message);
  // These fill a row that has been made.
  void SetChatData(const VORN::ChatTextMessage& message, ChatItem& row, ChatItem::Type type);
  void SetChatData(const VORN::ChatStampMessage& message, ChatItem& row, ChatItem::Type type);
  void SetChatData(const VORN::ChatSystemMessage& message, SystemChatItem& row);
  void SetGiftData(const VORN::ChatGiftMessage& message, GiftChatItem& row, ChatItem::Type type);
  void SetSpeaker(const VORN::ChatMessageBase& message, ChatItem& row, ChatItem::Type type);
  void ScrollToEnd();

  // All that have a row.
  Messages shown_;
  // Others have written nothing else: the log has come, and the connection has stood since.
  bool isComplete_ = false;
  // What was pushed while the log was on its way; none once that is over.
  std::optional<Messages> early_;
  // What taps have entered that wait for the chat to be joined.
  std::string entered_;
  // What was put back into the field, since it hadn't reached the room.
  ChatDrafts::Sent returned_;
};

}
