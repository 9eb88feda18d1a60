/*
 * Turns a table row into the stops of a squad's way, leaving out slots with a negative wait.
 */
#include "core/Battle/Field/Track.h"

#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"

namespace Battle {

std::unique_ptr<Track> Track::Read(int64_t id) {
  auto* row = Vorn::MasterDataCollection::FindTrack(id);
  return row ? std::make_unique<Track>(*row) : nullptr;
}

Track::Track(const TrackObzekt::Obzekt& row) : StartX(row.startX), StartY(row.startY) {
  for (auto& slot : row.Destinations()) {
    int32_t wait = Utility::SecToTick(float(slot.wait));
    if (wait < 0) continue;
    // The wait is already in ticks, so the key needs the same conversion before they can match.
    bool isLoop = slot.x == LOOP_KEY && slot.y == LOOP_KEY && wait == Utility::SecToTick(float(LOOP_KEY));
    Destinations.push_back({wait, {slot.x, slot.y}, isLoop});
  }
}

}
