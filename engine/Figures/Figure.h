#pragma once

// A character made of flat parts on joints, moved by the clips of the animator on the same object. It stands
// upright on its object's place and faces whichever camera draws it. Which of its sides is seen follows from
// where the object's z axis points: away from the camera one sees the back, and turn=0,180,0 looks at it.
//
// Hair, scarf and coat are springs and need no keys. The blade's path shows as a crescent between the clip's
// events "swish" and "hit".
//
// Its marks are objects of their own, so that effects and extras can be put below them. "Position_Offset"
// and, below it, "Character1_Reference" lift the whole figure when they are moved.

#include <list>
#include <optional>

#include "engine/Draw/Mesh.h"
#include "engine/Figures/Pose.h"
#include "engine/Motion/Animator.h"
#include "engine/View/Visible.h"

namespace engine {

class Figure : public Visible, public PosePlayer {
public:
  // The animators on it and below it then play its form of the clips.
  void SetLook(std::shared_ptr<FigureLook> value);
  const std::shared_ptr<FigureLook>& GetLook() const { return look; }
  // Shown whatever the clips say: "joy", "sad" …; empty leaves it to them.
  void SetFace(std::string face);
  OPERATIONS(SetFace)
  // World or canvas units in one of the figure's: a piece is 900 high.
  float scale = 1;
  Colour colour;
  // The soft patch on the ground, and its size.
  bool hasShadow = true;
  float shadowSize = 1;
  BASE(Visible)
  FIELDS(look, scale, colour, hasShadow, shadowSize)

  // Parts of another look beside its own, see Attire.h.
  void Wear(std::shared_ptr<FigureLook> attire);
  void TakeOff(const std::shared_ptr<FigureLook>& attire);
  // Stands still for a moment, as after a blow, while its animator goes on.
  void Hold(float seconds) { held_ = seconds; }
  // The object of a mark; null for an unknown one.
  Object* Mark(std::string_view name) const;
  // Which side was last seen.
  FigureSide Side() const { return side_; }

  void Show(const Clip& clip, float seconds, bool isNew) override;
  void OnCreated() override { Dress(); }
  void OnLate() override;
  void OnFieldsWritten() override;
  void Paint(Painter& painter) override;

protected:
  std::shared_ptr<FigureLook> look;

private:
  // A part that hangs: its angle, speed and where its tip was.
  struct Spring {
    int bone = 0;
    const Stances::Trail* trail = nullptr;
    float angle = 0, speed = 0;
    std::optional<Vec2> tip;
  };
  // How the drawing order and the pictures differ from the usual.
  struct Words {
    std::string look, gaze, picture, order, far;
    bool operator==(const Words&) const = default;
  };

  void Dress();
  const FigureView& View() const { return look->View(side_); }
  const std::vector<Stances::Angle>* StanceOf(const Clip& clip) const;
  void Follow(float seconds);
  void Order();
  void AddParts(const FigureView& attire);
  // The attire's part on the figure's own bone; null where it has no such bone.
  const FigureView::Part* Borrow(const FigureView& attire, const FigureView::Part& part);
  void PlaceMarks();
  void Turn(const Object* eye);
  void Build();
  void AddCrescent();
  // From the parts' units to the object's: squashed, mirrored, y up.
  Vec2 OnPicture(Vec2 place) const;

  std::shared_ptr<FigureLook> worn_;
  std::string face_;
  std::shared_ptr<Stances> stances_;
  const Clip* clip_ = nullptr;
  std::optional<ClipPose> movement_;
  float seconds_ = 0, held_ = 0;
  // What the clip says now, where it glides from, and what is shown: settled, with everything that hangs.
  Pose now_, from_, shown_;
  const std::vector<Stances::Angle>* stance_ = nullptr;
  float glide_ = 0, gliding_ = 0;
  std::vector<Spring> springs_;
  Words words_;
  // Of the present side, in drawing order.
  std::vector<const FigureView::Part*> parts_;
  std::vector<std::shared_ptr<FigureLook>> attires_;
  std::list<FigureView::Part> borrowed_;
  FigureSide side_ = FigureSide::Front;
  std::vector<std::pair<std::size_t, Handle<Object>>> marks_;
  Handle<Object> lift_, reference_;
  // Who drew it last.
  Handle<Object> eye_;

  struct Batch {
    Mesh mesh;
    std::shared_ptr<Texture> texture;
  };
  std::vector<std::unique_ptr<Batch>> batches_;
  std::size_t used_ = 0;
  Mesh crescent_, shadow_;
  bool isStale_ = true, isOrdered_ = false;
};

}
