// A room that has taken 1,000 messages, drawing left out: the frame that takes one more, and a frame while it
// scrolls.

#include <benchmark/benchmark.h>

#include "bench/client/ThreadTime.h"
#include "tests/client/Scenes/Chat/ChatScreen.h"

namespace Vorn {

namespace {

void RoomOf1000(benchmark::State& state) {
  BenchSession<ChatScreen> session;
  session.log.Messages = {ChatScreen::Said(ChatScreen::Partner, "こんばんは")};
  engine::Object& rows = session.OpenDirect().chatTalkScroll->Rows();
  auto push = [] {
    ChatScreen::Hub().ReceiveClientChat(
        0, ChatScreen::Said(ChatScreen::Partner, "今夜のレイド、21時からでいい？ 駅前集合で！"));
    engine::Loop::RunFrame();
  };
  for (int i = 0; i < 1000; ++i) push();
  double taking = 0, scrolling = 0;
  for (auto _ : state) taking += MillisecondsOf(push);
  for (int64_t i = 0; i < state.iterations(); ++i) {
    scrolling += MillisecondsOf(
        [&] { rows.SetOffset(rows.Offset() - engine::Vec2(0, 120)), engine::Loop::RunFrame(); });
  }
  state.counters["message_frame_ms"] = taking / double(state.iterations());
  state.counters["scroll_frame_ms"] = scrolling / double(state.iterations());
}
BENCHMARK(RoomOf1000)->Iterations(50);

}

}
