#pragma once

// What templates, clips and copies need to know about a component: its name, how one is made, and the members
// and operations that it lists. A component's type is known from its first use; templates find it by name
// once it has been registered:
//
//   class Blinker : public Component {
//   public:
//     float period = 1;
//     Handle<Object> lamp;
//     FIELDS(period, lamp)
//     void Restart();
//     OPERATIONS(Restart)           // may be called by clips and templates
//   };
//   RegisterComponent<Blinker>("Blinker");
//
// A class that extends another says BASE(Other), and has the other's fields and operations too.

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/Members.h"
#include "engine/Core/Component.h"
#include "engine/Core/FieldText.h"

namespace engine {

using Copies = std::unordered_map<const Entity*, Entity*>;

struct ComponentField {
  std::string_view name;
  // Throws std::invalid_argument when the text doesn't fit.
  std::function<void(Component&, std::string_view text, const FieldContext&)> read;
  std::function<void(const Component& from, Component& to, const Copies&)> copy;
  // The member as numbers that can be moved, none if it is something else.
  std::function<std::span<float>(Component&)> numbers;
};

// An operation takes nothing, a text or a number; the argument comes as text.
struct ComponentOperation {
  std::string_view name;
  std::function<void(Component&, std::string_view argument)> call;
};

class ComponentType {
public:
  std::string name;
  std::function<Component*()> make;
  std::vector<ComponentField> fields;
  std::vector<ComponentOperation> operations;
  bool hasFrame = false, hasLate = false;

  const ComponentField* Field(std::string_view name) const;
  const ComponentOperation* Operation(std::string_view name) const;
  // Null for a name that nobody registered.
  static const ComponentType* Find(std::string_view name);
  static void Register(std::string_view name, ComponentType& type);
  static std::vector<const ComponentType*> All();
};

namespace detail {

template <class V> void CopyField(const V& from, V& to, const Copies& copies) {
  if constexpr (IsHandle<V>) {
    to = from;
    auto copy = copies.find(static_cast<const Entity*>(from.Get()));
    if (copy != copies.end()) to = V(dynamic_cast<typename V::Type*>(copy->second));
  } else if constexpr (requires {
                         from.begin();
                         typename V::value_type;
                         requires IsHandle<typename V::value_type>;
                       }) {
    to = from;
    for (std::size_t i = 0; i < from.size(); ++i) CopyField(from[i], to[i], copies);
  } else {
    to = from;
  }
}

// Calls visit(name, operation) for the operations that T lists, then for those of its bases; `Listed` is the
// class whose turn it is. A list that T only inherits comes twice.
template <class T, class Listed = T, class Visitor> void ForEachOperation(Visitor&& visit) {
  if constexpr (requires { Listed::template VisitOperations<T>(visit); })
    Listed::template VisitOperations<T>(visit);
  if constexpr (base::HasBase<Listed>) ForEachOperation<T, typename Listed::ListedBase>(visit);
}

template <class T> ComponentType MakeType() {
  ComponentType type;
  type.make = []() -> Component* { return new T; };
  type.hasFrame = !std::is_same_v<decltype(&T::OnFrame), void (Component::*)()>;
  type.hasLate = !std::is_same_v<decltype(&T::OnLate), void (Component::*)()>;
  if constexpr (base::HasMembers<T>) {
    base::ForEachMember<T>([&](auto member) {
      if constexpr (!std::is_same_v<decltype(member), base::Hole>) {
        using V = typename decltype(member)::Type;
        ComponentField field;
        field.name = member.name;
        field.read = [member](Component& component, std::string_view text, const FieldContext& context) {
          FieldText<V>::Read(member.of(static_cast<T&>(component)), text, context);
        };
        field.copy = [member](const Component& from, Component& to, const Copies& copies) {
          CopyField(member.of(static_cast<const T&>(from)), member.of(static_cast<T&>(to)), copies);
        };
        if constexpr (requires(V& value) { FieldNumbers(value); }) {
          field.numbers = [member](Component& component) {
            return FieldNumbers(member.of(static_cast<T&>(component)));
          };
        }
        type.fields.push_back(std::move(field));
      }
    });
  }
  ForEachOperation<T>([&](std::string_view name, auto operation) {
    if (type.Operation(name)) return;
    type.operations.push_back(
        {name, [operation](Component& component, std::string_view argument) {
           auto& self = static_cast<T&>(component);
           if constexpr (std::is_invocable_v<decltype(operation), T&>) {
             std::invoke(operation, self);
           } else if constexpr (std::is_invocable_v<decltype(operation), T&, std::string>) {
             std::invoke(operation, self, std::string(argument));
           } else {
             std::invoke(operation, self, ReadNumber(argument));
           }
         }});
  });
  return type;
}

}

template <class T> ComponentType& TypeOf() {
  static ComponentType type = detail::MakeType<T>();
  return type;
}

template <class T> void RegisterComponent(std::string_view name) {
  ComponentType::Register(name, TypeOf<T>());
}

}

#define OPERATIONS(...)                                                                                      \
  template <class Self, class Visitor> static void VisitOperations(Visitor&& visit) {                        \
    VORN_EACH(VORN_OPERATION, __VA_ARGS__)                                                                   \
  }
#define VORN_OPERATION(name) visit(#name, &Self::name);
