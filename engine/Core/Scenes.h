#pragma once

// One scene stands at a time, beside the objects that last. Loading prepares the next one in the background;
// unless the load is held it takes over at the start of a later frame: the old scene's objects go first, all
// of them, then the new ones are created and enabled, then Loaded is raised, then they start.

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "base/Event.h"
#include "base/Task.h"

namespace engine {

class SceneLoad {
public:
  const std::string& Name() const { return name_; }
  // The scene is ready and would take over now.
  bool IsReady() const { return build_.IsDone(); }
  // The scene stands, or the load was thrown away.
  bool IsDone() const { return done_; }
  // A held load stays ready until it is released.
  void Hold() { held_ = true; }
  void Release() { held_ = false; }
  // The scene never comes.
  void Discard() { done_ = true; }

private:
  friend class Scenes;
  std::string name_;
  base::Task<std::function<void()>> build_;
  bool held_ = false, done_ = false;
};

class Scenes {
public:
  // Prepares a scene on a worker and returns the function that creates its objects on the main thread.
  using Source = std::function<std::function<void()>(const std::string& name)>;
  static void SetSource(Source source);

  // A failure to prepare is logged; the scene then stands empty.
  static std::shared_ptr<SceneLoad> Load(std::string_view name, bool held = false);
  static const std::string& Current();
  // After the new scene's components have been created and enabled, before they start.
  static base::Event<const std::string&>& Loaded();

private:
  friend class Loop;
  static void TakeOver();
  static void Reset();
};

}
