/*
 * Checks that a reply which can't be deciphered, unpacked or used becomes a failed result, not an
 * exception or an empty success. Read takes a raw body through DecipherReply and UnpackReply, and
 * Answer first packs and enciphers an object for it, as a server would.
 */
#include "core/Wire/ServiceReply.h"

#include <gtest/gtest.h>

using namespace Vorn;
using namespace VORN;

namespace {

const KeyPair Keys{std::string(32, 'k'), std::string(16, 'v')};

template <class Reply> ServiceResult<Reply> Read(std::string body) {
  return UnpackReply<Reply>(DecipherReply(Keys, {.body = std::move(body)}));
}
template <class T> ServiceResult<Ref<T>> Answer(Ref<T> reply) {
  return Read<Ref<T>>(MessageCipher::Encipher(Keys, Pack(reply)));
}
template <class T> bool HasFailed(const ServiceResult<T>& result) {
  return !result.Status && result.Message == FailedCallMessage && !result.Response;
}

TEST(ServiceReply, WhatCannotBeReadIsNoSuccessThoughTheServerSaysSo) {
  auto body = MessageCipher::Encipher(Keys, Pack(int64_t(7)));
  EXPECT_EQ(Read<int64_t>(body).Response, 7);
  EXPECT_TRUE(HasFailed(Read<int64_t>(body.substr(1)))) << "cut short";
  EXPECT_TRUE(HasFailed(Read<int64_t>(""))) << "no body";
  // The body deciphers well, but the number 7 in it is no bool.
  EXPECT_TRUE(HasFailed(Read<bool>(body))) << "of another type";
}

TEST(ServiceReply, TheLoginGetsNothingHalf) {
  EXPECT_TRUE(HasFailed(Answer<RequirementVersionInfo>(nullptr)));
  EXPECT_TRUE(HasFailed(Answer<SessionData>(nullptr)));
  const SessionData whole{Bytes("t"), Bytes("k"), Bytes("v")};
  EXPECT_TRUE(Answer<SessionData>(whole).IsSuccess());
  // Takes one block at a time from a whole session, once as a default Bytes and once as an empty
  // one, so six halves are tried.
  for (auto block : {&SessionData::Token, &SessionData::Key, &SessionData::IV}) {
    for (auto& lacking : {Bytes(), Bytes("")}) {
      auto half = whole;
      half.*block = lacking;
      EXPECT_TRUE(HasFailed(Answer<SessionData>(half)));
    }
  }
  EXPECT_TRUE(HasFailed(Answer<HeaderInfo>(nullptr)));
  EXPECT_TRUE(HasFailed(Answer<HeaderInfo>(HeaderInfo{.GemInfo = GemInfo{}})));
  // The user alone is enough: the parts missing beside and below it are filled in.
  auto header = Answer<HeaderInfo>(HeaderInfo{.UserInfo = UserInfo{}}).Response;
  EXPECT_TRUE(header->GemInfo && header->UserInfo->UserPropertyInfo);
  EXPECT_TRUE(Answer<UserCircleInfo>(nullptr).IsSuccess()) << "elsewhere nil is an answer";
}

}
