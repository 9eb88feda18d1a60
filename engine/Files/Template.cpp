/*
 * Reads templates from indented text and builds objects from them. The constructor joins continued
 * lines, hangs each node below the last one a level higher, and then resolves `from`: Include
 * copies the other template's first node and merges the node's own lines over it. Build leaves the
 * nodes as they are, so one template can be built many times. Its Builder creates objects and
 * components, Finish runs what had to wait for the whole tree, and only then are the roots woken.
 * A faulty line is reported with file and number, and reading goes on.
 */
#include "engine/Files/Template.h"

#include <algorithm>
#include <array>
#include <mutex>
#include <optional>

#include "base/Log.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "engine/Files/Assets.h"
#include "engine/Files/LayerNames.h"
#include "engine/Files/Theme.h"

namespace engine {

namespace {

constexpr Vec2 ScreenSize{1080, 1920};
// The templates that are being read on this thread, each included by the one before it.
thread_local std::vector<std::string> reading;

std::mutex errorsMutex;
std::vector<TemplateError> errors;

void Report(const std::string& file, int line, const std::string& message) {
  TemplateError error{file, line, message};
  base::Log::Mistake(error.Text());
  std::lock_guard lock(errorsMutex);
  errors.push_back(std::move(error));
}

// The text's lines with continued ones joined. Each joined line leaves an empty one, so line numbers hold.
std::vector<std::string> JoinedLines(std::string_view text) {
  std::vector<std::string> lines;
  std::optional<std::size_t> open;
  for (auto& line : base::Split(text, "\n")) {
    // With "a \" and "  b" the first line becomes "a b" and the second stays empty, so the third
    // is still number 3.
    std::size_t target = open.value_or(lines.size());
    lines.emplace_back(open ? std::string_view() : std::string_view(line));
    std::string& joined = lines[target];
    if (open) joined += base::Trim(line);
    while (joined.ends_with(' ') || joined.ends_with('\r')) joined.pop_back();
    open.reset();
    if (!joined.ends_with('\\') || base::Trim(joined).starts_with('#')) continue;
    joined.pop_back();
    open = target;
  }
  return lines;
}

// One side of a frame: the design's place in the parent becomes anchors that hold it there.
void Hold(std::string_view how, float low, float size, float around, float pivot, float& anchorMin,
          float& anchorMax, float& offset, float& sizeDelta) {
  // For a child of 200 at 100 in a parent of 1000, with pivot 0.5, "low" gives offset 200 and size
  // 200, "high" offset -800 and size 200, "both" offset -300 and size -800, which is the child's
  // 200 less the 1000 between its anchors.
  anchorMin = anchorMax = how == "low" ? 0.f : how == "high" ? 1.f : 0.5f;
  if (how == "both") anchorMin = 0, anchorMax = 1;
  sizeDelta = size - (anchorMax - anchorMin) * around;
  offset = low + pivot * size - (anchorMin + (anchorMax - anchorMin) * pivot) * around;
}

}

std::vector<TemplateError> Template::TakeErrors() {
  std::lock_guard lock(errorsMutex);
  return std::exchange(errors, {});
}

// "Name key=value key="a value" word": words after the name are values or bare flags.
bool Template::ReadLine(std::string_view line, Part& part) {
  std::size_t at = 0;
  // Quotes may open in the middle of a word: a"b c"d reads as ab cd. Spaces after the word are
  // skipped, so `at` stands on the next one.
  auto word = [&](std::string& text) {
    text.clear();
    for (; at < line.size() && line[at] != ' '; ++at) {
      if (line[at] != '"') {
        text += line[at];
        continue;
      }
      for (++at; at < line.size() && line[at] != '"'; ++at) {
        char c = line[at];
        if (c == '\\' && at + 1 < line.size()) {
          // Within quotes a backslash takes the next character as it is, a quote too; only n
          // becomes a line break.
          c = line[++at];
          if (c == 'n') c = '\n';
        }
        text += c;
      }
      if (at == line.size()) return false;
    }
    while (at < line.size() && line[at] == ' ') ++at;
    return true;
  };
  if (!word(part.name)) return false;
  while (at < line.size()) {
    // When neither sign follows, npos is cut to the end of the line, and the rest is a bare flag
    // whose text stays empty.
    auto sign = line.find_first_of("= ", at);
    Value value;
    value.name = line.substr(at, sign - at);
    at = std::min(sign, line.size());
    if (at < line.size() && line[at] == '=') {
      ++at;
      if (!word(value.text)) return false;
    }
    while (at < line.size() && line[at] == ' ') ++at;
    part.values.push_back(std::move(value));
  }
  return true;
}

Template::Template(std::string_view text, std::string file, Bundle& bundle) : bundle_(bundle) {
  // Must stay until the includes below are done, as Include looks here for circles.
  reading.push_back(base::ToLower(file));
  // The node at each depth that the next line may belong to.
  std::vector<std::vector<Node>*> levels{&nodes_};
  int number = 0;
  for (auto& line : JoinedLines(text)) {
    ++number;
    std::string_view content = line;
    auto indent = content.find_first_not_of(' ');
    if (indent == std::string_view::npos || content[indent] == '#' || content[indent] == '\r') continue;
    content.remove_prefix(indent);
    while (content.ends_with(' ') || content.ends_with('\r')) content.remove_suffix(1);
    std::size_t depth = indent / 2;
    bool isComponent = content.starts_with("+ ");
    // Two spaces make a level. A component stands one level below its object, so it can't be at
    // depth 0.
    if (indent % 2 || depth >= levels.size() || (isComponent && depth == 0)) {
      Report(file, number, "indented wrongly");
      continue;
    }
    // Cuts off the deeper lists before anything is added: push_back may move the nodes of this
    // level, and pointers to their children would dangle.
    levels.resize(depth + 1);
    Node node;
    node.file = file;
    node.line = number;
    if (!ReadLine(isComponent ? content.substr(2) : content, node)) {
      Report(file, number, "a quote is not closed");
      continue;
    }
    if (isComponent) {
      levels[depth - 1]->back().components.push_back(node);
    } else {
      levels[depth]->push_back(std::move(node));
      levels.push_back(&levels[depth]->back().children);
    }
  }
  for (Node& node : nodes_) Include(node);
  reading.pop_back();
}

void Template::RepeatChildren(Node& node) {
  std::vector<Node> children;
  for (Node& child : node.children) {
    auto times = std::ranges::find(child.values, "times", &Value::name);
    if (times == child.values.end()) {
      children.push_back(std::move(child));
      continue;
    }
    // What is no number counts as 0: it is reported, and the child is left out.
    int count = base::ParseNumber<int>(times->text).value_or(0);
    if (count < 1) Report(child.file, child.line, "times needs a number above 0");
    child.values.erase(times);
    // "Star times=3" becomes Star1, Star2 and Star3.
    for (int number = 1; number <= count; ++number) {
      children.emplace_back(child).name += std::to_string(number);
    }
  }
  node.children = std::move(children);
}

void Template::Include(Node& node) {
  // Children come first, so that repeated ones are copied with their includes resolved and have
  // their numbered names before Merge matches them by name.
  for (Node& child : node.children) Include(child);
  RepeatChildren(node);
  for (auto& value : node.values) {
    if (value.name != "from") continue;
    // The bundle keeps a template only once it is made, so a circle would go on reading without
    // end.
    bool isCircle =
        std::find(reading.begin(), reading.end(), base::ToLower(value.text) + ".txt") != reading.end();
    if (isCircle) return Report(node.file, node.line, "includes itself: " + value.text);
    auto other = bundle_.FindTemplate(value.text);
    if (!other || other->nodes_.empty()) {
      Report(node.file, node.line, "no such template: " + value.text);
      return;
    }
    // A copy, since the bundle shares the other template with whoever else includes it. Only its
    // first root node is taken.
    Node merged = other->nodes_.front();
    Merge(merged, node);
    node = std::move(merged);
    return;
  }
}

void Template::Merge(Part& part, const Part& change) {
  part.file = change.file;
  part.line = change.line;
  // Appended, not replaced: the values are applied in order, so the last one wins.
  part.values.insert(part.values.end(), change.values.begin(), change.values.end());
}

void Template::Merge(Node& node, const Node& change) {
  Merge(static_cast<Part&>(node), change);
  node.name = change.name;
  auto mergeList = [](auto& list, auto& changes, auto merge) {
    for (auto& item : changes) {
      // For components the name is the type, so one that is there already is changed rather than
      // added again.
      auto same =
          std::find_if(list.begin(), list.end(), [&](auto& other) { return other.name == item.name; });
      if (same == list.end()) {
        list.push_back(item);
      } else {
        merge(*same, item);
      }
    }
  };
  // A new child has a place, or says "new". Any other was meant to change a child that doesn't exist.
  auto marksNew = [](const Value& value) {
    return value.name == "box" || value.name == "hold" || value.name == "at" || value.name == "from" ||
           value.name == "new";
  };
  // Has to come before the children are merged, which adds the missing ones. It only reports: such
  // a child is added all the same.
  for (auto& child : change.children) {
    if (!std::ranges::count(node.children, child.name, &Node::name) &&
        std::ranges::none_of(child.values, marksNew))
      Report(child.file, child.line, "no such child to change: " + child.name);
  }
  mergeList(node.components, change.components, [](Part& part, const Part& change) { Merge(part, change); });
  mergeList(node.children, change.children, [](Node& node, const Node& change) { Merge(node, change); });
}

// Keeps references to the template's nodes and to the caller's list of roots, so both must last
// until Finish is through. The list fills up while the roots are built and is complete only in
// Finish.
class Template::Builder {
public:
  Builder(Bundle& bundle, const std::vector<Object*>& roots) : bundle_(bundle), roots_(roots) {}

