#pragma once

// Functions of higher modules that every scene calls. Whoever provides one sets it at the start; those
// that nobody sets do nothing.

#include <functional>

#include "base/Text.h"
#include "client/Sound/SoundId.h"

namespace Vorn {

struct FrameHooks {
  // Brings up whatever lasts as long as the program; only the first call does anything.
  std::function<void()> Initialize = [] {};

  // The layer of circles and chats that lies over the scenes.
  struct {
    // Creates it, hidden, at the program's start.
    std::function<void()> Initialize = [] {};
    // Binds it to the cameras of the scene that has just been created.
    std::function<void()> SetCameras = [] {};
    std::function<void(bool)> SetActiveOpenSceneButton = [](bool) {};
    // The music to return to when the layer closes.
    std::function<void(SoundId)> SetMainSound = [](SoundId) {};
    std::function<bool()> IsOpen = [] { return false; };
    // Nothing happens when it is closed already.
    std::function<void()> Close = [] {};
    // An open layer goes on where it was.
    std::function<void()> ActiveCanvas = [] {};
    std::function<void()> InactiveCanvas = [] {};
    std::function<void()> DefaultPrefabSetting = [] {};
  } Communication;

  // Purchases that were interrupted between the store and the server.
  struct PurchaseEvents {
    std::function<void()> Complete, Failure;
    // The server refused the receipt; the second argument completes the purchase in the store all the same.
    std::function<void(const base::Text& errorCode, const std::function<void()>& forceComplete)>
        ReceiptValidationFailed;
  };
  struct {
    std::function<bool()> HasPendingProduct = [] { return false; };
    std::function<void(PurchaseEvents)> RestorePurchase = [](PurchaseEvents) {};
  } Purchases;

  static FrameHooks& Get() {
    static FrameHooks hooks;
    return hooks;
  }
};

}
