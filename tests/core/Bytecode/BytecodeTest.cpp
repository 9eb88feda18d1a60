/*
 * Takes the bytecode language from source text to instructions that run. Compiled parses a text at
 * once, with imports served from a table in memory; Listing turns the resulting image into one
 * line to compare, and Errors does the same for the parser's complaints. Stored and Loaded take an
 * image to bytes and back. On these rest the tests of parsing, scopes, the round trip and forged
 * images, while arithmetic is tried on a bare stack.
 */
#include <map>
#include <sstream>

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "base/Utf.h"
#include "core/Beit/Beit.h"
#include "core/Bytecode/BeitCode.h"
#include "core/Bytecode/Declarations.h"
#include "core/Bytecode/Parser.h"

using namespace Y4::Internal;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace {

// "|" parts the lines.
const std::map<std::string, std::string> Files = {
    {"lib", ".module lib|VAR count :INT|<-- bump(by :INT) :INT|*top|ADD %count, %by|JL top|-->"},
    {"lib2", ".module lib"},
    {"host", ".macro|EXTERN VAR score :INT"},
    {"bad-macro", ".macro|ADD"},
    {"nameless", "NAR"},
    {"ping", ".module ping|.import pong"},
    {"pong", ".module pong|.import ping"}};

// Parsing happens in the constructor, so the hooks are set first: Parse writes to trace and asks
// for imports while it runs. A name missing from Files gives nullopt, which the parser reports as
// an import that can't be opened.
struct Compiled : Parser {
  std::ostringstream trace;

  explicit Compiled(const std::string& text) {
    Trace = &trace;
    OpenImportFileDelegaty = [](const std::string& name) {
      return Files.contains(name) ? std::optional(base::Split(Files.at(name), "|")) : std::nullopt;
    };
    Parse("main", base::Split(text, "|"));
  }
  std::string Errors() {
    std::string all;
    for (auto& [place, message] : ErrorMessages())
      all += fmt::format("{}{}:{} {}", all.empty() ? "" : "|", place.File, place.Line, message);
    return all;
  }
};

// Addresses are indexes into the image's code. A call shows module and address: -1 is the image
// itself and 0 its first import, so CALL>0.1 enters the second instruction of that import. An
// unresolved call has no Reference and shows neither.
std::string Listing(const VirtualObzekt& image) {
  std::string all;
  for (int32_t address = 0; address < image.CodeSize(); ++address) {
    auto& code = image.GetCode(address);
    all += (address ? " " : "") + base::EnumText(code.Cummand);
    if (auto* jump = dynamic_cast<JmpBefehl*>(&code)) all += fmt::format(">{}", jump->LabelAddr);
    if (auto* label = dynamic_cast<LabelBefehl*>(&code)) all += ":" + label->Name;
    if (auto* call = dynamic_cast<CallBefehl*>(&code); call && call->Reference)
      all += fmt::format(">{}.{}", call->Reference->Module, call->Reference->Adresse);
    if (auto* choice = dynamic_cast<SelBefehl*>(&code)) {
      for (auto& action : choice->Actions) all += fmt::format(">{}", action.LabelAddr);
    }
  }
  return all;
}

base::List<uint8_t> Stored(const VirtualObzekt& image) {
  base::MemoryStream file;
  BeitCodeWriter::Write(file, image);
  return file.Take();
}

std::shared_ptr<VirtualObzekt> Loaded(base::List<uint8_t> bytes) {
  base::MemoryStream file(std::move(bytes));
  return BeitCodeReader::Read(file);
}

TEST(Parser, StatementsBecomeInstructions) {
  // One statement may give several instructions: ADD %a, 1 loads both operands, adds and stores. A
  // procedure's body stands where it was written, so a JMP leads round it: in the case with f, the
  // JMP at 4 goes to the label at 11, and the call enters at PROC, 5.
  std::pair<const char*, const char*> cases[] = {
      {"# nothing||", ""},
      {"VAR A :int|ADD %a, 1|MOD", "LOAD_V LOAD_I ADD STORE MOD END"},
      {"VAR x :STRING|load.v 5|LOAD.I %X|STORE %x|CMP|CMP 1, 'a'",
       "LOAD_I LOAD_V STORE CMP LOAD_I LOAD_I CMP END"},
      {"*a|JMP b|JGE a|*b extra|END", "LABEL:a JMP>3 JGE>0 LABEL:b END END"},
      {"@f(1, \"x\")|<-- f(a :INT, b :STRING):INT|*in|LOAD %B|JMP in|RET|-->",
       "NAR LOAD_I LOAD_I CALL>-1.5 JMP>11 PROC LABEL:f@in LOAD_V JMP>6 RET RET LABEL:END-PROC-f END"},
      {"EXTERN PROC show(a :INT )|CALL show", "CALL>-1.0 END"},
      {"/head|one|.|/second|/last|text", "MESSAGE MESSAGE MESSAGE END"},
      {"*a|SEL|Which?|ACTION|left, a|right , b||*b", "LABEL:a SEL>0>2 LABEL:b END"},
      {".import lib|.import host|.import host2|MOV %score, %lib.count|@lib.bump(2)",
       "LOAD_V LOAD_V MOV STORE NAR LOAD_I CALL>0.1 END"}};
  for (auto [text, listing] : cases) {
    Compiled compiled(text);
    EXPECT_EQ(Listing(*compiled.Obzekt), listing) << text;
    // A failed import is an error on its own line and doesn't stop the rest. The import case names
    // host2, which Files lacks; the other texts must give no errors.
    EXPECT_EQ(compiled.Errors(),
              std::string(text).starts_with(".import") ? "main:3 import host2 が開けなかったっぽい" : "")
        << text;
  }
  // Labels in a module carry its name. The JMP at 0 passes over bump to 9, and JL goes back to the
  // label at 2.
  EXPECT_EQ(Listing(*Compiled(".import lib|NAR").Obzekt->FindModule("lib")),
            "JMP>9 PROC LABEL:lib.bump@top LOAD_V LOAD_V ADD STORE JL>2 RET LABEL:lib.END-PROC-bump END");
  EXPECT_EQ(Compiled("/hi|there||<-- f(a :INT) :NONE|JE x|*x|-->").trace.str(),
            "BEGIN TEXT:/hi\nTEXT:there\nEND TEXT\nPROC:f\n-> f(0): a(INT)\nJE:f@x\nLABEL:f@x\n");
}

TEST(Parser, ErrorsNameTheirLineAndTheNextLineIsRead) {
  std::pair<const char*, const char*> cases[] = {
      {"|what now|*", "main:2 なにそれこわい: what now|main:3 ラベル名短い杉"},
      {"JMP|JE nowhere|CALL nobody",
       "main:1 飛び先指定が無い|main:2 未解決参照 `nowhere'|main:3 未解決参照 `nobody'"},
      {"ADD 1|LOAD|STORE|CALL", "main:1 オペランドが足りない|main:2 pushする物が無い|main:3 "
                                "Storeする物が無い|main:4 呼び出し先指定が無い"},
      {"LOAD x|LOAD %x|LOAD %m.x",
       "main:1 なにそれこわい; x|main:2 未定義の変数 x|main:3 未定義のモジウル m"},
      {"LOAD 1.5|LOAD 2147483648",
       "main:1 32ビットの整数じゃない 1.5|main:2 32ビットの整数じゃない 2147483648"},
      {"VAR|VAR a|VAR a INT|VAR a :REAL", "main:1 書式がおかしい|main:2 定義がおかしくね？|main:3 "
                                          "型指定がおかしい INT|main:4 型がおかしい :REAL"},
      {"VAR X :INT|VAR x :STRING|EXTERN VAR g :INT|EXTERN VAR G :INT",
       "main:2 変数の重複定義 x|main:4 ｸﾞﾛーﾊﾞﾙ変数の重複定義 G"},
      {"RET|-->|END NOW", "main:1 PROC外でRET書くんじゃねえ|main:2 END PROCをPROC外で書くんじゃねえ|main:3 "
                          "ENDのオペラントがおかしい<NOW>"},
      {"<--|<-- f(a :INT|<-- f(a :INT)",
       "main:1 名前がないよう|main:2 引数の閉じ括弧が無いよう|main:3 戻り値の型がおかしい `INT)'"},
      {"PROC f|PROC g|END PROC|EXTERN PROC f|*a|*a",
       "main:2 PROCの中にPROC書こうとするんじゃねえ|main:4 PROCの重複定義 f|main:6 ラベルの重複定義 a"},
      {"@f|@f(|CALL.E f|ACTION", "main:1 <(> が無い|main:2 <)> が無い|main:3 <CALL_E> 未対応の命令くさい: "
                                 "CALL.E f|main:4 <ACTION> 未対応の命令くさい: ACTION"},
      {"SEL|Which?||SEL|ACTION|alone|on, gone",
       "main:3 ACTIONがないSEL|main:6 アクションにオークションが無い|main:7 未解決参照 `gone'"},
      {".what|.import bad-macro|.import nameless",
       "main:1 知らないプリプロセッサー .what|bad-macro:2 <ADD> マクロには書けない: ADD|main:3 import "
       "nameless に .module が無い"},
      {".import ping", "pong:2 import ping が循環している"}};
  for (auto [text, errors] : cases) EXPECT_EQ(Compiled(text).Errors(), errors);
  // The ring is cut where it closes: pong's import of ping is reported, and both modules stay in
  // the image.
  EXPECT_EQ(Compiled(".import ping").Obzekt->Modules.size(), 2u);
  // A module name used twice ends parsing with an exception, not with an entry in the error list.
  EXPECT_THAT([] { Compiled(".import lib|.import lib2"); },
              ThrowsMessage<std::runtime_error>("モジウル名が重複 lib"));

  Parser parser;
  VarParser variable;
  variable.ParseOptions(parser, VarOption::SCOPE, "global");
  EXPECT_EQ(variable.Var.Scope, VarScope::GLOBAL);
  EXPECT_THAT([&] { variable.ParseOptions(parser, VarOption::SCOPE, "far"); },
              ThrowsMessage<SyntaxFehlerException>("そんなスコープ知らん `far'"));
}

TEST(Befehl, ArithmeticWrapsAndNeverTraps) {
  using enum Schlusselworter;
  // Cases that C++ leaves undefined have a fixed result here: ADD wraps, dividing by 0 gives 0 and
  // its remainder the left operand, and INT32_MIN / -1 stays INT32_MIN. Otherwise quotients are
  // cut towards zero: 7 / -2 is -3 and leaves 1.
  struct {
    Schlusselworter code;
    int32_t left, right, result;
  } cases[] = {{MOV, 1, 2, 2},
               {SUB, 1, 2, -1},
               {ADD, INT32_MAX, 1, INT32_MIN},
               {MUL, 65536, 65536, 0},
               {DIV, 7, -2, -3},
               {MOD, 7, -2, 1},
               {MOD, -7, 2, -1},
               {DIV, 5, 0, 0},
               {MOD, 5, 0, 5},
               {DIV, INT32_MIN, -1, INT32_MIN},
               {MOD, INT32_MIN, -1, 0}};
  VirtualObzekt image;
  Stacky stack;
  auto push = [&](int32_t left, int32_t right) {
    stack.Push(VarReference(Var(left))), stack.Push(VarReference(Var(right)));
  };
  for (auto [code, left, right, result] : cases) {
    push(left, right);
    ArithmetikBefehl(code).Execute(image, stack);
    EXPECT_EQ(stack.Pop().GetValue(image), result) << base::EnumName(code) << " " << left << " " << right;
  }
  push(3, 5);
  EXPECT_EQ(CmpBefehl().Execute(image, stack), CompareResult::LT);
  EXPECT_THAT([&] { stack.Pop(); }, ThrowsMessage<std::runtime_error>("スタックが空だ"));
  // With room for one value the second push fails, and the first value stays.
  stack.SetSize(1);
  EXPECT_THROW(push(1, 2), std::runtime_error);
  EXPECT_EQ(stack.Pop().GetValue(image), 1);
}

TEST(VirtualObzekt, ReferencesReachEachScope) {
  Compiled compiled(".import lib|.import host|VAR own :INT|VAR odd :NONE");
  auto& image = *compiled.Obzekt;
  auto own = image.GetVarIndex("%own"), count = image.GetVarIndex("%lib.count"),
       score = image.GetVarIndex("%SCORE");
  own.SetValue(image, -12), count.SetValue(image, 2), score.SetValue(image, 3);
  EXPECT_EQ(image.GetVar(own)->Format(), "-12");
  EXPECT_EQ(image.Vars()[1]->Format(), "<<TypeErr None>>");

  Stacky stack;
  // The argument is a reference to lib.count, not its number. It becomes local 0 of the new frame,
  // so storing 7 there changes count itself; with one argument, local 1 is out of range.
  stack.Push(count);
  auto proc = std::make_shared<ProcBefehl>();
  proc->Args.resize(1);
  image.FunctionContext.emplace_back(stack).Initialize(image, proc);
  VarReference(VarScope::LOCAL, -1, 0).SetValue(image, 7);
  EXPECT_THROW(VarReference(VarScope::LOCAL, -1, 1).GetValue(image), std::out_of_range);

  // Without the flag the image's own variables are cleared and those of its modules kept: own is
  // 0, count 7. With it count is cleared too, while the global score keeps its 3 through both.
  image.ResetVars(false);
  EXPECT_EQ(std::tuple(own.GetValue(image), count.GetValue(image), stack.Count()), std::tuple(0, 7, 0));
  image.ResetVars(true);
  EXPECT_EQ(std::tuple(count.GetValue(image), image.GetGlobalVar("Score")->ValueInt), std::tuple(0, 3));
  EXPECT_THROW(image.GetCode(-1), std::out_of_range);
}

TEST(BeitCode, AnImageComesBackAsItWasWritten) {
  Compiled compiled(".import lib|.import host|*a|/hi|there||SEL|Which?|ACTION|go, a||MOV %score, "
                    "'x'|@lib.bump(2)|CALL nobody");
  auto bytes = Stored(*compiled.Obzekt);
  EXPECT_EQ(std::string(bytes.begin(), bytes.begin() + 7), std::string("B\0-lh0-", 7));
  EXPECT_EQ(std::string(bytes.begin() + 66, bytes.begin() + 70), std::string("99\0\0", 4));
  auto image = Loaded(bytes);
  EXPECT_EQ(Stored(*image), bytes);
  EXPECT_TRUE(image->ModuleName.IsNull());
  EXPECT_EQ(Listing(*image), Listing(*compiled.Obzekt));
  EXPECT_EQ(image->GetCode(1).ParserInfo->Line, 4);
  // lib has no texts of its own. The main program's appear here, so after loading the modules
  // share one table of strings.
  EXPECT_THAT(image->FindModule("lib")->StringTable(),
              testing::ElementsAre("hi", "there", "Which?", "go", "x"));
  EXPECT_EQ(image->GetProcAdress("lib.bump")->Adresse, 1);

  // The length must fit exactly: one byte too many is refused just like a cut.
  for (std::size_t size : {std::size_t(0), std::size_t(66), bytes.size() - 1, bytes.size() + 1}) {
    auto other = bytes;
    other.resize(size);
    EXPECT_THAT([&] { Loaded(other); }, ThrowsMessage<BeitLeader::BeitError>("コードサイズがおかしい"))
        << size;
  }
}

TEST(BeitCode, ForgedImagesAreRefused) {
  // The image is stored while the function is built, outside its body, so an exception counts if
  // loading throws it and not if writing does.
  auto loading = [](std::shared_ptr<Befehl> instruction, Schlusselworter code) {
    VirtualObzekt image;
    instruction->Cummand = code;
    image.Add(instruction);
    return [bytes = Stored(image)] { Loaded(bytes); };
  };
  using BeitLeader::BeitError;
  EXPECT_THAT(loading(std::make_shared<Befehl>(), Schlusselworter::VAR),
              ThrowsMessage<BeitError>("VAR:なにそれこわい"));
  EXPECT_THAT(loading(std::make_shared<Befehl>(), Schlusselworter(99)),
              ThrowsMessage<BeitError>("99:なにそれこわい"));
  // A jump's instruction is written under the code of RET, so the reader finds more in the record
  // than it expects and misses the END.
  EXPECT_THAT(loading(std::make_shared<JmpBefehl>(), Schlusselworter::RET),
              ThrowsMessage<BeitError>(HasSubstr("ENDが来なかった(")));

  // Each module inside the last one. The writer refuses that depth too, so the levels are wrapped by hand.
  struct Nested : BeitLeader::IBeitable {
    std::vector<BeitLeader::BeitWriter> modules;
    void BeitToLeader(BeitLeader::BeitReader&) override {}
    // Must keep to the order in which BeitToLeader reads a module, with the inner modules last.
    void LeaderToBeit(BeitLeader::BeitWriter& writer) const override {
      std::vector<Var> none;
      auto table = VirtualObzekt::Table::Empty();
      writer.Write("m"), writer.Write(0), writer.Write(none), writer.Write(table), writer.Write(none),
          writer.Write(table);
      writer.Write(none), writer.Write(table), writer.Write(std::vector<std::string>()),
          writer.Write(modules);
    }
  } nested;
  // Builds from the inside out: the first turn writes a module without children, and each further
  // turn wraps a copy of the one before, which is why Clear doesn't lose it. levels must be at
  // least 1, or nothing is written.
  auto readAt = [&](int levels) {
    BeitLeader::BeitWriter level;
    for (nested.modules.clear(); levels > 0; --levels) {
      level.Clear();
      nested.LeaderToBeit(level);
      level.Flush();
      nested.modules = {level};
    }
    BeitLeader::BeitReader reader(level.Content());
    VirtualObzekt().BeitToLeader(reader);
  };
  // Five levels show that the handmade layout can be read, so the error at 500 comes from the
  // depth.
  EXPECT_NO_THROW(readAt(5));
  EXPECT_THROW(readAt(500), BeitError);
}

}
