#pragma once

// The base of a scene's data that holds nothing but what was loaded before the scene opened. On the way back
// to a scene, its request still carries the record of the last visit; all of that is replaced by what has
// just been loaded. A record that also holds a choice of the caller keeps that by an AddBridgeDatum of its
// own.
//
//   struct MissionBridgeDatum : LoadedBridgeDatum<MissionBridgeDatum> {
//     VORN::MissionListInfo MissionInfo;
//   };

#include "client/Frame/SceneInfo.h"

namespace Vorn {

template <class Datum> class LoadedBridgeDatum : public BridgeDatumBase {
public:
  void AddBridgeDatum(const BridgeDatumBase& bridge) override {
    if (auto* loaded = dynamic_cast<const Datum*>(&bridge)) static_cast<Datum&>(*this) = *loaded;
  }
};

}
