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
  double size = beast.size = root.attribute("size").as_double(1);
  auto at = [&](const pugi::xml_node& node, const char* axis) {
    return node.attribute(axis).as_double() * size;
  };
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
                           node.attribute("parent") ? check(node, "parent") : "", at(node, "x"),
                           at(node, "y")});
  }
  std::map<std::string, int> counts; // a bone may carry several parts
  for (auto& node : root.children("part")) {
    std::string bone = check(node, "bone");
    int count = ++counts[bone];
    beast.parts.push_back({count == 1 ? bone : fmt::format("{}{}", bone, count), bone,
                           Scale(expander.Children(node), size, size)});
  }
  for (auto& node : root.children("mark")) {
    beast.marks.push_back(
        {node.attribute("name").value(), check(node, "bone"), at(node, "x"), at(node, "y")});
  }
  return beast;
}

Drawing BeastPicture(std::string_view text, const Palette& palette) {
  Brush brush;
  return Frame(-800, -1100, 1600, 1200, Assemble(ReadBeast(brush, text, palette), {}));
}

}
