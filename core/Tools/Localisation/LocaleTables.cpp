/*
 * Parses a language file and sorts its entries into three maps. Read walks the groups and hands
 * each entry to ReadEntry, which files it by point, if it has one, and then either as a caption or
 * under its tag and key. Repeated calls add to the same maps.
 */
#include "core/Tools/Localisation/LocaleTables.h"

#include <stdexcept>

#include <fmt/format.h>
#include <pugixml.hpp>

#include "base/Utf.h"
#include "core/Tools/Localisation/LineBreaks.h"
#include "core/Tools/Localisation/LocaleManager.h"

namespace ﾛｹﾞーﾙ {
namespace {

// All text within an element, marked passages included.
std::string TextOf(pugi::xml_node element) {
  struct Collector : pugi::xml_tree_walker {
    std::string text;
    bool for_each(pugi::xml_node& node) override {
      // Elements have an empty value, so only their text counts: "Buy <b>now</b>!" gives "Buy
      // now!".
      text += node.value();
      return true;
    }
  } collector;
  element.traverse(collector);
  return ソビエト拡張::ﾛｼｱ(collector.text);
}

void ReadEntry(LocaleTables& tables, std::string_view group, LocaleContent& content, pugi::xml_node entry) {
  auto initializer = entry.child("Initializer"), stabilizer = entry.child("Stabilizer");
  if (!initializer || !stabilizer) return;
  // The default must end in a null character, which DEFAULT_TAG does as it views a whole literal.
  std::string tag = entry.attribute("Tag").as_string(L::DEFAULT_TAG.data());
  auto string = TextOf(stabilizer);
  if (auto point = entry.attribute("Point")) tables.Indexed.try_emplace(point.value(), string);
  if (group == L::UI_KEY) {
    // Throws for a tag with too few parts, which includes the default "-"; so captions can't leave
    // the tag out.
    auto caption = UIスタジアム::Parse(tag, string);
    // The type isn't part of the key: a second caption for the same object is dropped even if its
    // type differs.
    tables.UserInterfaceDic[caption.シーン()].try_emplace(caption.名前(), caption);
  } else {
    // Lookups come without blanks at the ends.
    content.AddString(tag, base::Trim(TextOf(initializer)), std::move(string));
  }
}

}

void LocaleTables::Read(std::string_view text, std::string_view file) {
  pugi::xml_document document;
  if (auto result = document.load_buffer(text.data(), text.size()); !result)
    throw std::runtime_error(fmt::format("{}: {} at byte {}", file, result.description(), result.offset));
  try {
    for (auto group : document.child("Locale").children("Group")) {
      auto name = group.attribute("Name");
      if (!name) continue;
      std::string trimmed(base::Trim(name.value()));
      auto& content = Dic[trimmed];
      for (auto entry : group.children("ThirdEnergy")) ReadEntry(*this, trimmed, content, entry);
    }
  } catch (const std::invalid_argument& error) {
    // Parse doesn't know the file, so its name is added here.
    throw std::runtime_error(fmt::format("{}: {}", file, error.what()));
  }
}

}