  Object& Build(const Node& node, Object* parent, Vec2 around) {
    Object& object = Object::Prepare(node.name);
    Vec2 inside = Place(node, object, around);
    for (auto& part : node.components) AddComponent(part, object);
    for (auto& child : node.children) Build(child, &object, inside);
    if (parent) object.WakeUp(parent);
    return object;
  }

  void Finish() {
    // Late steps may still write fields, so they come before OnFieldsWritten.
    for (auto& step : later_) step();
    for (Component* component : components_) component->OnFieldsWritten();
  }

private:
  void Try(const Part& part, const std::function<void()>& work) {
    try {
      work();
    } catch (const std::exception& error) {
      Report(part.file, part.line, error.what());
    }
  }

  // Applies the object's own values. Returns the size for which its children were drawn.
  Vec2 Place(const Node& node, Object& object, Vec2 around) {
    std::array<float, 4> box{0, 0, around.x, around.y};
    Vec2 inside = around;
    bool hasBox = false, hasFrame = false;
    std::string_view across = "middle", up = "middle";
    Vec2 pivot{0.5f, 0.5f};
    for (auto& [name, text] : node.values) {
      Try(node, [&, &name = name, &text = text] {
        if (name == "box") {
          ReadNumbers(text, box);
          // The first size is that of the included template, whose children know no other.
          if (!hasBox) inside = {box[2], box[3]};
          hasBox = hasFrame = true;
        } else if (name == "hold") {
          hasFrame = true;
          for (auto& word : base::Split(text, ",")) {
            if (word == "left")
              across = "low";
            else if (word == "center")
              across = "middle";
            else if (word == "right")
              across = "high";
            else if (word == "width")
              across = "both";
            else if (word == "top")
              up = "high";
            else if (word == "middle")
              up = "middle";
            else if (word == "bottom")
              up = "low";
            else if (word == "height")
              up = "both";
            else if (word == "fill")
              across = up = "both";
            else
              throw std::invalid_argument("can't be held by \"" + word + "\"");
          }
        } else if (name == "pivot") {
          ReadNumbers(text, FieldNumbers(pivot));
        } else if (name == "off" || name == "on") {
          object.SetActive(name == "on");
        } else if (name == "layer") {
          object.layer = LayerNamed(text);
        } else if (name == "tag") {
          object.tag = text;
        } else if (name == "at") {
          Vec3 place;
          ReadNumbers(text, FieldNumbers(place));
          object.SetLocalPosition(place);
        } else if (name == "turn" || name == "scale") {
          Vec3 value{0, 0, 0};
          bool three = text.find(',') != std::string::npos;
          if (three) ReadNumbers(text, FieldNumbers(value));
          if (name == "turn") {
            object.SetLocalAngles(three ? value : Vec3(0, 0, ReadNumber(text)));
          } else {
            object.SetLocalScale(three ? value : Vec3(ReadNumber(text)));
          }
        } else if (name != "from" && name != "new") {
          throw std::invalid_argument("an object has no \"" + name + "\"");
        }
      });
    }
    // Without box or hold the object gets no anchors, and a pivot alone has no effect. With hold
    // alone the box is the whole of the parent's.
    if (!hasFrame) return inside;
    Anchoring anchoring;
    anchoring.pivot = pivot;
    Hold(across, box[0], box[2], around.x, pivot.x, anchoring.anchorMin.x, anchoring.anchorMax.x,
         anchoring.offset.x, anchoring.size.x);
    // The box counts from the top, Hold from the bottom: top 100 and height 200 in 1920 give 1620.
    Hold(up, around.y - box[1] - box[3], box[3], around.y, pivot.y, anchoring.anchorMin.y,
         anchoring.anchorMax.y, anchoring.offset.y, anchoring.size.y);
    object.SetAnchors(anchoring);
    // The size of the first box, not the final one: if an including template widens it from 200 to
    // 400, the children are still anchored as in 200, and their anchors decide whether they
    // stretch.
    return inside;
  }

