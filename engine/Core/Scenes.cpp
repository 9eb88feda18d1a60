#include "engine/Core/Scenes.h"

#include "base/Log.h"
#include "engine/Core/Loop.h"

namespace engine {

namespace {

struct State {
  Scenes::Source source;
  std::vector<std::shared_ptr<SceneLoad>> loads;
  std::string current;
  base::Event<const std::string&> loaded;
};

State& Now() {
  static auto* state = new State;
  return *state;
}

}

void Scenes::SetSource(Source source) { Now().source = std::move(source); }

std::shared_ptr<SceneLoad> Scenes::Load(std::string_view name, bool held) {
  auto load = std::make_shared<SceneLoad>();
  load->name_ = name;
  load->held_ = held;
  load->build_ = base::Run([source = Now().source, name = std::string(name)] {
    return source ? source(name) : std::function<void()>();
  });
  Now().loads.push_back(load);
  return load;
}

const std::string& Scenes::Current() { return Now().current; }
base::Event<const std::string&>& Scenes::Loaded() { return Now().loaded; }

void Scenes::TakeOver() {
  State& now = Now();
  std::erase_if(now.loads, [](auto& load) { return load->done_; });
  for (std::size_t i = 0; i < now.loads.size(); ++i) {
    auto load = now.loads[i];
    if (load->held_) continue;
    // The scene that was asked for last is the one that stays, however long an earlier one takes.
    if (!load->IsReady()) return;
    load->done_ = true;
    auto old = Loop::SceneRoot().Children();
    for (Object* object : old) object->Destroy();
    Loop::TearDownDead();
    now.current = load->name_;
    Loop::Guard("building the scene " + load->name_, [&] {
      if (auto build = load->build_.Result()) build();
    });
    Loop::Guard("telling of the scene " + load->name_, [&] { now.loaded(load->name_); });
    return;
  }
}

void Scenes::Reset() { Now() = State{}; }

}
