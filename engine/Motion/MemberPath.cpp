/*
 * Finds members and operations below an object by their written path. The MemberPath constructor
 * does all the searching and complaining, and leaves a handle to the object plus either a measure
 * or a component's field. Both Write methods then use only these and do nothing once the object is
 * gone. CallOperation shares the search for objects and components but keeps nothing, so it
 * searches anew at each call.
 */
#include "engine/Motion/MemberPath.h"

#include <algorithm>

#include "engine/Files/Theme.h"
#include "engine/Motion/Measures.h"

namespace engine {

namespace {

Object& FindObject(Object& root, std::string_view path) {
  if (path.empty()) return root;
  // FindBelow is asked only when Child finds nothing, so a match by Child wins.
  if (Object* found = root.Child(path)) return *found;
  if (Object* found = root.FindBelow(path)) return *found;
  throw std::invalid_argument("no such object: " + std::string(path));
}

Component& FindComponent(Object& object, std::string_view name) {
  for (Component* component : object.Components()) {
    // With several of the same type, the first that isn't destroyed is taken.
    if (component->Type().name == name && !component->IsDestroyed()) return *component;
  }
  throw std::invalid_argument(object.Name() + " has no " + std::string(name));
}

struct Measure {
  std::string_view name;
  const Movable* movable;
  int count;
};
constexpr Measure Known[] = {
    {"at", &Measures::Place, 3},    {"offset", &Measures::Offset, 2}, {"size", &Measures::Size, 2},
    {"pivot", &Measures::Pivot, 2}, {"scale", &Measures::Scale, 3},   {"turn", &Measures::Angles, 3},
};

// "colour.a" is the fourth number of colour.
int TakeChannel(std::string_view& path) {
  if (path.size() < 2 || path[path.size() - 2] != '.') return -1;
  // Both spellings share the four places: r is at 4 and gives 0, a is at 7 and gives 3. The path
  // is shortened only when a channel was found.
  std::size_t channel = std::string_view("xyzwrgba").find(path.back());
  if (channel == path.npos) return -1;
  path.remove_suffix(2);
  return int(channel % 4);
}

}

MemberPath::MemberPath(Object& root, std::string_view path, int count) : count_(count) {
  std::size_t colon = path.find(':');
  Object& object = FindObject(root, path.substr(0, colon));
  object_ = object;
  std::string_view member = path.substr(colon + 1);
  // Neither measure nor component is set, which is how the object's visibility is marked; the
  // count isn't checked for it.
  if (member == "shown") return;

  // Only a single number can be aimed at a channel; otherwise the ending stays part of the
  // member's name.
  int channel = count == 1 ? TakeChannel(member) : -1;
  int size = 0;
  auto measure = std::ranges::find(Known, member, &Measure::name);
  if (measure != std::end(Known)) {
    measure_ = measure->movable, size = measure->count;
  } else {
    std::size_t dot = member.find('.');
    if (dot == member.npos) throw std::invalid_argument("Component.member expected: " + std::string(path));
    Component& component = FindComponent(object, member.substr(0, dot));
    component_ = component;
    field_ = component.Type().Field(member.substr(dot + 1));
    if (!field_) throw std::invalid_argument("no such member: " + std::string(path));
    // A field without numbers has size 0 and so fits a count of 0, which stands for a word.
    // Measures have two or three numbers and never do.
    size = field_->numbers ? int(field_->numbers(component).size()) : 0;
  }
  // With a channel, only its range matters. Without one the count must match exactly, except that
  // plain scale also takes a single number for all its directions.
  if (channel >= 0) {
    if (channel >= size) throw std::invalid_argument("no such number: " + std::string(path));
    first_ = channel;
  } else if (count != size && !(count == 1 && measure_ == &Measures::Scale)) {
    throw std::invalid_argument(std::string(path) + " has " + std::to_string(size) + " numbers");
  }
}

void MemberPath::Write(const Vec4& numbers) {
  if (!object_.Lives()) return;
  if (measure_) {
    // The present value is read first so that numbers outside the path survive: for size.y, first_
    // is 1 and count_ is 1, so only value[1] changes.
    Vec4 value = measure_->read(*object_);
    for (int i = 0; i < count_; ++i) value[first_ + i] = numbers[i];
    if (measure_ == &Measures::Scale && count_ == 1 && !first_) value = Vec4(numbers.x);
    measure_->write(*object_, value);
  } else if (component_.Lives()) {
    auto value = field_->numbers(*component_).subspan(std::size_t(first_), std::size_t(count_));
    // Equal numbers end it here, so that OnFieldsWritten runs only after a real change.
    if (std::equal(value.begin(), value.end(), &numbers.x)) return;
    std::copy_n(&numbers.x, count_, value.begin());
    component_->OnFieldsWritten();
  }
}

void MemberPath::Write(const std::string& word, Bundle& bundle) {
  if (!object_.Lives()) return;
  // Only the word true shows the object; any other hides it.
  if (!component_) return object_->SetActive(word == "true");
  if (!component_.Lives()) return;
  FieldContext context{.object = object_.Get(),
                       .later = [](const std::function<void()>& find) { find(); },
                       .theme = Theme::Find,
                       .bundle = &bundle};
  field_->read(*component_, word, context);
  component_->OnFieldsWritten();
}

void CallOperation(Object& root, std::string_view call, bool runs) {
  // The argument is cut off before colon and dot are sought, so it may contain both. In
  // Sound.Play(hit) the bracket is at 10 of 15 characters, which leaves 15 - 10 - 2 = 3 for hit.
  std::size_t bracket = call.find('(');
  std::string_view name = call.substr(0, bracket), argument;
  if (bracket != call.npos) {
    if (!call.ends_with(')')) throw std::invalid_argument("a bracket isn't closed: " + std::string(call));
    argument = call.substr(bracket + 1, call.size() - bracket - 2);
  }
  std::size_t colon = name.find(':');
  Object& object = FindObject(root, colon == name.npos ? "" : name.substr(0, colon));
  if (colon != name.npos) name.remove_prefix(colon + 1);
  std::size_t dot = name.find('.');
  if (dot == name.npos) throw std::invalid_argument("Component.Operation expected: " + std::string(call));
  Component& component = FindComponent(object, name.substr(0, dot));
  auto* operation = component.Type().Operation(name.substr(dot + 1));
  if (!operation) throw std::invalid_argument("no such operation: " + std::string(call));
  // A mere check has passed every search above by now and would have thrown.
  if (runs) operation->call(component, argument);
}

}