  void AddComponent(const Part& part, Object& object) {
    auto type = ComponentType::Find(part.name);
    if (!type) return Report(part.file, part.line, "no such component: " + part.name);
    Component& component = object.Add(*type);
    components_.push_back(&component);
    FieldContext context;
    context.object = &object;
    context.roots = &roots_;
    context.bundle = &bundle_;
    context.theme = Theme::Find;
    // The step runs in Finish, when all objects exist. `part` is held by reference and belongs to
    // the template; Try reports a failure with its line.
    context.later = [this, &part](std::function<void()> step) {
      later_.push_back([this, &part, step = std::move(step)] { Try(part, step); });
    };
    for (auto& [name, text] : part.values) {
      if (name == "off" || name == "on") {
        component.SetEnabled(name == "on");
      } else if (auto field = type->Field(name)) {
        Try(part, [&, &text = text] { field->read(component, text, context); });
      } else {
        Report(part.file, part.line, part.name + " has no \"" + name + "\"");
      }
    }
  }

  Bundle& bundle_;
  const std::vector<Object*>& roots_;
  std::vector<std::function<void()>> later_;
  std::vector<Component*> components_;
};

Object& Template::Build(Object* parent) const {
  // Under a parent without a frame the design is measured against the whole screen.
  Vec2 around = parent && parent->HasFrame() ? parent->Size() : ScreenSize;
  std::vector<Object*> built;
  Builder builder(bundle_, built);
  for (auto& node : nodes_) built.push_back(&builder.Build(node, nullptr, around));
  // The caller gets a reference, so an empty template still has to yield an object.
  if (built.empty()) built.push_back(&Object::Prepare("Empty"));
  builder.Finish();
  // All roots go below the parent, though only the first is returned.
  for (Object* object : built) object->WakeUp(parent);
  return *built.front();
}

}
