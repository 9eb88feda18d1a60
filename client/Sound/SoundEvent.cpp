/*
 * Turns the text of an animation's event into a call of SoundManager, at once or after a delay.
 * Whether the component is enabled is asked when the event comes, not when the delay ends. The
 * actions capture copies of the data and never the component, so they can run after it is gone.
 */
#include "client/Sound/SoundEvent.h"

#include <functional>
#include <stdexcept>

#include "client/Sound/SoundManager.h"
#include "client/Sound/VoskuAudioDispatcher.h"
#include "engine/Core/RecordText.h"

namespace Vorn {

namespace {

// Both parameters are taken by value because they must live in the coroutine through the wait;
// references could dangle by then.
engine::Routine<> After(float seconds, std::function<void()> action) {
  co_await engine::RealSeconds(seconds);
  action();
}

// It comes also when the animated object has gone by then.
void Schedule(float delay, std::function<void()> action) {
  auto dispatcher = VoskuAudioDispatcher::Instance();
  // Without a dispatcher nothing can wait, so the delay is dropped and the action runs now.
  if (delay <= 0 || !dispatcher.Lives()) return action();
  dispatcher->Start(After(delay, std::move(action)));
}

}

void SoundEvent::PlaySEExec(const std::string& text) {
  if (!IsEnabled()) return;
  auto data = engine::ReadRecord<SoundEventData>(text);
  Schedule(data.Delay, [name = data.SeName] { SoundManager::Instance().PlaySE(name, true, true); });
}
void SoundEvent::StopSEExec(const std::string& text) {
  if (!IsEnabled()) return;
  auto data = engine::ReadRecord<SoundEventData>(text);
  Schedule(data.Delay, [name = data.SeName] { SoundManager::Instance().StopSE(name, 0); });
}
void SoundEvent::PlayOneShotSEExec(const std::string& text) {
  if (!IsEnabled()) return;
  auto data = engine::ReadRecord<SoundEventData>(text);
  Schedule(data.Delay, [name = data.SeName] { SoundManager::Instance().PlayOneShotSE(name); });
}
void SoundEvent::PlayVoiceExec(const std::string& text) {
  if (!IsEnabled()) return;
  auto data = engine::ReadRecord<SoundEventData>(text);
  // An object named "1034_body" gives "1034". The name is checked even when IsReplace is false and
  // the id comes from the data.
  auto id = Owner().Name().substr(0, 4);
  if (id.size() != 4 || id.find_first_not_of("0123456789") != std::string::npos) {
    throw std::invalid_argument(Owner().Name() + " doesn't begin with a character's id");
  }
  if (data.IsReplace) data.CharacterID = std::stoll(id);
  Schedule(data.Delay,
           [data] { SoundManager::Instance().PlayVoice(data.CharacterID, data.VoiceName, 1, 0, false); });
}

}
