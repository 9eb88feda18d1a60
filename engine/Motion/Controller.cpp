#include "engine/Motion/Controller.h"

#include <algorithm>

#include "base/TextLines.h"
#include "engine/Files/Assets.h"
#include "engine/Motion/MemberPath.h"

namespace engine {

namespace {

// Transitions may lead to states that come later in the text.
struct Jump {
  std::size_t layer, state, transition;
  std::string goal;
  int line;
};

std::string_view After(std::string_view word, std::string_view key) {
  return word.starts_with(key) ? word.substr(key.size()) : std::string_view();
}

}

std::shared_ptr<Controller> Controller::Load(Bundle& bundle, std::string_view path) {
  return bundle.Find<Controller>(std::string(path) + ".txt",
                                 [&](const std::string& text, const std::string& file) {
                                   return std::make_shared<Controller>(text, file, bundle);
                                 });
}

Controller::Controller(std::string_view text, std::string file, Bundle& bundle) : bundle_(bundle) {
  std::vector<Jump> jumps;
  base::ForEachLine(text, file, [&](const base::TextLine& line) {
    auto& words = line.words;
    std::string_view first = words[0];
    if (first == "when" || first == "end") {
      if (layers_.empty() || layers_.back().states.empty())
        throw std::invalid_argument("state NAME expected");
      auto go = std::ranges::find(words, "go");
      if (go + 2 != words.end()) throw std::invalid_argument("go STATE expected at the end");
      State& state = layers_.back().states.back();
      Transition transition{.waitsForEnd = first == "end"};
      for (auto start = words.begin() + 1; start < go;) {
        auto stop = std::find(start, go, "and");
        if (start != stop) transition.conditions.push_back(ReadCondition({start, stop}));
        start = stop == go ? go : stop + 1;
      }
      jumps.push_back({layers_.size() - 1, layers_.back().states.size() - 1, state.transitions.size(),
                       std::string(words.back()), line.number});
      state.transitions.push_back(std::move(transition));
      return;
    }
    if (words.size() < 2) throw std::invalid_argument("a name expected");
    std::string name(words[1]);
    if (first == "clips") {
      auto book = bundle.Find<ClipBook>(name + ".txt", [](const std::string& text, const std::string& file) {
        return std::make_shared<ClipBook>(text, file);
      });
      if (!book) throw std::invalid_argument("no such clips: " + name);
      books_.push_back(std::move(book));
    } else if (first == "layer") {
      layers_.push_back({name, {}});
    } else if (first == "state") {
      if (layers_.empty()) layers_.push_back({"Base", {}});
      State state{.name = name, .clip = name};
      for (std::size_t i = 2; i < words.size(); ++i) {
        if (auto clip = After(words[i], "clip="); !clip.empty()) {
          state.clip = clip;
        } else if (auto speed = After(words[i], "speed="); !speed.empty()) {
          state.speedParameter = FindParameter(speed);
          if (!state.speedParameter) state.speed = ReadNumber(speed);
        } else if (words[i] == "start=any") {
          state.startsAnywhere = true;
        } else {
          throw std::invalid_argument("clip=…, speed=… or start=any expected, not " + std::string(words[i]));
        }
      }
      layers_.back().states.push_back(std::move(state));
    } else if (auto kind = base::ParseEnum<ParameterKind>(first)) {
      parameters_.push_back({name, *kind, words.size() > 2 ? ReadNumber(words[2]) : 0});
    } else {
      throw std::invalid_argument("a controller has no " + std::string(first));
    }
  });
  for (const Jump& jump : jumps) {
    auto& states = layers_[jump.layer].states;
    auto goal = std::ranges::find(states, jump.goal, &State::name);
    if (goal == states.end()) {
      throw std::invalid_argument(file + ":" + std::to_string(jump.line) + ": no such state: " + jump.goal);
    }
    states[jump.state].transitions[jump.transition].state = std::size_t(goal - states.begin());
  }
}

Controller::Condition Controller::ReadCondition(std::span<const std::string_view> words) const {
  Condition condition;
  if (words[0] == "not") condition.test = Test::Unset, words = words.subspan(1);
  if (words.empty()) throw std::invalid_argument("a parameter expected");
  auto parameter = FindParameter(words[0]);
  if (!parameter) throw std::invalid_argument("no such parameter: " + std::string(words[0]));
  condition.parameter = *parameter;
  if (words.size() == 1) return condition;
  constexpr std::string_view Signs[] = {">", "<", "=", "<>"};
  auto sign = std::ranges::find(Signs, words[1]);
  if (words.size() != 3 || sign == std::end(Signs))
    throw std::invalid_argument("PARAMETER > NUMBER expected");
  condition.test = Test(int(Test::More) + int(sign - std::begin(Signs)));
  condition.number = ReadNumber(words[2]);
  return condition;
}

std::optional<std::size_t> Controller::FindParameter(std::string_view name) const {
  auto found = std::ranges::find(parameters_, name, &Parameter::name);
  if (found == parameters_.end()) return std::nullopt;
  return std::size_t(found - parameters_.begin());
}

const Clip* Controller::FindClip(std::string_view name, std::string_view kind) const {
  for (auto& book : books_) {
    if (const Clip* clip = book->Find(name, kind)) return clip;
  }
  return nullptr;
}

void Controller::Check(Object& object) const {
  for (auto& layer : layers_) {
    for (auto& state : layer.states) {
      for (auto& book : books_) {
        const Clip* clip = book->Find(state.clip);
        if (!clip) continue;
        auto attempt = [&](int line, const auto& find) {
          try {
            find();
          } catch (const std::invalid_argument& error) {
            throw std::invalid_argument(book->File() + ":" + std::to_string(line) + ": " + error.what());
          }
        };
        for (auto& row : clip->rows) {
          if (row.name.find(':') == row.name.npos) continue;
          attempt(row.line, [&] { MemberPath(object, row.name, row.count); });
        }
        for (auto& event : clip->events) {
          if (event.text.find('.') == event.text.npos) continue;
          attempt(event.line, [&] { CallOperation(object, event.text, false); });
        }
      }
    }
  }
}

void FieldText<std::shared_ptr<Controller>>::Read(std::shared_ptr<Controller>& value, std::string_view text,
                                                  const FieldContext& context) {
  value = Controller::Load(*context.bundle, text);
  if (!value) throw std::invalid_argument("no such controller: " + std::string(text));
  context.later([value, object = context.object] { value->Check(*object); });
}

}
