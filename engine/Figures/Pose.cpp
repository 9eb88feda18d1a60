/*
 * Works out where a figure's joints lie at one moment of a clip. ClipPose resolves the names of
 * the clip's rows to bones once, and At then adds the rows' values to the stance. That sum still
 * holds the angles of weapon and feet against the ground, so Settle has to run on it before Locate
 * gives true places. Settle takes those angles as ground angles and overwrites them, so it may run
 * only once on a pose.
 */
#include "engine/Figures/Pose.h"

#include <algorithm>
#include <cmath>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace engine {

namespace {

// What clips turn against the ground. A fist turns with its weapon, whose own angle stays 0.
constexpr std::string_view AgainstGround[] = {"weapon", "foot_far", "foot_near"};

// The index is the `number` that Number() takes, so the order here and the cases there belong
// together.
constexpr std::string_view Suffixes[] = {"", ".x", ".y", ".w", ".h"};

float& Number(Joint& joint, int number) {
  return number == 0 ? joint.angle : number < 3 ? joint.shift[number - 1] : joint.size[number - 3];
}

float ShortTurn(float degrees) { return std::remainder(degrees, 360.0f); }

}

Vec2 Pose::Place::At(Vec2 point) const {
  float turn = glm::radians(angle), sine = std::sin(turn), cosine = std::cos(turn);
  return joint + Vec2(point.x * cosine - point.y * sine, point.x * sine + point.y * cosine);
}

Pose::Place Pose::Locate(const FigureView& view, int bone) const {
  if (bone < 0) return {};
  const Joint& joint = joints[std::size_t(bone)];
  Place parent = Locate(view, view.bones[std::size_t(bone)].parent);
  return {parent.At(view.bones[std::size_t(bone)].joint + joint.shift), parent.angle + joint.angle};
}

void Pose::Settle(const FigureView& view) {
  for (auto name : AgainstGround) {
    int bone = view.FindBone(name);
    if (bone < 0) continue;
    float angle = std::exchange(joints[std::size_t(bone)].angle, 0.0f);
    int turned = name == "weapon" ? view.bones[std::size_t(bone)].parent : bone;
    // With 10 wanted against the ground and a parent that stands at 25, the joint gets -15.
    joints[std::size_t(turned)].angle = angle - Locate(view, view.bones[std::size_t(turned)].parent).angle;
  }
  if (view.soles.empty()) return;
  // y runs down, so the lowest sole has the greatest y. The clip's own height is taken out for
  // measuring: with a lift of -30 and the lowest sole at 12 the root gets -42, which leaves that
  // sole at -30.
  float& height = joints[0].shift.y;
  float lift = std::exchange(height, 0.0f), lowest = -INFINITY;
  for (auto& sole : view.soles) {
    lowest = std::max(lowest, Locate(view, int(sole.bone)).At(sole.place).y + sole.radius);
  }
  height = lift - lowest;
}

Pose Pose::Between(const Pose& from, const Pose& to, float share) {
  if (share >= 1 || from.joints.size() != to.joints.size()) return to;
  Pose pose = to;
  for (std::size_t i = 0; i < to.joints.size(); ++i) {
    const Joint &a = from.joints[i], &b = to.joints[i];
    // From 350 to 10 the difference of -340 becomes 20, so half way is 360 and not 180.
    pose.joints[i] = {a.angle + ShortTurn(b.angle - a.angle) * share, glm::mix(a.shift, b.shift, share),
                      glm::mix(a.size, b.size, share)};
  }
  pose.squash = from.squash + (to.squash - from.squash) * share;
  return pose;
}

// Keeps pointers to the clip's rows, so the clip must outlive it.
ClipPose::ClipPose(const Clip& clip, const FigureView& view, const std::vector<Stances::Angle>* stance) {
  stance_.joints.resize(view.bones.size());
  if (stance) {
    for (auto& angle : *stance) {
      int bone = view.FindBone(angle.bone);
      if (bone >= 0) stance_.joints[std::size_t(bone)].angle = angle.degrees;
    }
  }
  for (auto& row : clip.rows) {
    if (!row.count || row.name.find(':') != row.name.npos) continue;
    if (row.name == "squash") rows_.push_back({&row, -1, 0});
    for (int number = 0; number < 5; ++number) {
      auto suffix = Suffixes[number];
      // The empty suffix fits every name: "head.x" is looked up as a bone of that name first, then
      // as "head" with number 1.
      if (!row.name.ends_with(suffix)) continue;
      int bone = view.FindBone(std::string_view(row.name).substr(0, row.name.size() - suffix.size()));
      if (bone >= 0) rows_.push_back({&row, bone, number});
    }
  }
}

Pose ClipPose::At(float seconds) const {
  Pose pose = stance_;
  for (auto& [row, bone, number] : rows_) {
    float value = row->NumbersAt(seconds).x;
    if (bone < 0) {
      pose.squash += value;
    } else {
      // Widths and heights are written in percent.
      Number(pose.joints[std::size_t(bone)], number) += number < 3 ? value : value / 100;
    }
  }
  return pose;
}

}
