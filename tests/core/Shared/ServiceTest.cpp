#include "core/Shared/Service.h"
#include "core/Shared/Services/LoginServices.h"

#include <gmock/gmock.h>

#include "tests/core/Shared/Bytes.h"

using namespace VORN;

namespace {

HUB_CONTRACT(ITestHub,
  (OnError, void(int32_t statusCode, Text message)),
  (JoinChatAsync, void()),
  (Read, Dictionary<int64_t, Text>(Dictionary<int64_t, Text> marks)))

TEST(Service, ARowKnowsItsPlaceOnTheWire) {
  EXPECT_EQ(IAuthenticationService::CreateAccessTokenAsync.Path(),
            "/IAuthenticationService/CreateAccessTokenAsync");
  EXPECT_EQ(ITestHub::Read.Path(), "/ITestHub/Read");
  EXPECT_EQ(ITestHub::OnError.id, 47121366);
  EXPECT_EQ(ITestHub::JoinChatAsync.id, -73624983);
  std::string names;
  ITestHub::ForEachMethod([&](auto& method) { names += std::string(method.name) + " "; });
  EXPECT_EQ(names, "OnError JoinChatAsync Read ");
}

TEST(Service, Requests) {
  EXPECT_EQ(Hex(ITestHub::JoinChatAsync.Request()), "c0");
  EXPECT_EQ(Hex(ITestHub::Read.Request({{1, "a"}})), "81 01 a1 61");
  EXPECT_EQ(Hex(ITestHub::OnError.Request(300, nullptr)), "92 cd 01 2c c0");
  EXPECT_EQ(Hex(IRegistrationService::CreateAccountAsync.Request("u", "n", UserGender::Man)),
            "93 a1 75 a1 6e 01");
  EXPECT_EQ(Hex(IRegistrationService::ExecuteInheritedPassword.Request(5, "p", "u")), "93 05 a1 70 a1 75");
}

TEST(Service, TheServerAnswersWhatTheClientAsked) {
  auto& create = IAuthenticationService::CreateAccessTokenAsync;
  std::string called;
  auto handler = [](std::string& log, Text uuid, uint64_t code) -> Ref<SessionData> {
    log = uuid;
    if (!code) return nullptr;
    return SessionData{.Token = "t", .Key = Bytes(std::to_string(code))};
  };
  auto reply = create.ReadReply(create.Answer(create.Request("abc", 200), handler, called));
  EXPECT_EQ(reply->Key, "200");
  EXPECT_TRUE(reply->IV.IsNull());
  EXPECT_EQ(called, "abc");
  EXPECT_FALSE(create.ReadReply(create.Answer(FromHex("91 a1 61"), handler, called)))
      << "an argument that the peer didn't send is zero";
  EXPECT_EQ(Hex(create.Answer(FromHex("94 a1 61 00 92 01 02 03"), handler, called)), "c0") << "one too many";
  EXPECT_THROW(create.Answer(FromHex("c0"), handler, called), PackError);

  EXPECT_EQ(Hex(ITestHub::OnError.Answer(FromHex("92 05 c0"), [](int32_t, Text) {})), "c0");
  EXPECT_THROW(ITestHub::OnError.ReadReply(FromHex("01")), PackError)
      << "an empty answer is nil and nothing else";
}

}
