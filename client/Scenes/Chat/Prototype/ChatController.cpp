/*
 * Runs a prototype chat screen: it sends text, stamps and made-up draws through
 * CircleHubHandler::instance, and turns each message passed to GetMessage into a row and a line of
 * the short log. Sending adds no row by itself; a row appears when GetMessage is called with the
 * message. The handler's instance must be set before anything is sent, since the sending methods
 * use it unchecked.
 */
#include "client/Scenes/Chat/Prototype/ChatController.h"

#include "base/Clock.h"
#include "base/Format.h"
#include "base/Log.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"
#include "engine/Input/Input.h"

namespace Vorn {

void ChatList::SetList() {
  constexpr int Rows = 10;
  for (int i = 0; i < Rows; ++i)
    Instantiate<engine::Object>("Prefab/Chat/ChatListPrefab", parentObject.Get());
}

// Everything starts closed: the chat is hidden and the button offers to open it. The stamp list
// gets this controller as its receiver, which is how a chosen stamp reaches OnClickStamp.
void ChatController::OnCreated() {
  instance_ = this;
  // Until its owner has connected the hub.
  canvasGroup->interactable = false;
  stampList->Setup(this);
  chatList->SetList();
  closeItem->SetActive(false);
  chatSceneObject->SetActive(false);
  ChatSceneButtonText->SetText("チャットを開く");
  random_.seed(uint32_t(base::Clock::Now().Ticks()));
}

void ChatController::OnFrame() {
  engine::Rect keyboard = engine::Input::KeyboardArea();
  // The input area rises to the keyboard's top edge. A keyboard without height counts as closed
  // and gives 0, which brings the area back down.
  float y = keyboard.Size().y > 0 ? keyboard.high.y : 0;
  if (y != 0) base::Log::Info(base::Format("h1:{0} y1:{1} h2:{2}", y, keyboard.low.y, keyboard.Size().y));
  if (imputItemArea->Offset().y != y) imputItemArea->SetOffset({0, y});
}

void ChatController::OnClickChatOpenClose() {
  chatSceneObject->SetActive(!chatSceneObject->ActiveSelf());
  ChatSceneButtonText->SetText(chatSceneObject->ActiveSelf() ? "チャットを閉じる" : "チャットを開く");
}

void ChatController::ShowList(bool isList) {
  // Chat and list exclude each other: each call switches both sides, so neither has to be closed
  // first.
  openItem->SetActive(!isList);
  chatTOP->SetActive(!isList);
  chatList->Owner().SetActive(isList);
  chatListTOP->SetActive(isList);
}

void ChatController::StampListActive(const std::string& isActive) {
  stampList->Owner().SetActive(isActive == "true");
  closeStamList->SetActive(isActive == "true");
}

void ChatController::SubmitMessage() {
  Start(CircleHubHandler::instance->SendText(inputField->GetText(), nullptr));
}

void ChatController::OnClickStamp(int64_t id) {
  Start(CircleHubHandler::instance->SendStamp(id));
  // Closes the stamp list as soon as one is chosen, without waiting for the send to end.
  StampListActive("false");
}

void ChatController::OnClickGachaParty() {
  // The draws are posted from the finishing callback, so their text is sent only after the
  // announcement's call has ended. SendText runs that callback after a failed call too.
  Start(CircleHubHandler::instance->SendText("ガチャパーティ開始！", [this] { GachapaAction(); }));
}

void ChatController::GachapaAction() {
  std::string results;
  for (int i = 0; i < GachaMax; ++i) results += CreateRandomData();
  Start(CircleHubHandler::instance->SendText(results, nullptr));
}

// One line of a draw: a character number and a count of stars, each drawn on its own from 1 to 5.
// A 2 followed by a 3 gives "キャラクター2 ★★★" and a line break.
std::string ChatController::CreateRandomData() {
  std::uniform_int_distribution oneToFive(1, 5);
  std::string line = "キャラクター" + std::to_string(oneToFive(random_)) + " ";
  for (int stars = oneToFive(random_); stars > 0; --stars) line += "★";
  return line + "\n";
}

void ChatController::GetMessage(const VORN::Hubs::ChatMessageInfo& info) {
  using Kind = VORN::Hubs::ChatMessageInfo::ChatMessageType;
  // The account's code decides the side. A message without a speaker counts as Other and has an
  // empty name.
  auto type =
      info.Speaker && info.Speaker->Code == Account::Code() ? ChatItem::Type::Self : ChatItem::Type::Other;
  base::Text name = info.Speaker ? info.Speaker->Nickname : "";
  if (info.Type == Kind::Text) AddChatItem(type, name, info.Text, info.Timestamp);
  if (info.Type == Kind::Stamp) AddChatItem(type, name, info.StampId, info.Timestamp);
  if (info.Type == Kind::System)
    AddChatItem(ChatItem::Type::System, "System Message", info.Text, info.Timestamp);
  if (receiver) receiver->GetMessage(info);
}

void ChatController::AddChatItem(ChatItem::Type type, const base::Text& name, const base::Text& text,
                                 base::DateTimeOffset time) {
  // The row gets the whole text, the log only its first line, so five draws posted as one text
  // take a single log line. Without a line break, find gives npos and substr keeps everything.
  AddRow(type, name, time, text.substr(0, text.find('\n'))).SetText(text);
}

void ChatController::AddChatItem(ChatItem::Type type, const base::Text& name, int32_t stampId,
                                 base::DateTimeOffset time) {
  AddRow(type, name, time, "スタンプが投稿されました。").SetStamp(stampId);
}

ChatItem& ChatController::AddRow(ChatItem::Type type, const base::Text& name, base::DateTimeOffset time,
                                 const std::string& logLine) {
  auto& row = ChatItem::CreateItem(type, *itemParent);
  row.SetName(name);
  row.SetTime(time);
  簡易ログ.push_back(name + " : " + logLine);
  UpdateLog();
  return row;
}

void ChatController::UpdateLog() {
  constexpr std::size_t Shown = 3;
  std::string text;
  for (std::size_t i = std::max(簡易ログ.size(), Shown) - Shown; i < 簡易ログ.size(); ++i) {
    std::string line = 簡易ログ[i];
    // Cuts from the first '[' to the last ']', with all that lies between: "A : [x]hi[y]!" becomes
    // "A : !". A missing '[' gives npos, which is never below close, so the line stays whole.
    std::size_t open = line.find('['), close = line.rfind(']');
    if (close != line.npos && open < close) line.erase(open, close - open + 1);
    text += line + "\n";
  }
  log->SetText(text);
}

}
