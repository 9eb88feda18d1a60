/*
 * Plays both ends of a hub connection in one thread and checks the frames a client writes, how
 * answers reach waiting calls, and what bad frames, an ended connection or another version lead
 * to. Connected opens a client over a FakeCall with the same keys, so a test reads the client's
 * frames in the clear and sends its own back through the same object. FakeCall passes a frame on
 * before Send returns, so a task can be looked at right after it.
 */
#include "core/Wire/HubClients.h"

#include <gmock/gmock.h>

#include "base/Log.h"
#include "tests/core/Wire/FakeCall.h"

using namespace Vorn;
using namespace VORN;
using testing::ElementsAre;

namespace {

template <class Contract> struct Connected {
  std::shared_ptr<FakeCall> server = std::make_shared<FakeCall>();
  std::shared_ptr<HubReceiver> receiver = std::make_shared<HubReceiver>();
  std::shared_ptr<HubClient<Contract>> hub =
      HubClient<Contract>::ConnectOver(server, server->keys, receiver, nullptr).Result();

  // The body runs before the members are destroyed, so the server and the receiver still exist
  // while the hub closes.
  ~Connected() { hub->DisposeAsync(); }
};

// Asks IsDone first, so that a call without an answer gives a text to compare instead of being
// waited for.
std::string MessageOf(const base::Task<Nil>& task) {
  if (!task.IsDone()) return "still waits";
  try {
    task.Result();
    return "no failure";
  } catch (const std::exception& error) {
    return error.what();
  }
}

TEST(HubClient, FramesHaveTheirExactBytes) {
  Connected<IMultiBattleHub> battle;
  battle.hub->Call(IMultiBattleHub::LeaveRoomAsync);
  Connected<IChatHub> chat;
  chat.hub->Call(IChatHub::JoinChatAsync);
  chat.hub->FireAndForget(IChatHub::JoinCircleChatAsync, 7);
  EXPECT_THAT(battle.server->frames, ElementsAre("\x93\x01\xce\x75\x10\x8e\x85\xc0"));
  EXPECT_THAT(chat.server->frames,
              ElementsAre("\x93\x01\xd2\xfb\x9c\x92\x69\xc0", "\x92\xce\x44\xc2\xea\xb5\x07"));
}

TEST(HubClient, AnswersFindTheirCallsInAnyOrder) {
  Connected<ICircleRaidHub> raid;
  auto first = raid.hub->Call(ICircleRaidHub::JoinAsync), second = raid.hub->Call(ICircleRaidHub::LeaveAsync);
  // No call has the number 9, so this answer ends neither of them. Numbers count from 1, which
  // makes the second call 2.
  raid.server->Send(HubFrame::Answer(9, ICircleRaidHub::JoinAsync.id, "\xc0"));
  raid.server->Send(HubFrame::Answer(2, ICircleRaidHub::LeaveAsync.id, "\xc0"));
  EXPECT_TRUE(second.IsDone() && !first.IsDone());
  raid.server->Send(HubFrame::Answer(1, ICircleRaidHub::JoinAsync.id, "\xc0"));
  EXPECT_EQ(MessageOf(first), "no failure");
}

// Once a call has been taken off the list, nothing else could end it.
TEST(HubClient, WhateverAnswersACallEndsIt) {
  Connected<IChatHub> chat;
  auto fail = [&](const std::string& frame) {
    auto call = chat.hub->Call(IChatHub::JoinChatAsync);
    chat.server->Send(frame);
    return MessageOf(call);
  };
  auto ends = [&](const std::string& frame) {
    auto message = fail(frame);
    return message != "still waits" && message != "no failure";
  };
  // Each use makes one more call on the same connection, so the number in the frame must rise by
  // one from line to line, up to the 5 and 6 in the frames written by hand.
  EXPECT_EQ(fail(HubFrame::Refusal(1, {5, "部屋がない"}, " ")), "部屋がない");
  // Details follow the message on a line of their own, while the blank ones above add nothing.
  EXPECT_EQ(fail(HubFrame::Refusal(2, {5, "部屋がない"}, "詳しくは")), "部屋がない\n詳しくは");
  EXPECT_TRUE(ends(HubFrame::Answer(3, 12345, "\xc0"))) << "an unknown method";
  EXPECT_TRUE(ends(HubFrame::Answer(4, IChatHub::JoinChatAsync.id, "\x01"))) << "an unreadable result";
  EXPECT_TRUE(ends("\x93\x05\xc0\xc0")) << "no method at all";
  EXPECT_TRUE(ends("\x94\x06\xc0\xc0\xc0")) << "an unreadable refusal";
}

TEST(HubClient, BadFramesAreDroppedAndTheConnectionStays) {
  base::Log::SetLevel(base::LogLevel::Error);
  Connected<IChatHub> chat;
  std::vector<int64_t> rooms;
  chat.receiver->On(IChatHubReceiver::OnJoinCircleChat,
                    [&](int64_t circleId, auto) { rooms.push_back(circleId); });
  for (auto* frame : {"", "\xc0", "\x92", "\x92\xc0\xc0", "\x91\x01", "\x92\x01\xc0"})
    chat.server->Send(frame);
  // Goes past Send, which would encipher the text: nine bytes are no whole number of cipher
  // blocks.
  chat.server->events.message("no cipher");
  chat.server->Send(HubFrame::Push(IChatHubReceiver::OnJoinCircleChat.id, "\x01"));
  // Only this push has readable arguments, so the single 7 also shows that the handler outlived
  // the frames before it.
  chat.server->Send(HubFrame::Push(IChatHubReceiver::OnJoinCircleChat.id, "\x92\x07\xc0"));
  EXPECT_THAT(rooms, ElementsAre(7));
  base::Log::SetLevel(base::LogLevel::Info);
}

TEST(HubClient, TheEndOfTheConnectionCancelsWhatWaits) {
  Connected<IChatHub> chat;
  auto call = chat.hub->Call(IChatHub::JoinChatAsync);
  chat.server->End({14, "gone"});
  EXPECT_THROW(call.Result(), base::Cancelled);
  EXPECT_TRUE(chat.hub->WaitForDisconnect().IsDone());
  EXPECT_THROW(chat.hub->Call(IChatHub::JoinChatAsync).Result(), HubDisposed);
}

TEST(HubClient, RefusesAServerThatSpeaksOtherwise) {
  struct OtherServer : FakeCall {
    void Start(Events started) override {
      events = std::move(started);
      // FakeCall opens without headers and is accepted, so it is the differing version that fails
      // the connection here.
      events.opened({{HubFrame::VersionHeader, "0"}});
    }
  };
  auto server = std::make_shared<OtherServer>();
  try {
    HubClient<IChatHub>::ConnectOver(server, server->keys, {}, nullptr).Result();
    FAIL();
  } catch (const RpcError& error) {
    EXPECT_EQ(error.Status.Code, 13);
  }
}

}
