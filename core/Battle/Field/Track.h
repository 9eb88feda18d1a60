#pragma once

#include <memory>
#include <vector>

#include "core/Battle/Field/Place.h"
#include "core/Master/Waves.h"

namespace Battle {

// The way that a squad walks, from the middle of one zone to that of the next.
class Track {
public:
  struct DestinationData {
    // To be spent at the point before.
    int32_t WaitTick = 0;
    Coord Destination;
    // No place: from here the way begins anew.
    bool IsLoopData = false;
  };
  // Stands in all three columns of a loop marker.
  static constexpr int32_t LOOP_KEY = 1129014;

  int32_t StartX = 0, StartY = 0;
  std::vector<DestinationData> Destinations;

  static std::unique_ptr<Track> Read(int64_t id);
  explicit Track(const TrackObzekt::Obzekt& row);

  // None behind the end.
  const DestinationData* GetDestination(int32_t index) const {
    return index >= 0 && std::size_t(index) < Destinations.size() ? &Destinations[std::size_t(index)]
                                                                  : nullptr;
  }
};

}
