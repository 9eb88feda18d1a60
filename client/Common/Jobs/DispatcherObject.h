#pragma once

// The dispatcher's place among the frames: an object "Dispatcher" that stays over all scenes and runs the
// queued jobs before each frame's own work. The two live and die together: destroying the object ends the
// dispatcher, and the dispatcher's 終了 takes the object with it.

#include <memory>

#include "core/Tools/InchikiDispatcher.h"
#include "engine/Core/Object.h"

namespace Vorn {

class DispatcherObject : public engine::Component {
public:
  // Makes dispatcher and object. Does nothing while they live.
  static void CreateInstance();

  // A second one beside a live one destroys itself.
  void OnCreated() override;
  void OnDestroyed() override;

private:
  void Update();
  // Whether the dispatcher that jobs go to is the one that this object has made.
  bool IsInstance() const;

  static inline engine::Handle<DispatcherObject> instance_;
  std::weak_ptr<ツール::InchikiDispatcher> dispatcher_;
};

}
