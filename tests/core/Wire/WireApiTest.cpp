/*
 * Checks that a shutdown ends the session, runs the disposers in order in spite of a failing one,
 * and closes the channel.
 */
#include "core/Wire/WireApi.h"

#include <gtest/gtest.h>

#include "base/Log.h"

using namespace Vorn;
using namespace VORN;

TEST(WireApi, EveryHubIsDisposedThoughOneFails) {
  base::Log::SetLevel(base::LogLevel::Error);
  WireApi::Create({"localhost", 1, ChannelCredentials::Tls({})});
  // Held here so that its state can still be read after the shutdown.
  auto connection = WireApi::Current();
  connection->SetSession({Bytes("t"), Bytes("k"), Bytes("v")});
  EXPECT_TRUE(WireApi::IsAuthed());

  std::string order;
  auto dispose = [&](char name, bool fails) {
    return [&order, name, fails] {
      order += name;
      base::Promise<> promise;
      fails ? promise.Fail(std::make_exception_ptr(std::runtime_error("stuck"))) : promise.Set();
      return promise.GetTask();
    };
  };
  auto end = WireApi::ShutdownAsync({dispose('a', false), dispose('b', true), dispose('c', false)});
  EXPECT_FALSE(WireApi::IsAuthed());
  // Would throw if the failure of b were passed on.
  end.Result();
  EXPECT_EQ(order, "abc");
  EXPECT_EQ(connection->State(), ChannelState::Shutdown);
  // A call after the shutdown still gives a result, only a failed one.
  EXPECT_FALSE(WireApi::Call(IRequirementVersionService::GetRequirementVersionAsync).Result().IsSuccess());
  base::Log::SetLevel(base::LogLevel::Info);
}
