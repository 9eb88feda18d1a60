#pragma once

// A request for another screen: its name, its depth, how the change is covered, and the data for it.
//
// The scene that is left goes onto the back stack, unless its depth is negative. Then all scenes at the top
// of the stack are removed that are as deep as the new one or deeper: from a card (depth 2) back to a list of
// cards (depth 1), the way back no longer leads to the card.

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "base/Any.h"
#include "base/Enum.h"

namespace Vorn {

// Block covers and uncovers at once, None covers nothing.
ENUM(TransitionType, None, Fade, Veil, Block)

// Records with what a scene needs from the server before it can show anything.
class BridgeDatumBase {
public:
  virtual ~BridgeDatumBase() = default;
  // Takes from a freshly loaded record what should be fresh, and keeps what the caller had chosen.
  virtual void AddBridgeDatum(const BridgeDatumBase& bridge) = 0;
};

// What one scene hands to the next: nothing, such a record, or any one other value.
//
//   SceneInfo info{"Shop", 1, TransitionType::Fade, std::make_shared<ShopBridgeDatum>()};
//   if (auto* datum = bridgeData.As<ShopBridgeDatum>()) …
class BridgeData {
public:
  BridgeData() = default;
  template <std::derived_from<BridgeDatumBase> T> BridgeData(std::shared_ptr<T> datum) : datum_(datum) {}
  template <class T>
    requires(!std::same_as<std::decay_t<T>, BridgeData>)
  BridgeData(T&& value) : value_(std::forward<T>(value)) {}

  bool IsEmpty() const { return !datum_ && value_.IsEmpty(); }
  // Null when it is something else.
  template <class T> T* As() const {
    if constexpr (std::derived_from<T, BridgeDatumBase>) {
      return dynamic_cast<T*>(datum_.get());
    } else {
      return const_cast<base::Any&>(value_).As<T>();
    }
  }
  BridgeDatumBase* Datum() const { return datum_.get(); }

private:
  std::shared_ptr<BridgeDatumBase> datum_;
  base::Any value_;
};

struct SceneInfo {
  std::string SceneName;
  int32_t Depth = 0;
  Vorn::TransitionType TransitionType = Vorn::TransitionType::None;
  Vorn::BridgeData BridgeData;
};

// The way back, the last scene on top.
using SceneStack = std::vector<SceneInfo>;

}
