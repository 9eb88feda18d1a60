/*
 * Tests the path of a script from text to effect: the parser turns lines into statements, Argument
 * resolves variables and converts values, and the runner carries out one command at each step
 * against a stage. NotingStage stands at the end of that path and records what arrives. The
 * rehearsal is tested last, as a check that reports failing lines without a stage from the test.
 */
#include <gmock/gmock.h>

#include "core/Script/Parser.h"
#include "core/Script/Rehearsal.h"
#include "core/Script/Runner.h"
#include "core/Script/StoryCommands.h"

#include "base/Utf.h"

namespace Y4 {
namespace {

using testing::ElementsAre;
using Vorn::Adv::Rehearsal;

ObzektCode Parse(std::string_view script) {
  Parser parser;
  parser.Parse(base::Split(script, "\n"));
  return parser.ObzektCode();
}

// "3:Name(first)(name=second)" for each statement.
std::string Describe(const ObzektCode& code) {
  std::string text;
  // A variable line is marked with % before its name, and a null value looks like an empty one.
  for (auto& [line, type, command, arguments] : code.Statements) {
    text += std::to_string(line) + (type == CommandType::Var ? ":%" : ":") + command.Str();
    for (auto& [name, value] : arguments)
      text += "(" + (name.IsNull() ? "" : name.Str() + "=") + value.Str() + ")";
  }
  return text;
}

TEST(LineParser, ReadsEveryKindOfLine) {
  const std::pair<const char*, const char*> cases[] = {
      {"\n// note\n　Wait\t1.5 // note\r", "3:Wait(1.5)"},
      {"Open\thttp://example", "1:Open(http:)"},
      {"Message\tSpeaker\t<<\n first\n// note\n>>", "4:Message(Speaker)(first)"},
      {"A\t<<\none\n\ntwo\n>>three\t4", "5:A(one\n\ntwo\nthree)(4)"},
      {"A\nB\t<<\nnever closed", "1:A"},
      {"A\t\t x\\ny \t: n = v \t:=w\t:plain", "1:A()(x\ny)(n=v)(=w)(:plain)"},
      {"A\t-\n\\set_null\t-\nA\t-\t:n=-\n\\set_null\n\\other\tx\nA\t-\tx", "1:A(-)3:A()()6:A()(x)"},
      {"%hero\tAlice\n%empty", "1:%hero(Alice)2:%empty"},
  };
  for (auto [script, expected] : cases) {
    EXPECT_EQ(Describe(Parse(script)), expected) << script;
    // Serialized and read back, the code must describe itself the same, line numbers and nulls
    // included.
    EXPECT_EQ(Describe(ObzektIO::Deserialize(ObzektIO::Serialize(Parse(script))).value()), expected)
        << script;
  }
}

// The result points at the pool, which must therefore outlive it.
Argument ArgumentsOf(const ValuePool& pool, const std::string& fields) {
  return {&pool, Parse("A\t" + fields).Statements[0].Arguments};
}

TEST(ScriptArgument, ResolvesVariablesAndRefusesWhatIsNoNumber) {
  // The value of `again` looks like a variable itself, but is put in as it is and not resolved a
  // second time.
  ValuePool pool{{{"hero", "Alice"}, {"n", "7"}, {"again", "%{hero}"}}};
  const std::pair<const char*, const char*> texts[] = {
      {"%hero", "Alice"},           {"%unset", "%unset"},   {"I am %{ hero }.", "I am Alice."},
      {"a%{ unset }", "a%{unset}"}, {"a%{hero", "a%{hero"}, {"a%{again}%{n}", "a%{hero}7"}};
  for (auto [text, expected] : texts) EXPECT_EQ(ArgumentsOf(pool, text).AsString(0), expected);

  // The fourth value is beyond the 2,147,483,647 of an int, so AsLong takes it and AsInt throws.
  // Index 5 is one past the end: null as a string, an exception as a number.
  auto args = ArgumentsOf(pool, "%n\t-1.5e1\tTRUE\t+3000000000\tnan");
  EXPECT_EQ(args.AsInt(0), 7);
  EXPECT_EQ(args.AsFloat(1), -15);
  EXPECT_TRUE(args.AsBool(2));
  EXPECT_EQ(args.AsLong(3), 3'000'000'000);
  EXPECT_ANY_THROW(args.AsInt(1));
  EXPECT_ANY_THROW(args.AsInt(3));
  EXPECT_ANY_THROW(args.AsBool(0));
  EXPECT_ANY_THROW(args.AsDouble(4));
  EXPECT_TRUE(args.AsString(5).IsNull());
  EXPECT_THAT([&] { args.AsInt(5); }, testing::ThrowsMessage<std::out_of_range>(
                                          testing::StrEq("引数 5 個しかないのに 5 番目を要求した")));
}

struct Mapped {
  base::Text who;
  char initial = 0;
  float x = 0, kept = 9;
  // Visited out of order, so the values can land in the right fields only by their index.
  void VisitArguments(auto&& visit) {
    visit(ArgumentAttribute{3}, kept), visit(ArgumentAttribute{2}, x);
    visit(ArgumentAttribute{0}, who), visit(ArgumentAttribute{1}, initial);
  }
};

TEST(ScriptArgument, FillsARecordAsFarAsItReaches) {
  ValuePool pool;
  auto args = ArgumentsOf(pool, "ren\tzed\t2.5");
  Mapped record;
  // The function converts for the char field: "zed" gives 'z'. With three arguments, index 3 has
  // none, and `kept` stays 9.
  EXPECT_TRUE(args.MapToObzektByIndex(record, [](auto, auto& text) { return std::any(text[0]); }));
  EXPECT_EQ(std::tuple(record.who.Str(), record.initial, record.x, record.kept),
            std::tuple("ren", 'z', 2.5f, 9.f));
  EXPECT_FALSE(args.MapToObzektByIndex(pool));
}

struct NotingStage : Vorn::Adv::IStage {
  std::vector<std::string> notes;
  void AddCharacter(Id, Id, Id, int32_t) override {}
  void RemoveCharacter(Id) override {}
  void ChangeFace(Id, Id) override {}
  void ChangeBackgroundImage(Id) override {}
  void PlayBGM(Id) override {}
  void PlaySe(Id) override {}
  void AddTextOnlyBox(Id text, int32_t position, int32_t size) override {
    notes.push_back(text + " " + std::to_string(position) + " " + std::to_string(size));
  }
  void ShakeMessage(float, float, bool fades) override { notes.push_back(fades ? "fades" : "steady"); }
};

TEST(ScriptRunner, RunsOneCommandAStepAndNoticesTheEndAfterIt) {
  Runner runner;
  NotingStage stage;
  AddStoryCommands(runner, stage);
  // Adding the same commands to one runner twice is refused.
  EXPECT_ANY_THROW(AddStoryCommands(runner, stage));
  runner.OnComplete.Add([&](auto&) { stage.notes.push_back("complete"); });
  // Variable lines take no step of their own, which leaves five commands. `b` has no value and
  // adds nothing, while varFromScene has one although the script doesn't set it. A size of 24
  // reaches the stage as 35, but 30 stays.
  runner.Load("%a\tx\n%b\nTextOnly\t%{a}%{b}%{varFromScene}\nTextOnly\ty\t0\t24\nTextOnly\tz\t2\t30\n"
              "ShakeMessage\t1\t1\t2\nShakeMessage\t1\t1\t1");
  EXPECT_EQ(runner.Step(), RunnerState::None);
  runner.Start();
  // The state is still Running after the fifth command. The sixth step finds nothing left and
  // calls OnComplete, and the seventh doesn't call it again.
  for (std::size_t done = 1; done <= 5; ++done) {
    EXPECT_EQ(runner.Step(), RunnerState::Running);
    EXPECT_EQ(stage.notes.size(), done);
  }
  EXPECT_EQ(runner.Step(), RunnerState::Complete);
  EXPECT_EQ(runner.Step(), RunnerState::Complete);
  EXPECT_THAT(stage.notes, ElementsAre("xぉ 1 35", "y 0 35", "z 2 30", "steady", "fades", "complete"));

  // An unknown command aborts the run for good, so the line after it doesn't reach the stage and
  // OnComplete isn't called.
  runner.Load("Unknown\nTextOnly\tnever");
  runner.Start();
  EXPECT_EQ(runner.Step(), RunnerState::Aborted);
  EXPECT_EQ(runner.Step(), RunnerState::Aborted);
  EXPECT_EQ(stage.notes.size(), 6u);
}

TEST(StoryRehearsal, TellsTheLinesThatFail) {
  // Unknown commands and wrong counts are gathered over the whole script, but a value that fails
  // ends the rehearsal: of two bad waits, the first is told. A character at 0 may be added again
  // at 5 but not at 1, unless it was removed in between.
  const std::pair<const char*, const char*> cases[] = {
      {"wait\t1\n\nMessage\tx\nStopBgm\t1",
       "1 1行目 不明なコマンド: wait|3 3行目 コマンド: Message の引数が 2～4 個じゃない(1個)|"
       "4 4行目 コマンド: StopBgm の引数が 0 個じゃない(1個)|"},
      {"StopBgm\nWait\tsoon\nWait\tlater", "2 数値として読めない: soon|"},
      {"Message\t:a=1\t:a=2", "1 同じ名前の引数がある: a|"},
      {"AddChara\ta\td\t01\t-1", "1 立ち位置がおかしい: -1|"},
      {"AddChara\ta\td\t01\t0\nAddChara\ta\td\t01\t5\nAddChara\ta\td\t01\t1", "3 すでに別の位置にいる: a|"},
      {"AddChara\ta\td\t01\t0\nRemChara\ta\nAddChara\ta\td\t01\t1", ""},
  };
  for (auto [script, expected] : cases) {
    std::string errors;
    for (auto& [line, message] : Rehearsal::Of(script).errors)
      errors += std::to_string(line) + " " + message + "|";
    EXPECT_EQ(errors, expected);
  }
}

}
}
