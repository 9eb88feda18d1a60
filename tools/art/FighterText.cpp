/*
 * Turns a text into fighters' looks: an unindented line begins a fighter, and indented lines below
 * add to it. ReadFighters walks the pairs of words and hands each to ReadMember, which finds the
 * field by name and lets its type choose the Read overload. A fault ends the whole reading with an
 * exception.
 */
#include "base/ParseNumber.h"
#include "tools/art/Fighter.h"

#include <sstream>
#include <stdexcept>

#include "base/TextLines.h"

namespace art {

namespace {

void Read(std::string_view text, Colour& colour) {
  auto read = Colour::Parse(text);
  if (!read) throw std::invalid_argument(fmt::format("\"{}\" is no colour", text));
  colour = *read;
}

void Read(std::string_view text, std::optional<Colour>& colour) {
  // Takes off gloves that came with a look copied by "like".
  if (text == "none") return colour.reset();
  Read(text, colour.emplace());
}

void Read(std::string_view text, bool& value) {
  if (text != "yes" && text != "no")
    throw std::invalid_argument(fmt::format("\"{}\" is neither yes nor no", text));
  value = text == "yes";
}

void Read(std::string_view text, double& value) { value = base::RequireNumber<double>(text); }

template <base::NamedEnum E> void Read(std::string_view text, E& value) {
  auto read = base::ParseEnum<E>(text);
  if (!read) throw std::invalid_argument(fmt::format("\"{}\" is none of the choices", text));
  value = *read;
}

void ReadMember(std::string_view name, std::string_view text, FighterLook& look) {
  bool isKnown = false;
  base::ForEachMember<FighterLook>([&](auto member) {
    if (member.name != name) return;
    isKnown = true;
    // The overloads take references, so the field's type must match exactly. One for a new type
    // belongs above this function.
    Read(text, member.of(look));
  });
  if (!isKnown) throw std::invalid_argument(fmt::format("a look has no \"{}\"", name));
}

}

base::Dictionary<std::string, FighterLook> ReadFighters(std::string_view text) {
  auto fighters = base::Dictionary<std::string, FighterLook>::Empty();
  std::string name;
  base::ForEachLine(text, "fighters.txt", [&](const base::TextLine& line) {
    std::istringstream words{std::string(line.text)};
    std::string word, value;
    bool isNew = line.indent == 0;
    if (isNew && words >> name && !fighters.Add(name, {}))
      throw std::invalid_argument(fmt::format("{} stands here twice", name));
    // A # ends the line only where a field name is due: in "main #F4F1E8 # cloth" the colour has
    // already been taken as a value.
    while (words >> word && word[0] != '#') {
      if (name.empty() || !(words >> value))
        throw std::invalid_argument(fmt::format("\"{}\" has no value", word));
      if (word != "like") {
        ReadMember(word, value, fighters[name]);
      } else if (const FighterLook* other = fighters.Find(value)) {
        // Replaces the whole look: fields set before "like" are lost, those after it change the
        // copy.
        fighters[name] = FighterLook(*other);
      } else {
        throw std::invalid_argument(fmt::format("nobody above is called {}", value));
      }
    }
  });
  return fighters;
}

}
