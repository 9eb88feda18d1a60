#pragma once

// What is heard of a battle beside music and voices. Effects and the clips of pieces have their sounds here.
// A crowded field would play the same sound many times at once, so each waits a moment before it is played
// again.

#include <string_view>

#include "engine/Core/Object.h"

namespace engine {
class Animator;
}

namespace Vorn {

class SceneBase;

// Published under consecutive numbers (content/scores/cues.txt).
ENUM(BattleSound, Summon, Swing, HitSign, HitUmbrella, HitBow, HitSword, HitSignal, HitSpear, HitHorn,
     HitHammer, HitClaw, Guard, Miss, Critical, BeastDown, Heal, Burn, Wet, Gust, Shock, Poison, Sleep, Up,
     Down, Shield, Skill, Cutin, Ko, Waveclear)

class BattleSounds {
public:
  // For the scene's prefetch list; and, once the files have come, to have them in memory.
  static void ListupPrefetchAsset(SceneBase& scene);
  static void Load();

  static void Play(BattleSound sound);
  // The sound of an effect by its recipe's name, if it has one.
  static void PlayForEffect(std::string_view recipe);
  // From now on the events of this piece's clips are heard.
  static void Follow(engine::Animator& animator, bool isBeast);
};

// Plays a sound whenever its object is shown.
class SoundOnShow : public engine::Component {
public:
  BattleSound cue = BattleSound::Cutin;
  // Seconds.
  float delay = 0;
  FIELDS(cue, delay)

  void OnEnabled() override { Start(Play()); }

private:
  engine::Routine<> Play();
};

}
