#include "client/Sound/SoundEvent.h"

#include <algorithm>
#include <functional>
#include <stdexcept>

#include "client/Sound/SoundManager.h"
#include "client/Sound/VoskuAudioDispatcher.h"

namespace Vorn {

namespace {

engine::Routine<> After(float seconds, std::function<void()> action) {
  co_await engine::RealSeconds(seconds);
  action();
}

// It comes also when the animated object has gone by then.
void Schedule(float delay, std::function<void()> action) {
  auto dispatcher = VoskuAudioDispatcher::Instance();
  if (delay <= 0 || !dispatcher.Lives()) return action();
  dispatcher->Start(After(delay, std::move(action)));
}

}

SoundEventData SoundEventData::Read(std::string_view text) {
  SoundEventData data;
  while (!text.empty()) {
    auto word = text.substr(0, text.find(','));
    text.remove_prefix(std::min(text.size(), word.size() + 1));
    auto sign = std::min(word.find('='), word.size());
    bool isKnown = false;
    base::ForEachMember<SoundEventData>([&](auto member) {
      if constexpr (!std::is_same_v<decltype(member), base::Hole>) {
        if (member.name != word.substr(0, sign)) return;
        auto value = word.substr(std::min(sign + 1, word.size()));
        engine::FieldText<typename decltype(member)::Type>::Read(member.of(data), value, {});
        isKnown = true;
      }
    });
    if (!isKnown) throw std::invalid_argument("a sound has no " + std::string(word.substr(0, sign)));
  }
  return data;
}

void SoundEvent::PlaySEExec(const std::string& text) {
  if (!IsEnabled()) return;
  auto data = SoundEventData::Read(text);
  Schedule(data.Delay, [name = data.SeName] { SoundManager::Instance().PlaySE(name, true, true); });
}
void SoundEvent::StopSEExec(const std::string& text) {
  if (!IsEnabled()) return;
  auto data = SoundEventData::Read(text);
  Schedule(data.Delay, [name = data.SeName] { SoundManager::Instance().StopSE(name, 0); });
}
void SoundEvent::PlayOneShotSEExec(const std::string& text) {
  if (!IsEnabled()) return;
  auto data = SoundEventData::Read(text);
  Schedule(data.Delay, [name = data.SeName] { SoundManager::Instance().PlayOneShotSE(name); });
}
void SoundEvent::PlayVoiceExec(const std::string& text) {
  if (!IsEnabled()) return;
  auto data = SoundEventData::Read(text);
  auto id = Owner().Name().substr(0, 4);
  if (id.size() != 4 || id.find_first_not_of("0123456789") != std::string::npos) {
    throw std::invalid_argument(Owner().Name() + " doesn't begin with a character's id");
  }
  if (data.IsReplace) data.CharacterID = std::stoll(id);
  Schedule(data.Delay,
           [data] { SoundManager::Instance().PlayVoice(data.CharacterID, data.VoiceName, 1, 0, false); });
}

}
