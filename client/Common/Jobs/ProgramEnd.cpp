#include "client/Common/Jobs/ProgramEnd.h"

#include <atomic>
#include <memory>

#include "core/Tools/System/Platform.h"
#include "engine/Core/Loop.h"

namespace Vorn {

void ProgramEnd::Open(engine::Window& window) {
  // Not through the dispatcher: the start-up may have failed before there was one.
  auto isAsked = std::make_shared<std::atomic<bool>>(false);
  ツール::ポリポリ::SetQuit([isAsked] { *isAsked = true; });
  engine::Loop::On(engine::Phase::Jobs, [isAsked, &window] {
    if (isAsked->exchange(false)) window.Push({.kind = engine::WindowEvent::Kind::Quit});
  });
}

}
