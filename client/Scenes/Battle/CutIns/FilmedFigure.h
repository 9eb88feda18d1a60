#pragma once

// Shows a unit's large figure on a canvas. The figure stands on a set of its own, far from the board, where a
// camera rig films it into a texture; `rawRect` shows that texture. The set is made for each shot.

#include "engine/Draw/RenderTarget.h"
#include "engine/Files/Template.h"
#include "engine/Ui/RawImage.h"

namespace Battle {
class Piece;
class Unit;
}

namespace Battle::UI {

class FilmedFigure : public engine::Component {
public:
  using Rig = std::shared_ptr<engine::Template>;

  engine::Handle<engine::RawImage> rawRect;
  FIELDS(rawRect)

  // Sized to `rawRect` for each shot. One is made when none was given.
  std::shared_ptr<engine::RenderTarget> TargetTexture;
  engine::Handle<engine::Object> modelParent, model, inherenceCamera;

  void OnDestroyed() override { EndShot(); }

  // Replaces the running shot. Without a model or a rig the picture stays empty.
  void Film(const Unit& unit, const std::string& motion, const Rig& rig);
  // An enemy, as it stands on the board, by a camera that plays "Take 001".
  void FilmEnemy(const Piece& enemy, float scale);
  // The filmed figure keeps this facial expression, whatever its clip would show.
  void SetFace(const std::string& face);
  // Destroys the model and the camera.
  void EndShot();

  // The rig that frames head and shoulders.
  static Rig CloseUpRig();

private:
  void BuildSet();
  void AddCamera(const Rig& rig);
};

// The name of a unit's alignment, as effects, the theme and the signs know it.
std::string AlignmentName(const Piece& piece);

}
