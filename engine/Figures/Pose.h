#pragma once

// The angles of a figure's joints at one moment. A clip gives the angles of weapon and feet against the
// ground; Settle turns them into angles of the hands and feet, and lowers the body until it stands.

#include <string>
#include <vector>

#include "engine/Figures/FigureLook.h"
#include "engine/Figures/Stances.h"
#include "engine/Motion/Clip.h"

namespace engine {

struct Joint {
  // Degrees clockwise against the parent; units; width and height as factors.
  float angle = 0;
  Vec2 shift{0, 0};
  Vec2 size{1, 1};
};

struct Pose {
  // One for each of the view's bones.
  std::vector<Joint> joints;
  // Percent taller and thinner, with the feet on the ground.
  float squash = 0;

  void Settle(const FigureView& view);
  // The way from one pose to another, by the short turns.
  static Pose Between(const Pose& from, const Pose& to, float share);

  // Where a joint lies, and its angle against the picture.
  struct Place {
    Vec2 joint{0, 0};
    float angle = 0;
    // A point that is counted from the joint.
    Vec2 At(Vec2 point) const;
  };
  Place Locate(const FigureView& view, int bone) const;
};

// A clip, its names looked up once for one figure.
class ClipPose {
public:
  ClipPose(const Clip& clip, const FigureView& view, const std::vector<Stances::Angle>* stance);
  Pose At(float seconds) const;

private:
  struct Row {
    const Clip::Row* row;
    // -1 for the squash.
    int bone;
    int number;
  };
  std::vector<Row> rows_;
  Pose stance_;
};

}
