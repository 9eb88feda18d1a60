/*
 * Turns a camera's settings and its object's place into a View, on which the conversions between
 * screen and world and the check for changes rest. It also reads layer lists from text and finds
 * the main camera.
 */
#include "engine/View/Camera.h"

#include <cmath>

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/Core/Loop.h"
#include "engine/Files/LayerNames.h"

namespace engine {

void FieldText<Layers>::Read(Layers& value, std::string_view text, const FieldContext&) {
  value.bits = text == "all" ? ~uint32_t(0) : 0;
  if (text == "all") return;
  // Each name adds its bits, and an empty text leaves none set. Spaces around a comma stay part of
  // the name.
  while (!text.empty()) {
    auto end = text.find(',');
    value.bits |= Layers::Only(LayerNamed(text.substr(0, end))).bits;
    text = end == text.npos ? "" : text.substr(end + 1);
  }
}

Camera::Camera() = default;
Camera::~Camera() = default;

void Camera::OnCreated() {
  if (picture.x > 0 && picture.y > 0 && !target)
    target = std::make_shared<RenderTarget>(int(picture.x), int(picture.y));
}

View Camera::Look() const {
  View view{.target = target, .part = {Vec2(part.x, part.y), Vec2(part.x + part.z, part.y + part.w)}};
  if (clears) view.clear = background;
  Vec2 pixels = view.Pixels();
  float aspect = pixels.y > 0 ? pixels.x / pixels.y : 1;
  // Made of position and rotation alone, so the object's scale doesn't alter the view.
  Mat4 place = glm::translate(Mat4(1), Owner().Position()) * glm::mat4_cast(Owner().Rotation());
  Mat4 lens = projection == Projection::Perspective
                  ? glm::perspectiveLH(glm::radians(fieldOfView), aspect, nearest, farthest)
                  : glm::orthoLH(-height * aspect / 2, height * aspect / 2, -height / 2, height / 2, nearest,
                                 farthest);
  view.matrix = lens * glm::inverse(place);
  return view;
}

// The z of the result is the distance along the camera's forward axis, below 0 behind it, and not
// the matrix's depth.
Vec3 Camera::ToScreen(Vec3 world) const {
  Vec3 forward = Owner().Rotation() * Vec3(0, 0, 1);
  return {Vec2(Look().ToScreen(world)), glm::dot(world - Owner().Position(), forward)};
}

// With planes at 0 and 100, a flat view's distance of 50 becomes 0 and 100 becomes 1.
Vec3 Camera::ToWorld(Vec3 screen) const {
  // Without perspective the view counts depth from -1 to 1 between its planes.
  if (projection == Projection::Flat) screen.z = (2 * screen.z - farthest - nearest) / (farthest - nearest);
  return Look().ToWorld(screen);
}

// Stores what it compares, so a change is reported once: a second call with nothing altered
// returns false.
bool Camera::TakeChange() {
  View now = Look();
  bool isSame = now.matrix == look_.matrix && now.target == look_.target && now.part == look_.part &&
                now.clear == look_.clear && layers == seenLayers_ && order == seenOrder_;
  look_ = std::move(now), seenLayers_ = layers, seenOrder_ = order;
  return !isSame;
}

base::Event<Camera&, const View&>& Camera::AnyDrawn() {
  static base::Event<Camera&, const View&> event;
  return event;
}

Camera* Camera::Main() {
  // The first active camera with the tag wins, whatever its order. Else it is the one with the
  // lowest order among those without a target, the first found on a tie, or null.
  Camera* lowest = nullptr;
  for (Camera* camera : Loop::FindAll<Camera>()) {
    if (!camera->IsActive()) continue;
    if (camera->Owner().tag == "MainCamera") return camera;
    if (!camera->target && (!lowest || camera->order < lowest->order)) lowest = camera;
  }
  return lowest;
}

}
