/*
 * Expands picture text with its extra elements into plain SVG. ReadDrawing parses the text,
 * gathers the root's colours and lets an Expander walk the tree: Children goes through the nodes,
 * Element picks a brush stroke or Plain for each, and several of these call Children again for
 * what stands inside. The palette is shared by the whole walk, and Put changes it while a shape is
 * drawn, so one shape can come out in different colours. An error gets the name and position of
 * its element on the way out.
 */
#include "tools/art/Markup.h"

#include <algorithm>
#include <array>
#include <sstream>
#include <stdexcept>

#include <pugixml.hpp>

#include "base/ParseNumber.h"

namespace art {

namespace {

using fmt::format;

// What may pass through as it stands. A name that is neither here nor handled by Element is an
// error, so a misspelt element doesn't silently vanish from the picture.
constexpr auto PlainElements =
    std::to_array<std::string_view>({"g", "path", "circle", "ellipse", "rect", "polygon", "clipPath", "defs",
                                     "linearGradient", "radialGradient", "stop", "use", "text", "tspan"});

// Element recognises an error that already has its place by the leading "<", so the text must go
// on starting with it.
std::runtime_error Fault(const pugi::xml_node& node, std::string_view what) {
  return std::runtime_error(format("<{}> at character {}: {}", node.name(), node.offset_debug(), what));
}

// "a b c" as numbers.
std::vector<double> Numbers(const pugi::xml_attribute& attribute) {
  std::istringstream text(attribute.value());
  std::vector<double> numbers;
  // Reading stops at the first thing that is no number: "0 900" gives two numbers, "0,900" only
  // one. A missing attribute gives none.
  for (double number; text >> number;) numbers.push_back(number);
  return numbers;
}

// The parser has already resolved the entities, so text and attribute values must be escaped again
// before they are written.
std::string Escape(std::string_view text) {
  std::string safe;
  for (char c : text)
    safe += c == '&' ? "&amp;" : c == '<' ? "&lt;" : c == '"' ? "&quot;" : std::string(1, c);
  return safe;
}

}

Colour Expander::ReadColour(std::string_view text) const {
  if (!text.starts_with('$')) {
    if (auto colour = Colour::Parse(text)) return *colour;
    throw std::runtime_error(format("\"{}\" is no colour", text));
  }
  // The name ends at the first sign, so a colour with one of these signs in its name can't be
  // reached. In "$main*.5" end is 5 and the name is the four letters between.
  size_t end = std::min(text.find_first_of("*+-"), text.size());
  auto entry = palette_.find(text.substr(1, end - 1));
  if (entry == palette_.end()) throw std::runtime_error(format("the picture names no colour \"{}\"", text));
  Colour colour = entry->second;
  // Steps work from left to right, each on the result of the one before: "$main*.5+.2" shades by
  // .5 and then mixes that with white by .2. A sign always starts a new step, so an amount can't
  // carry a sign of its own.
  while (end < text.size()) {
    char change = text[end];
    size_t next = std::min(text.find_first_of("*+-", end + 1), text.size());
    auto part = base::ParseNumber<double>(text.substr(end + 1, next - end - 1));
    if (!part) throw std::runtime_error(format("\"{}\" is no colour", text));
    colour = change == '*' ? Shade(colour, *part) : Mix(colour, change == '+' ? White : Ink, *part);
    end = next;
  }
  return colour;
}

std::string Expander::Children(const pugi::xml_node& parent) {
  std::string svg;
  for (auto& child : parent) {
    if (child.type() == pugi::node_element) {
      svg += Element(child);
    } else if (child.type() == pugi::node_pcdata) {
      svg += Escape(child.value());
    }
  }
  return svg;
}

std::string Expander::Element(const pugi::xml_node& node) {
  std::string_view name = node.name();
  auto number = [&](const char* key, double otherwise = 0) {
    return node.attribute(key).as_double(otherwise);
  };
  auto colour = [&](const char* key, const char* otherwise) {
    return ReadColour(node.attribute(key).as_string(otherwise));
  };
  try {
    if (name == "cel") return Cel(node);
    if (name == "put") return Put(node);
    if (name == "who") return Who(node);
    // A shape leaves nothing where it stands; Put finds it and expands its children.
    if (name == "shape") return "";
    // Words from the caller are raw text and need escaping, while the element's own children come
    // back from Children already escaped.
    if (name == "words") return words_.empty() ? Children(node) : Escape(words_);
    if (name == "ink") return Silhouette(brush_, node.attribute("d").value(), number("line", 4.5));
    // The fallback is itself a palette name, so a neon without a fill throws unless the root or
    // the caller names "glow".
    if (name == "neon") return Neon(node.attribute("d").value(), colour("fill", "$glow"), number("width", 7));
    if (name == "glow") {
      return brush_.Glow(number("x"), number("y"), number("r"), format("{}", colour("fill", "#FFF")),
                         number("opacity", 1));
    }
    if (name == "fade") {
      std::vector<std::string> colours;
      std::istringstream list(node.attribute("colours").value());
      for (std::string one; list >> one;) {
        // Only what stands before the slash is a colour: "$main/.5" becomes the colour of main
        // with "/.5" put back behind it. Without a slash the rest is empty.
        size_t slash = std::min(one.find('/'), one.size());
        colours.push_back(format("{}", ReadColour(one.substr(0, slash))) + one.substr(slash));
      }
      // The mere presence of x decides the direction, so y is ignored when both are given.
      bool isSideways = node.attribute("x");
      auto ends = Numbers(node.attribute(isSideways ? "x" : "y"));
      if (colours.empty() || ends.size() != 2) throw std::runtime_error("a blend needs colours and two ends");
      std::string more;
      for (auto& key : {"opacity", "stroke", "stroke-width", "stroke-linejoin"}) {
        if (auto attribute = node.attribute(key)) more += format(R"({}="{}" )", key, attribute.value());
      }
      return isSideways ? brush_.Fade(node.attribute("d").value(), colours, {ends[0], 0}, {ends[1], 0}, more)
                        : brush_.Fade(node.attribute("d").value(), colours, {0, ends[0]}, {0, ends[1]}, more);
    }
    if (name == "plate") {
      return brush_.Plate(node.attribute("d").value(), colour("top", "#FFF"), colour("low", "#FFF"),
                          number("line", 5), colour("edge", "#FFF"), number("drop", 8));
    }
    if (name == "tape") {
      return brush_.Tape(number("x"), number("y"), number("width"), number("height"),
                         colour("fill", "#FFD23A"));
    }
    if (name == "dots") {
      return Dots(number("width"), number("height"), number("step", 16), number("r", 6.5),
                  colour("fill", "#FFF"), node.attribute("up").as_bool());
    }
    if (name == "say") {
      std::string more;
      for (auto& key : {"opacity", "style"}) {
        if (auto attribute = node.attribute(key))
          more += format(R"({}="{}" )", key, Escape(attribute.value()));
      }
      return Say(number("x"), number("y"), Children(node),
                 {.size = number("size", 32),
                  .fill = colour("fill", "#FFF"),
                  .weight = node.attribute("weight").as_int(700),
                  .anchor = node.attribute("anchor").as_string("start"),
                  .line = number("line"),
                  .skew = number("skew"),
                  .space = number("space"),
                  .more = more});
    }
    return Plain(node);
  } catch (const std::runtime_error& error) {
    // The innermost element tells the place.
    if (std::string_view(error.what()).starts_with('<')) throw;
    throw Fault(node, error.what());
  }
}

std::string Expander::Cel(const pugi::xml_node& node) {
  Light light;
  // Without a rim, line or depth the defaults of Light stay in force.
  if (auto rim = node.attribute("rim")) light.rim = ReadColour(rim.value());
  light.line = node.attribute("line").as_double(light.line);
  light.depth = node.attribute("depth").as_double(light.depth);
  light.turn = node.attribute("turn").as_double();
  light.ink = node.attribute("ink").value();
  light.lit = node.attribute("lit").value();
  light.extra = Children(node);
  return brush_.Cel(node.attribute("d").value(), ReadColour(node.attribute("fill").value()), light);
}

std::string Expander::Put(const pugi::xml_node& node) {
  // Only direct children of the document's first node are searched, so a shape must stand right
  // under the root.
  auto shape =
      node.root().first_child().find_child_by_attribute("shape", "name", node.attribute("shape").value());
  if (!shape) throw std::runtime_error("no such shape");
  // A shape that puts itself would never end. Eight levels are allowed, and the ninth throws.
  if (++depth_ > 8) throw std::runtime_error("shapes stand within each other");
  Palette before = palette_;
  // The tint is read before it is stored, so "$tint*.5" inside a shape darkens the tint that the
  // shape itself was given. Without the attribute the outer tint stays valid.
  if (auto tint = node.attribute("tint")) palette_["tint"] = ReadColour(tint.value());
  std::string svg = Children(shape);
  // Must come after the children are expanded, as they look up their colours in the changed
  // palette.
  palette_ = std::move(before);
  --depth_;
  double scale = node.attribute("scale").as_double(1);
  // Only the width changes sign, which mirrors the shape: scale 2 with flip gives -2 and 2.
  // Scaling comes before the move, so x and y count in the units of the surrounding picture.
  svg = Scale(svg, node.attribute("flip").as_bool() ? -scale : scale, scale);
  double x = node.attribute("x").as_double(), y = node.attribute("y").as_double(),
         turn = node.attribute("turn").as_double();
  return x != 0 || y != 0 || turn != 0 ? Move(svg, x, y, 1, turn) : svg;
}

std::string Expander::Who(const pugi::xml_node& node) {
  // An empty casting is allowed for pictures without people, and calling it would throw an error
  // that says less.
  if (!casting_) throw std::runtime_error("nobody can stand in this picture");
  std::string svg = casting_(brush_, node.attribute("name").value(), node.attribute("stance").value(),
                             node.attribute("mood").value());
  double scale = node.attribute("scale").as_double(1);
  return Move(Scale(svg, node.attribute("flip").as_bool() ? -scale : scale, scale),
              node.attribute("x").as_double(), node.attribute("y").as_double(), 1,
              node.attribute("turn").as_double());
}

std::string Expander::Plain(const pugi::xml_node& node) {
  std::string_view name = node.name();
  if (std::find(PlainElements.begin(), PlainElements.end(), name) == PlainElements.end()) {
    throw std::runtime_error("no such element");
  }
  std::string svg = format("<{}", name);
  for (auto& attribute : node.attributes()) {
    std::string_view value = attribute.value();
    // A value that starts with "$" is taken as a colour whatever the attribute is called, so no
    // other value may start that way.
    svg += format(R"( {}="{}")", attribute.name(),
                  value.starts_with('$') ? format("{}", ReadColour(value)) : Escape(value));
  }
  std::string inner = Children(node);
  return inner.empty() ? svg + "/>" : svg + ">" + inner + format("</{}>", name);
}

Palette RootColours(const pugi::xml_node& root, Palette palette) {
  for (auto& attribute : root.attributes()) {
    // An entry that is already there stays, which lets the caller's colours win over the root's.
    // Attributes that don't parse as a colour are passed over.
    if (auto colour = Colour::Parse(attribute.value())) palette.try_emplace(attribute.name(), *colour);
  }
  return palette;
}

Drawing ReadDrawing(std::string_view text, const Palette& palette, const Casting& casting,
                    std::string_view words) {
  pugi::xml_document document;
  auto result = document.load_buffer(text.data(), text.size());
  if (!result) throw std::runtime_error(format("character {}: {}", result.offset, result.description()));
  auto root = document.document_element();

  auto view = Numbers(root.attribute("viewBox"));
  if (view.size() != 4) throw Fault(root, "the viewBox needs four numbers");
  Brush brush;
  // Only the children are expanded; the root itself is not copied, as Frame supplies the outer
  // element. The Expander keeps a reference to the brush, so the brush is made first.
  Drawing drawing = Frame(view[0], view[1], view[2], view[3],
                          Expander(brush, RootColours(root, palette), casting, words).Children(root));
  // The viewBox sets the units and these set the size: a viewBox of "0 0 100 50" with width="200"
  // gives a drawing 200 wide. Without them a unit is a pixel.
  drawing.width = root.attribute("width").as_double(view[2]);
  drawing.height = root.attribute("height").as_double(view[3]);
  auto borders = Numbers(root.attribute("borders"));
  // Fewer than four numbers leave the remaining borders at their defaults, and further ones are
  // ignored. The margins below work the same way.
  std::copy_n(borders.begin(), std::min<size_t>(borders.size(), 4), drawing.borders);
  auto margins = Numbers(root.attribute("margins"));
  std::copy_n(margins.begin(), std::min<size_t>(margins.size(), 4), drawing.margins);
  return drawing;
}

}
