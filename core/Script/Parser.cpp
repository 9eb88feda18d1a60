#include "core/Script/Parser.h"

#include "base/Home.h"
#include "base/Utf.h"

namespace Y4 {

void Parser::Parse(const std::filesystem::path& path) {
  constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
  auto text = base::ReadFile(path);
  if (text.starts_with(ByteOrderMark)) text.erase(0, ByteOrderMark.size());
  Parse(base::Split(text, "\n"));
}

void Parser::Parse(std::span<const std::string> buffer) {
  state_.push(ParserState::None);
  std::string block;
  int32_t lineNo = 0;
  for (auto& physical : buffer) {
    ++lineNo;
    auto line = base::Trim(physical);
    if (state_.top() == ParserState::MultiLine) {
      if (!line.starts_with(END_MULTI_LINE)) {
        block.append(line) += '\n';
        continue;
      }
      line = block.append(line.substr(END_MULTI_LINE.size()));
      state_.pop();
    }
    if (auto comment = line.find(COMMENT); comment != line.npos) line = base::Trim(line.substr(0, comment));
    if (line.empty()) continue;
    if (line.ends_with(BEGIN_MULTI_LINE)) {
      block = std::string(line.substr(0, line.size() - BEGIN_MULTI_LINE.size()));
      state_.push(ParserState::MultiLine);
    } else {
      AddStatement(line, lineNo);
    }
  }
}

void Parser::AddStatement(std::string_view line, int32_t lineNo) {
  auto fields = base::Split(line, "\t");
  auto name = base::Trim(fields[0]);
  if (name.starts_with('\\')) return ProcessParserCommand(fields);
  bool isVariable = name.starts_with('%');
  result_.Add({lineNo, isVariable ? CommandType::Var : CommandType::Command,
               std::string(name.substr(isVariable ? 1 : 0)), ProcessArguments(std::span(fields).subspan(1))});
}

base::List<ArgumentDefinition> Parser::ProcessArguments(std::span<const std::string> args) const {
  base::List<ArgumentDefinition> arguments;
  for (std::string_view value : args) {
    base::Text name;
    if (auto equals = value.find('='); value.starts_with(':') && equals != value.npos) {
      name = std::string(base::Trim(value.substr(1, equals - 1)));
      value = base::Trim(value.substr(equals + 1));
    }
    if (value.empty() || value == NullChar) {
      arguments.push_back({{}, ""});
    } else {
      arguments.push_back({std::move(name), ProcessText(base::Trim(value))});
    }
  }
  return arguments;
}

std::string Parser::ProcessText(std::string_view txt) {
  std::string text;
  for (std::size_t at; (at = txt.find("\\n")) != txt.npos; txt.remove_prefix(at + 2))
    text.append(txt.substr(0, at)) += '\n';
  return text.append(txt);
}

void Parser::ProcessParserCommand(std::span<const std::string> token) {
  if (token.size() >= 2 && token[0] == "\\set_null") NullChar = token[1];
}

}
