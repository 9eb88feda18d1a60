#include "core/Tools/InchikiDispatcher.h"

#include <stdexcept>
#include <string>

#include <gmock/gmock.h>

using namespace ツール;

namespace {

struct Dispatcher : testing::Test {
  Dispatcher() { InchikiDispatcher::CreateInstance(); }
  ~Dispatcher() override {
    InchikiDispatcher::StopDispatch(false);
    InchikiDispatcher::Destroy();
  }
  auto Say(std::string text) {
    return [this, text] { said += text; };
  }
  std::string Frame() {
    said.clear();
    InchikiDispatcher::Instance()->Update();
    return said;
  }
  static std::string MessageOf(auto&& work) {
    try {
      work();
    } catch (std::logic_error& error) {
      return error.what();
    }
    return "";
  }

  std::string said;
};

TEST_F(Dispatcher, RunsAFrameInOrder) {
  InchikiDispatcher::Invoke(Say("a"));
  InchikiDispatcher::Invoke([this](const base::Any& state) { said += *state.As<std::string>(); },
                            std::string("b"));
  InchikiDispatcher::ﾃﾞｽﾊﾟｯﾁ([this] { InchikiDispatcher::Invoke(Say("next")); });
  InchikiDispatcher::Invoke([] { throw std::runtime_error("only this job"); });
  InchikiDispatcher::Invoke(nullptr);
  InchikiDispatcher::Invoke(Say("c"));
  EXPECT_EQ(Frame(), "abc");
  EXPECT_EQ(Frame(), "next");
  EXPECT_EQ(Frame(), "");
}

TEST_F(Dispatcher, OneJobAnIdentifierWaits) {
  auto one = std::make_shared<int>(1), same = std::make_shared<int>(1);
  InchikiDispatcher::Invoke(Say("1"), {}, one);
  InchikiDispatcher::Invoke(Say("2"), {}, one);
  InchikiDispatcher::Invoke(Say("3"), {}, same);
  EXPECT_EQ(Frame(), "13");
  InchikiDispatcher::Invoke(Say("4"), {}, one);
  EXPECT_EQ(Frame(), "4");
  EXPECT_EQ(MessageOf([&] { InchikiDispatcher::Invoke(Say(""), {}, nullptr); }), "identifier はnull禁止");
}

TEST_F(Dispatcher, AWaitingJobKeepsWhatItNeeds) {
  auto identifier = std::make_shared<int>();
  std::weak_ptr<int> watched = identifier;
  InchikiDispatcher::Invoke(Say("1"), {}, std::move(identifier));
  EXPECT_FALSE(watched.expired()) << "or another one could come to lie at its address";
  Frame();
  EXPECT_TRUE(watched.expired());

  std::shared_ptr<void> farewell(
      nullptr, [this](void*) { said = MessageOf([] { InchikiDispatcher::Invoke(nullptr); }); });
  InchikiDispatcher::Invoke([farewell = std::move(farewell)] {});
  InchikiDispatcher::Destroy();
  EXPECT_THAT(said, testing::HasSubstr("呼ばれてない"))
      << "what dies with the queue may ask for a dispatcher";
}

TEST_F(Dispatcher, StoppingDropsWhatWaits) {
  InchikiDispatcher::Invoke([] { InchikiDispatcher::StopDispatch(true); });
  InchikiDispatcher::Invoke(Say("a"));
  EXPECT_EQ(Frame(), "");
  InchikiDispatcher::Invoke(Say("b"));
  InchikiDispatcher::CreateInstance();
  EXPECT_EQ(Frame(), "");
  InchikiDispatcher::StopDispatch(false);
  EXPECT_EQ(Frame(), "");
}

TEST_F(Dispatcher, TheEndRunsAllThatIsLeft) {
  InchikiDispatcher::Invoke(Say("a"));
  InchikiDispatcher::Invoke([this] { said += "b", InchikiDispatcher::Invoke(Say("dropped")); });
  InchikiDispatcher::終了();
  EXPECT_EQ(said, "ab");
  EXPECT_EQ(InchikiDispatcher::Instance(), nullptr);
  EXPECT_EQ(MessageOf([&] { InchikiDispatcher::Invoke(Say("")); }),
            "InchikiDispatcher.CreateInstance()が呼ばれてない!!!");
  InchikiDispatcher::StopDispatch(true);
  InchikiDispatcher::Invoke(Say(""));

  InchikiDispatcher::CreateInstance();
  InchikiDispatcher::Invoke([] { throw std::runtime_error("stop"); });
  EXPECT_THROW(InchikiDispatcher::終了(), std::runtime_error);
  EXPECT_NE(InchikiDispatcher::Instance(), nullptr);
}

}
