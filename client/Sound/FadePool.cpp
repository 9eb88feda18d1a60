/*
 * Moves each ramp on by the frame's time and reports its value, until it ends or is cancelled.
 */
#include "client/Sound/FadePool.h"

#include <algorithm>

namespace Vorn {

bool ﾎﾞﾘｭーﾏー::RubyProcess() {
  // From 1 to 0 over 2 seconds, a Tick of 0.5 gives t = 0.25 and the value 0.75. A duration of 0
  // reports To at the first step.
  float t = Duration > 0 ? Tick / Duration : 1;
  bool isOver = t >= 1;
  if (Progress) Progress(*this, isOver ? To : From + t * (To - From));
  return isOver || Cancel;
}
void ﾎﾞﾘｭーﾏー::RubyComplete() {
  IsActive = false;
  if (Complete) Complete(*this);
}

ﾌｪーﾄﾞﾏﾝ::Ramp ﾌｪーﾄﾞﾏﾝ::ﾌｪーﾄﾞ(float from, float to, float duration) {
  auto ramp = std::make_shared<ﾎﾞﾘｭーﾏー>();
  ramp->From = from, ramp->To = to, ramp->Duration = duration;
  return ﾎﾞ().Add(std::move(ramp));
}

void ﾌｪーﾄﾞﾏﾝ::ProcessOnFrame(float delta) {
  // Handlers may begin further fades, which wait for the next frame.
  auto running = pool_;
  for (auto place = running.rbegin(); place != running.rend(); ++place) {
    auto& ramp = **place;
    bool isOver = ramp.Cancel;
    if (!isOver) {
      ramp.RubyPrepare();
      ramp.Tick += delta;
      isOver = ramp.RubyProcess() || ramp.Tick > ramp.Duration;
    }
    if (!isOver) continue;
    // Leaves the pool before its handler runs; the copied list keeps it alive meanwhile.
    std::erase(pool_, *place);
    ramp.RubyComplete();
  }
}

}
