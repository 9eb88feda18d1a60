#pragma once

// What the card detail needs of its skin mode. The detail enters and leaves the mode; the mode fetches the
// character's skins, shows the panel, and previews the picks on the detail's figure.

#include <functional>

#include "engine/Core/Object.h"

namespace Vorn {

class CharacterCardDetail;

class CardSkinMode : public engine::Component {
public:
  // May be called again.
  virtual void Initialize(CharacterCardDetail& detail) = 0;
  // For the detail's card, with the loading overlay open. When the list stands: the detail's OnSkinListShown,
  // then the panel is shown, the overlay closed and `callback`, if any, called. A failure closes the overlay.
  virtual void Open(std::function<void()> callback) = 0;
  // The player goes back to the tabs: what wasn't saved is taken off the figure.
  virtual void OnCloseSkinPanelEvent() = 0;
  virtual void Hide() = 0;
  virtual bool IsOpen() const = 0;

  // For the tutorial, which acts for the player. An empty list has no first skin to press.
  virtual void PressFirstSkin() = 0;
  virtual void OnClickChangeSkin() = 0;
};

}
