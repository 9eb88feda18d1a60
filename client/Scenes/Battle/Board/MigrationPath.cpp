#include "client/Scenes/Battle/Board/MigrationPath.h"

#include "client/Scenes/Battle/Gauges/PieceGauges.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "client/Ui/Instantiate.h"
#include "engine/Core/Loop.h"
#include "engine/Motion/Tweens.h"
#include "engine/View/WorldLine.h"

namespace Battle {

using engine::Object;
using engine::Vec3;

namespace {

constexpr float TrailHeight = 0.3f, LingerSeconds = 2;
constexpr engine::Vec2 MarkOffset{0, 150};

Vec3 MiddleOf(Coord zone, float height) { return {float(zone.x) + 0.5f, height, float(zone.y) + 0.5f}; }

}

void MigrationPath::Setup(Coord startPoint, const Track& track) {
  SetupExclamationMark(startPoint);
  SetupTrailObject(startPoint, track, 0);
  SetupTrailObject(startPoint, track, 1);
}

void MigrationPath::SetupExclamationMark(Coord startPoint) {
  auto& layers = *BattleObjectLink::Instance->LayerObjectLink;
  auto& mark = Vorn::Instantiate<BoardFollower>(ExclamationMarkPrefabPath, layers.uiLayer.Get());
  mark.place = MiddleOf(startPoint, 0);
  mark.offset = MarkOffset;
  engine::CallLater(mark, LingerSeconds, [&mark] { mark.Owner().Destroy(); });
}

void MigrationPath::SetupTrailObject(Coord startPoint, const Track& track, float delay) {
  auto& layers = *BattleObjectLink::Instance->LayerObjectLink;
  auto& trail = Vorn::Instantiate<Object>(TrailObjectPrefabPath, layers.zoneLayer.Get());
  Vec3 from = MiddleOf(startPoint, TrailHeight);
  trail.SetLocalPosition(from);
  auto run = engine::Sequence(trail).Wait(delay);
  for (auto& step : track.Destinations) {
    // A loop's marker is no place.
    if (step.IsLoopData) continue;
    Vec3 to = MiddleOf(step.Destination, TrailHeight);
    run.Append(engine::MoveTo(trail, to, glm::distance(from, to) / TrailSpeed).SetEase(engine::Ease::Linear));
    from = to;
  }
  run.Wait(LingerSeconds).Call([&trail] { trail.Destroy(); });
}

void Trail::OnLate() {
  double now = engine::Loop::Time();
  Vec3 place = Owner().Position();
  if (places_.empty() || places_.front().second != place) places_.emplace_front(now, place);
  while (places_.size() > 1 && now - places_.back().first > time) places_.pop_back();
  std::vector<Vec3> points;
  for (auto& [at, point] : places_) points.push_back(point);
  line->SetPoints(std::move(points));
}

}
