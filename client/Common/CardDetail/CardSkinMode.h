#pragma once

// What the card detail needs of its skin mode. The detail enters and leaves the mode; the mode fetches the
// character's skins, shows the panel, and previews the picks on the detail's figure.

#include "engine/Core/Object.h"

namespace Vorn {

class CharacterCardDetail;

class CardSkinMode : public engine::Component {
public:
  // May be called again.
  virtual void Initialize(CharacterCardDetail& detail) = 0;
  // Fetches the skins of the detail's card. Once the list is there, the mode calls the detail's
  // OnSkinListShown and shows the panel. False after a failure.
  virtual engine::Routine<bool> Open() = 0;
  // The player goes back to the tabs. The figure wears its saved skins again.
  virtual void OnCloseSkinPanelEvent() = 0;
  virtual void Hide() = 0;
  virtual bool IsOpen() const = 0;

  // The tutorial presses these for the player. The first does nothing when the list is empty.
  virtual void PressFirstSkin() = 0;
  virtual void OnClickChangeSkin() = 0;
};

}
