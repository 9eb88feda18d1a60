/*
 * Turns the text of a template into numbers, colours, lists and objects, and throws
 * std::invalid_argument where the text doesn't fit. Lists are cut by ReadEntries, and ReadObjects
 * hands the path in each entry to ReadObject. Nothing is kept between calls: what a reader needs
 * beyond the text, such as the theme or the object to search from, comes in with the FieldContext.
 */
#include "engine/Core/FieldText.h"

#include "engine/Core/Object.h"

namespace engine {

float ReadNumber(std::string_view text) {
  // Templates write "+10" for what is added.
  return base::RequireNumber<float>(text.substr(text.starts_with('+')));
}

void ReadNumbers(std::string_view text, std::span<float> numbers) {
  constexpr std::string_view between = " ,";
  std::size_t read = 0;
  while (true) {
    auto start = text.find_first_not_of(between);
    if (start == std::string_view::npos) break;
    text.remove_prefix(start);
    auto part = text.substr(0, text.find_first_of(between));
    // Checked before the write, so a surplus number can't land behind the span.
    if (read == numbers.size()) throw std::invalid_argument("too many numbers");
    numbers[read++] = ReadNumber(part);
    text.remove_prefix(part.size());
  }
  if (read != numbers.size())
    throw std::invalid_argument(std::to_string(numbers.size()) + " numbers expected");
}

// "#RRGGBB", "#RRGGBBAA", or a role of the theme, each with "@0.5" for its alpha.
Colour ReadColour(std::string_view text, const FieldContext& context) {
  auto at = text.find('@');
  if (at != std::string_view::npos) {
    Colour colour = ReadColour(text.substr(0, at), context);
    return colour.WithAlpha(ReadNumber(text.substr(at + 1)));
  }
  if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {
    if (auto value = base::ParseNumber<uint32_t>(text.substr(1), 16)) {
      // Eight digits carry the alpha in the lowest byte: FF000080 gives the colour FF0000 and the
      // alpha 128 / 255, about 0.5.
      return text.size() == 7 ? Colour::FromHex(*value)
                              : Colour::FromHex(*value >> 8, float(*value & 255) / 255);
    }
  }
  const std::string* role = context.theme ? context.theme(text) : nullptr;
  // A role may stand for another role. One that stands for itself would recurse without end, so it
  // falls through to the error.
  if (role && *role != text) return ReadColour(*role, context);
  throw std::invalid_argument("no such colour: " + std::string(text));
}

std::vector<std::string> ReadEntries(std::string_view text) {
  std::vector<std::string> entries;
  // Empty entries count: "a,,b" gives three and "a," gives two, the last one empty. Only an empty
  // text gives none.
  for (std::size_t start = 0; !text.empty() && start <= text.size();) {
    std::size_t end = std::min(text.find(',', start), text.size());
    entries.emplace_back(text.substr(start, end - start));
    start = end + 1;
  }
  return entries;
}

std::vector<Object*> ReadObjects(std::string_view paths, const FieldContext& context) {
  std::vector<Object*> objects;
  for (auto& path : ReadEntries(paths)) {
    if (!path.ends_with("/*")) {
      objects.push_back(ReadObject(path, context));
      continue;
    }
    auto& children = ReadObject(path.substr(0, path.size() - 2), context)->Children();
    objects.insert(objects.end(), children.begin(), children.end());
  }
  return objects;
}

Object* ReadObject(std::string_view path, const FieldContext& context) {
  if (path == ".") return context.object;
  // A name counts from the nearest parent that has it below: parts of a template name their neighbours.
  for (Object* object = context.object; object; object = object->Parent()) {
    if (Object* found = object->Child(path)) return found;
    if (path.find('/') == std::string_view::npos) {
      if (Object* found = object->FindBelow(path)) return found;
    }
  }
  if (context.roots) {
    // The first part of the path must name the root itself; the rest, behind the slash, is looked
    // up below it.
    auto name = path.substr(0, path.find('/'));
    for (Object* root : *context.roots) {
      if (root->Name() != name) continue;
      if (name == path) return root;
      if (Object* found = root->Child(path.substr(name.size() + 1))) return found;
    }
  }
  // Failing that, a path may begin anywhere below.
  for (Object* object = context.object; object; object = object->Parent()) {
    Object* found = nullptr;
    // Walk can't be stopped early, so the first hit is kept and later parts leave it alone.
    object->Walk(true, [&](Object& part) { found = found ? found : part.Child(path); });
    if (found) return found;
  }
  throw std::invalid_argument("no such object: " + std::string(path));
}

}
