/*
 * Carries out what the clips of the draw's show ask for. Clip events reach GachaAnimationEventer,
 * which holds or resumes its own animator, starts the music and passes the other events to
 * callbacks set from outside. ResultsManager fills a line-up with face-down cards while its object
 * is shown. The bars, dots and tints are recomputed every frame from plain fields, so a clip only
 * has to move a number or a colour.
 */
#include "client/Scenes/GachaDraw/StageParts.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "base/Format.h"
#include "client/Sound/SoundManager.h"
#include "engine/Core/Loop.h"
#include "engine/Effects/Effect.h"
#include "engine/Figures/Figure.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

using namespace engine;

// Looked up on first use and kept, so an event may arrive before anything else has asked for the
// animator.
Animator& GachaAnimationEventer::Anim() {
  if (!_anim) _anim = Owner().Get<Animator>();
  return *_anim;
}

void GachaAnimationEventer::OnPauseAnimation() {
  constexpr float debugPauseSeconds = 3;
  // Speed 0 freezes the clip where it stands; OnResumeAnimation sets it back to 1.
  Anim().SetNumber(speedMultiplier, 0);
  _isAnimationPause = true;
  if (debug) CallLater(*this, debugPauseSeconds, [this] { OnResumeAnimation(); });
}

void GachaAnimationEventer::OnResumeAnimation() {
  Anim().SetNumber(speedMultiplier, 1);
  _isAnimationPause = false;
}

void GachaAnimationEventer::OnGoToNext() {
  if (GoToNextCallback) GoToNextCallback(Anim());
}

void GachaAnimationEventer::OnStarsEnd() {
  if (EndStarsCallback) EndStarsCallback();
}

void GachaAnimationEventer::OnStartBGM() {
  // The flag is static, so the two layers share it and only the first event starts the music. It
  // is cleared when an eventer is created.
  if (!std::exchange(isPlayBGM, true)) SoundManager::Instance().PlayBgm(SoundId::GachaAnimation, true, false);
}

void UnitManager::SetUp(bool noised) {
  normal->SetActive(!noised);
  noise->SetActive(noised);
}

Handle<Object> ResultsManager::GetGachaType() const {
  auto count = resultCharacterCards.size();
  return count == 10 ? gacha10 : count == 1 ? gacha1 : nullptr;
}

std::vector<Object*> ResultsManager::Containers() const {
  if (!gacha.Lives()) return {};
  auto containers = gacha->Children();
  // Keeps only children named purely with digits: "7" stays, "Title" or "7b" goes.
  std::erase_if(containers, [](Object* child) {
    return child->Name().find_first_not_of("0123456789") != std::string::npos;
  });
  return containers;
}

void ResultsManager::OnEnabled() {
  gacha = GetGachaType();
  // The line-up must be chosen first, because RemoveUnits clears the one that `gacha` names.
  RemoveUnits();
  auto containers = Containers();
  // Stops at the shorter of the two, so spare containers stay empty and spare cards are left out.
  for (std::size_t i = 0; i < std::min(containers.size(), resultCharacterCards.size()); ++i) {
    auto& card = resultCharacterCards[i];
    // Index into originUnitPrefabs: rarity 5 gives 2, rarity 4 gives 1, anything else 0.
    std::size_t look = card.rarity == 5 ? 2 : card.rarity == 4 ? 1 : 0;
    Object& unit = originUnitPrefabs.at(look)->Copy(containers[i]);
    unit.Get<UnitManager>()->SetUp(card.noised);
  }
}

void ResultsManager::RemoveUnits() {
  for (Object* container : Containers()) {
    while (Object* unit = container->Child(0)) unit->Destroy();
  }
}

void Result3DManager::OnStarted() {
  gachaAnimationEventer->EndStarsCallback = Bound(*this, [this] {
    for (auto& group : starGroups) {
      for (Animator* star : group->GetAllBelow<Animator>()) star->SetTrigger("end");
    }
  });
}

void MonitorBar::OnLate() {
  float step = 10 / splits;
  // Rounds down to whole steps. With splits 2 the step is 5, so a fillAmount of 0.7 gives 5 *
  // floor(7 / 5) / 10 = 0.5.
  barBody->SetFill(step * std::floor(std::clamp(fillAmount, 0.0f, 1.0f) * shift / step) / shift);
}

Routine<> NowLoading::Blink() {
  for (float elapsed = 0;; elapsed += Loop::Delta()) {
    // The lower bound keeps the division below from meeting a zero duration.
    float round = std::max(duration, minDuration);
    // One phase more than there are dots, since a round begins with none. With 3 dots and 3
    // seconds a phase lasts 0.75 seconds, so 1.6 seconds in, two dots show.
    auto shown = std::size_t(std::fmod(elapsed, round) / round * float(dots.size() + 1));
    for (std::size_t i = 0; i < dots.size(); ++i) dots[i]->SetActive(i < shown);
    co_await NextFrame();
  }
}

void LoadingBar::OnLate() {
  body->SetFill(progress);
  body->SetColour(bodyColor);
  num->SetText(base::Format("{0}%", int(std::floor(progress * 100))));
}

void LoadingBarsController::OnCreated() {
  for (LoadingBar* bar : Owner().GetAllBelow<LoadingBar>(true)) bars.push_back({bar, bar->progress});
}

void EffectCue::Play(const std::string& cue) {
  Effect& effect = *Owner().Get<Effect>();
  std::istringstream parts(cue);
  std::string name, word;
  std::getline(parts, name, ',');
  // Fields are taken by position, so an empty one still counts: "name,,red" sets an empty colour
  // and makes red the next one.
  if (std::getline(parts, word, ',')) effect.colour = word;
  if (std::getline(parts, word, ',')) effect.next = word;
  while (std::getline(parts, word, ',')) effect.SetWord(word, "");
  effect.Play(name);
}

void FigureTint::OnLate() {
  for (Figure* figure : Owner().GetAllBelow<Figure>()) figure->colour = colour;
}

}
