/*
 * Turns battle events into sound cues. Effects by recipe name, clip events and shown objects all
 * end in BattleSounds::Play, which drops repeats and crowding by the times it keeps for each
 * sound. A scene lists the files for prefetching first and calls Load once they have come.
 */
#include "client/Common/BattleSounds/BattleSounds.h"

#include <array>

#include "client/Frame/SceneBase.h"
#include "engine/Core/Loop.h"
#include "engine/Motion/Animator.h"

namespace Vorn {

using enum BattleSound;

namespace {

// A cue's number is this plus the sound's place in BattleSound: HitSign, at 2, is 17403003.
// Reordering the enum would change what is heard.
constexpr int FirstCue = 17403001;
constexpr std::size_t SoundCount = base::EnumEntries<BattleSound>.size();
constexpr double SecondsBetweenRepeats = 0.12;
// More sounds than this that begin in one frame only add loudness.
constexpr int MostInOneFrame = 2;

constexpr std::pair<std::string_view, BattleSound> EffectSounds[] = {
    {"hit.blade", HitSword},  {"hit.sharp", HitSign},   {"hit.stab", HitSpear}, {"hit.blunt", HitHammer},
    {"hit.shot", HitHorn},    {"hit.magic", HitSignal}, {"hit.arrow", HitBow},  {"hit.chaos", Critical},
    {"hit.law", HitUmbrella}, {"hit.human", Gust},      {"hit.beyond", Shock},  {"hit.iai", Critical},
    {"shield", Guard},        {"burn", Burn},           {"freeze", Wet},        {"paralysis", Shock},
    {"poison", Poison},       {"heal", Heal},           {"passive", Up},        {"stat.up", Up},
    {"stat.down", Down},      {"skill.ready", Shield},  {"summon", Summon},     {"retreat", Miss},
    {"self.destruct", Ko},    {"boss.enter", Ko},
};

std::vector<std::string> CueNames() {
  std::vector<std::string> names{SoundUtility::FindNameById(SoundId::SE_BattleStart)};
  for (std::size_t i = 0; i < SoundCount; ++i) names.push_back(std::to_string(FirstCue + int(i)));
  return names;
}

}

void BattleSounds::ListupPrefetchAsset(SceneBase& scene) {
  for (auto& name : CueNames()) scene.AddPrefetchRequest(SoundUtility::SeRootPath + name);
}

void BattleSounds::Load() {
  for (auto& name : CueNames()) SoundManager::Instance().LoadSE(SoundUtility::GetNameWithExtension(name));
}

void BattleSounds::Play(BattleSound sound) {
  static std::array<std::optional<double>, SoundCount> playedAt;
  double now = engine::Loop::RealTime();
  auto& last = playedAt[std::size_t(sound)];
  // A sound played at 10.00 is dropped at 10.05 and heard at 10.20. Dropped calls don't lengthen
  // the wait, and a clock that has gone back doesn't block it.
  if (last && now >= *last && now - *last < SecondsBetweenRepeats) return;
  // Relies on the enum's order: Skill and all after it are exempt from the frame limit, though not
  // from the wait.
  bool isAnnouncement = sound >= Skill;
  // Sounds begun in the same frame share the same time, so equal entries count them.
  if (!isAnnouncement && std::ranges::count(playedAt, std::optional(now)) >= MostInOneFrame) return;
  last = now;
  SoundManager::Instance().PlayOneShotSE(std::to_string(FirstCue + int(sound)));
}

void BattleSounds::PlayForEffect(std::string_view recipe) {
  for (auto [name, sound] : EffectSounds) {
    if (name == recipe) return Play(sound);
  }
}

void BattleSounds::Follow(engine::Animator& animator, bool isBeast) {
  animator.happened.Add([isBeast](const std::string& event) {
    if (event == "swish") Play(Swing);
    // Other pieces get no sound from this event; effects bring their own.
    if (event == "hit" && isBeast) Play(HitClaw);
    if (event == "thud") Play(isBeast ? BeastDown : Miss);
  });
}

engine::Routine<> SoundOnShow::Play() {
  co_await engine::Seconds(delay);
  BattleSounds::Play(cue);
}

}
