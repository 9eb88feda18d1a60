#pragma once

// The parts of the draw's show that its clips drive (content/clips/gacha-*.txt).

#include <functional>
#include <vector>

#include "client/Scenes/GachaDraw/GachaAnimationCharacterCard.h"
#include "engine/Motion/Animator.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// Sits on each of the two animated layers and receives that layer's events.
class GachaAnimationEventer : public engine::Component {
public:
  static constexpr const char* speedMultiplier = "speedMultiplier";

  // Pauses end by themselves.
  bool debug = false;
  FIELDS(debug)

  std::function<void()> OpenCharacterCallback = [] {}, EndStarsCallback;
  std::function<void(engine::Animator&)> GoToNextCallback;

  void OnPauseAnimation();
  void OnResumeAnimation();
  void OnOpenCharacterEvent() { OpenCharacterCallback(); }
  void OnGoToNext();
  void OnStarsEnd();
  void OnStartBGM();
  OPERATIONS(OnPauseAnimation, OnResumeAnimation, OnOpenCharacterEvent, OnGoToNext, OnStarsEnd, OnStartBGM)

  bool IsAnimationPause() const { return _isAnimationPause; }
  engine::Animator& Anim();

  // A clip may begin the music in the very frame in which the show begins.
  void OnCreated() override { isPlayBGM = false; }

private:
  static inline bool isPlayBGM = false;
  engine::Handle<engine::Animator> _anim;
  bool _isAnimationPause = false;
};

// A face-down card, calm or glitching.
class UnitManager : public engine::Component {
public:
  engine::Handle<engine::Object> normal, noise;
  FIELDS(normal, noise)

  void SetUp(bool noised);
};

// Lays the face-down cards out whenever its object is shown.
class ResultsManager : public engine::Component {
public:
  // The templates for rarity 3, 4 and 5.
  std::vector<engine::Handle<engine::Object>> originUnitPrefabs;
  // The line-ups for one card and for ten. Their children with names of digits hold one card each.
  engine::Handle<engine::Object> gacha1, gacha10;
  FIELDS(originUnitPrefabs, gacha1, gacha10)

  void Initialize(std::vector<ResultCharacterCard> cards) { resultCharacterCards = std::move(cards); }
  // None for any other number of cards.
  engine::Handle<engine::Object> GetGachaType() const;

  void OnEnabled() override;
  void OnDisabled() override { RemoveUnits(); }

private:
  std::vector<engine::Object*> Containers() const;
  void RemoveUnits();

  std::vector<ResultCharacterCard> resultCharacterCards;
  engine::Handle<engine::Object> gacha;
};

// Sends the stars away when a card's turn ends.
class Result3DManager : public engine::Component {
public:
  engine::Handle<GachaAnimationEventer> gachaAnimationEventer;
  std::vector<engine::Handle<engine::Object>> starGroups;
  FIELDS(gachaAnimationEventer, starGroups)

  void OnStarted() override;
};

// A bar that fills in `splits` steps.
class MonitorBar : public engine::Component {
public:
  static constexpr float shift = 10;

  engine::Handle<engine::Image> barBody;
  float fillAmount = 1, splits = 2;
  FIELDS(barBody, fillAmount, splits)

  void OnLate() override;
};

// Dots that appear one after another, again and again.
class NowLoading : public engine::Component {
public:
  static constexpr float minDuration = 0.05f;

  // Seconds for one round.
  float duration = 3;
  std::vector<engine::Handle<engine::Object>> dots;
  FIELDS(duration, dots)

  void OnEnabled() override { Start(Blink()); }

private:
  engine::Routine<> Blink();
};

class LoadingBar : public engine::Component {
public:
  engine::Handle<engine::Image> body;
  engine::Handle<engine::Label> num;
  engine::Colour bodyColor;
  float progress = 1;
  FIELDS(body, num, bodyColor, progress)

  void OnLate() override;
};

// Names the loading bars of a layer; the clips move each one directly.
class LoadingBarsController : public engine::Component {
public:
  struct Bar {
    engine::Handle<LoadingBar> bar;
    float progress = 0;
  };
  std::vector<Bar> bars;

  void OnCreated() override;
};

// Lets a clip start an effect of its object with colours: `EffectCue.Play(gacha.tank,law,red,powder)` names
// the effect, its own and its next colour, and words that switch layers on.
class EffectCue : public engine::Component {
public:
  void Play(const std::string& cue);
  OPERATIONS(Play)
};

// Tints the figures below it, also one that arrives later: dark for a silhouette, white for the figure
// itself.
class FigureTint : public engine::Component {
public:
  engine::Colour colour;
  FIELDS(colour)

  void OnLate() override;
};

}
