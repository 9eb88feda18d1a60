#include "engine/Files/Theme.h"

#include <optional>

#include "base/Log.h"
#include "base/TextLines.h"
#include "base/Utf.h"
#include "engine/Core/FieldText.h"
#include "engine/Files/Assets.h"

namespace engine {

namespace {

std::optional<std::map<std::string, std::string, std::less<>>>& Roles() {
  static std::optional<std::map<std::string, std::string, std::less<>>> roles;
  return roles;
}

}

void Theme::Load(std::string_view text) {
  auto& roles = Roles().emplace();
  base::ForEachLine(text, "theme.txt", [&](const base::TextLine& line) {
    auto sign = line.text.find('=');
    if (sign == std::string_view::npos) throw std::invalid_argument("a role needs a \"=\"");
    roles[std::string(base::Trim(line.text.substr(0, sign)))] = base::Trim(line.text.substr(sign + 1));
  });
}

const std::string* Theme::Find(std::string_view role) {
  if (!Roles()) {
    try {
      Load(Bundle::BuiltIn().ReadFile("theme.txt").value_or(""));
    } catch (const std::exception& error) {
      base::Log::Mistake(error.what());
    }
  }
  auto found = Roles()->find(role);
  return found == Roles()->end() ? nullptr : &found->second;
}

engine::Colour Theme::Colour(std::string_view role) {
  try {
    FieldContext context;
    context.theme = Find;
    return ReadColour(role, context);
  } catch (const std::exception& error) {
    base::Log::Mistake(error.what());
    return {};
  }
}

float Theme::Number(std::string_view role) {
  auto text = Find(role);
  if (!text) {
    base::Log::Mistake("No such measure: " + std::string(role));
    return 0;
  }
  return ReadNumber(*text);
}

}
