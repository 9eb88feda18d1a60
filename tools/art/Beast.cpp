#include "tools/art/Beast.h"

#include <stdexcept>

#include <pugixml.hpp>

namespace art {

Beast ReadBeast(Brush& brush, std::string_view text, const Palette& palette) {
  pugi::xml_document document;
  auto result = document.load_buffer(text.data(), text.size());
  if (!result) throw std::runtime_error(fmt::format("character {}: {}", result.offset, result.description()));
  auto root = document.document_element();
  Expander expander(brush, RootColours(root, palette));

  Beast beast;
  beast.clips = root.attribute("clips").value();
  auto check = [&](const pugi::xml_node& node, const char* bone) {
    std::string name = node.attribute(bone).value();
    if (name != "ground" && !beast.Find(name)) {
      throw std::runtime_error(
          fmt::format("<{}> at character {}: no bone \"{}\"", node.name(), node.offset_debug(), name));
    }
    return name;
  };
  for (auto& node : root.children("bone")) {
    beast.bones.push_back({node.attribute("name").value(),
                           node.attribute("parent") ? check(node, "parent") : "",
                           node.attribute("x").as_double(), node.attribute("y").as_double()});
  }
  std::map<std::string, int> counts; // a bone may carry several parts
  for (auto& node : root.children("part")) {
    std::string bone = check(node, "bone");
    int count = ++counts[bone];
    beast.parts.push_back(
        {count == 1 ? bone : fmt::format("{}{}", bone, count), bone, expander.Children(node)});
  }
  for (auto& node : root.children("mark")) {
    beast.marks.push_back({node.attribute("name").value(), check(node, "bone"),
                           node.attribute("x").as_double(), node.attribute("y").as_double()});
  }
  return beast;
}

Drawing BeastPicture(const Beast& beast) { return Frame(-400, -600, 800, 640, Assemble(beast, {})); }

}
