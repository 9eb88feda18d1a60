#pragma once

// What an animator plays when. The text form:
//
//   clips clips/figures            where the states' clips are; several lines add up
//   flag EnemyVorn                 parameters: flag, trigger, whole and number, these with a first value
//   number Pace 1
//
//   layer Body
//   state Fighting start=any
//     when EnemyVorn and Pace > 2 go Walk
//   state Attack_01 speed=1.5
//     end go Fighting              when the clip is over
//   state Walk clip=Stroll speed=Pace
//
// A layer begins with its first state. A state plays the clip of its own name unless told; `speed` is a
// number or a number parameter; `start=any` begins anywhere in the clip, so that a crowd doesn't move in
// step. The first transition whose conditions hold is taken: a flag or trigger, `not` a flag, or a comparison
// by > < = or <>. A trigger that led to a transition is spent.

#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enum.h"
#include "engine/Core/FieldText.h"
#include "engine/Motion/Clip.h"

namespace engine {

class Controller {
public:
  MEMBER_ENUM(ParameterKind, Flag, Trigger, Whole, Number)
  struct Parameter {
    std::string name;
    ParameterKind kind;
    float first = 0;
  };
  MEMBER_ENUM(Test, Set, Unset, More, Less, Equal, Other)
  struct Condition {
    std::size_t parameter = 0;
    Test test = Test::Set;
    float number = 0;
  };
  struct Transition {
    bool waitsForEnd = false;
    std::vector<Condition> conditions;
    std::size_t state = 0;
  };
  struct State {
    std::string name, clip;
    float speed = 1;
    std::optional<std::size_t> speedParameter;
    bool startsAnywhere = false;
    std::vector<Transition> transitions;
  };
  struct Layer {
    std::string name;
    std::vector<State> states;
  };

  // Throws std::invalid_argument with file and line.
  Controller(std::string_view text, std::string file, Bundle& bundle);
  // Null when there is none by that path; the bundle has reported why.
  static std::shared_ptr<Controller> Load(Bundle& bundle, std::string_view path);

  const std::vector<Layer>& Layers() const { return layers_; }
  const std::vector<Parameter>& Parameters() const { return parameters_; }
  std::optional<std::size_t> FindParameter(std::string_view name) const;
  const std::vector<std::shared_ptr<ClipBook>>& Books() const { return books_; }
  const Clip* FindClip(std::string_view name, std::string_view kind) const;

  // Whether all members and operations that the clips name are there. Throws std::invalid_argument with the
  // clip's file and line.
  void Check(Object& object) const;

  // Where the clips' words, such as sprites, are found.
  Bundle& Source() const { return bundle_; }

private:
  Condition ReadCondition(std::span<const std::string_view> words) const;

  std::vector<std::shared_ptr<ClipBook>> books_;
  std::vector<Parameter> parameters_;
  std::vector<Layer> layers_;
  Bundle& bundle_;
};

// A controller's path in a template.
template <> struct FieldText<std::shared_ptr<Controller>> {
  static void Read(std::shared_ptr<Controller>& value, std::string_view text, const FieldContext& context);
};

}
