/*
 * Joins the particles of a tap effect with lines, one for each pair. TapEffectParticle first lists
 * the living particles in a steady order; OnLate then turns that list into parent and child
 * entries, drops the dead ones and redraws the lines. Entries are matched by particle id, so a
 * line stays with its pair from frame to frame.
 */
#include "client/Ui/TapEffects/TapEffectController.h"

#include <algorithm>

#include "engine/Effects/Effect.h"
#include "engine/View/WorldLine.h"

namespace Vorn {

using namespace engine;

TapEffectLine& TapEffectLine::Clone() const {
  Object& copy = Owner().Copy(Owner().Parent());
  // Makes the copy show even when the line it is copied from is kept inactive.
  copy.SetActive(true);
  return *copy.Get<TapEffectLine>();
}

void TapEffectLine::Draw(const ParticleStyle& start, const ParticleStyle& end) {
  auto& line = *Owner().Get<WorldLine>();
  line.startColour = start.color;
  line.endColour = end.color;
  line.SetPoints({start.position, end.position});
}

void ChildParticle::DrawLine() const {
  if (!parent || !line) return;
  ParticleStyle start = parent->style, end = style;
  // Both ends take the fainter alpha: with 0.8 and 0.3 the whole line is drawn at 0.3, so it fades
  // along with the weaker particle.
  start.color.a = end.color.a = std::min(start.color.a, end.color.a);
  line->Draw(start, end);
}

void ChildParticle::DeleteLine() {
  if (line.Lives()) line->Delete();
  line = nullptr;
}

void TapEffectParticle::OnFrame() {
  auto particles = Owner().Get<Effect>()->Particles();
  for (auto& particle : particles) {
    if (std::ranges::count(orderedUIdTable, std::optional(particle.id))) continue;
    if (freePlaces_.empty()) {
      orderedUIdTable.emplace_back(particle.id);
    } else {
      // A newcomer takes a place freed in an earlier frame, and the others keep theirs. If B of A,
      // B, C dies, a later D gives A, D, C. Were A and C to swap, RegisterPairs would enter their
      // pair a second time the other way round.
      orderedUIdTable[freePlaces_.back()] = particle.id;
      freePlaces_.pop_back();
    }
  }
  aliveParticles.clear();
  for (std::size_t place = 0; place < orderedUIdTable.size(); ++place) {
    auto& id = orderedUIdTable[place];
    if (!id) continue;
    auto particle = std::ranges::find(particles, *id, &Effect::Particle::id);
    if (particle != particles.end()) {
      aliveParticles.push_back({*id, {particle->place, particle->colour}});
    } else {
      id.reset();
      freePlaces_.push_back(place);
    }
  }
}

void TapEffectParticle::SetAutoDeletion(std::function<void()> callback) {
  Owner().Get<Effect>()->ended.Add(Life(), std::move(callback));
}

std::vector<uint32_t> TapEffectParticle::GetCurrentIds() const {
  std::vector<uint32_t> ids;
  for (auto& particle : aliveParticles) ids.push_back(particle.id);
  return ids;
}

void TapEffectController::OnStarted() {
  if (deleteAutomatically) SetAutoDeletion();
}

void TapEffectController::SetAutoDeletion() {
  tapEffectParticle->SetAutoDeletion([this] { Owner().Destroy(); });
}

void TapEffectController::OnLate() {
  if (tapEffectParticle->AliveParticleCount() == 0) return;
  RegisterPairs();
  DeleteDead();
  for (auto& parent : _ParentParticles) {
    for (auto& child : parent.childParticles) child.DrawLine();
  }
}

void TapEffectController::RegisterPairs() {
  auto& view = *tapEffectParticle;
  // The entry of particle i, added if need be, with its present style.
  auto entryOf = [&view](auto& entries, std::size_t i) -> auto& {
    auto found = std::ranges::find(entries, view.GetCurrentIdAt(i), &ParticleData::id);
    auto& entry = found == entries.end() ? entries.emplace_back() : *found;
    entry.id = view.GetCurrentIdAt(i);
    entry.style = {view.GetCurrentPositionAt(i), view.GetCurrentColorAt(i)};
    return entry;
  };
  for (std::size_t i = 0; i < view.AliveParticleCount(); ++i) {
    ParentParticle& parent = entryOf(_ParentParticles, i);
    // Starting behind i takes each pair once, with the earlier particle as the parent: four
    // particles make 3 + 2 + 1 = 6 lines.
    for (std::size_t j = i + 1; j < view.AliveParticleCount(); ++j) {
      ChildParticle& child = entryOf(parent.childParticles, j);
      child.parent = &parent;
      // An entry that was found again already has its line; only a new pair gets a copy.
      if (!child.line) child.line = tapEffectLine->Clone();
    }
  }
}

void TapEffectController::DeleteDead() {
  auto ids = tapEffectParticle->GetCurrentIds();
  auto isDead = [&ids](const ParticleData& particle) { return std::ranges::count(ids, particle.id) == 0; };
  for (auto& parent : _ParentParticles) {
    for (auto& child : parent.childParticles) {
      // Lines go before the entries that hold their handles are erased. A dead parent takes the
      // lines to all its children with it, even to those still alive.
      if (isDead(parent) || isDead(child)) child.DeleteLine();
    }
    std::erase_if(parent.childParticles, isDead);
  }
  std::erase_if(_ParentParticles, isDead);
}

}
