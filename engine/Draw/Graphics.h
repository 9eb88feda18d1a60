#pragma once

// The way from lists to pixels. Works from the moment a Window stands, on the main thread. The window without
// a display draws the same pixels as the visible one.

#include <memory>
#include <optional>

#include "engine/Draw/DrawList.h"
#include "engine/Draw/RenderTarget.h"

namespace engine {

// What a camera sees and where it draws it. There is no depth buffer: the list's order decides.
struct View {
  // From the list's space to the picture: the camera's projection times its view. Use glm's left-handed forms
  // (orthoLH, perspectiveLH): y up, z into the screen.
  Mat4 matrix{1};
  // None is the window.
  std::shared_ptr<RenderTarget> target;
  // The part of the target that is drawn, as fractions.
  Rect part{{0, 0}, {1, 1}};
  // None leaves what is there.
  std::optional<Colour> clear;

  Vec2 Pixels() const;
  // Pixels of the target from its lower left corner, and the distance along the view; negative behind the
  // camera.
  Vec3 ToScreen(Vec3 world) const;
  // The point that lies under those pixels at that distance.
  Vec3 ToWorld(Vec3 screen) const;
};

class Graphics {
public:
  static void Draw(const View& view, DrawList& list);
  // Puts the list's triangles together ahead of its drawing.
  static void Prepare(const View& view, DrawList& list);

  // Passes after a camera's picture: draws `source` through a material over the whole target (none: the
  // window). The shader reads the source as its own texture.
  static void Blit(const std::shared_ptr<Texture>& source, const std::shared_ptr<RenderTarget>& target,
                   const std::shared_ptr<Material>& material = nullptr);
  // Copies what has been drawn so far into `to`, which takes its size.
  static void Copy(const std::shared_ptr<RenderTarget>& from, RenderTarget& to);
  // The picture as it stands now, none being the window.
  static Pixels Read(const std::shared_ptr<RenderTarget>& target = nullptr);

  // The window's size in pixels.
  static Vec2 ScreenSize();
  // Draw calls since the window last showed a picture.
  static int Calls();

private:
  friend class Window;
  static void Upload(DrawList& list);
  static void Open(Vec2 pixels);
  static void Resize(Vec2 pixels);
  static void EndFrame();
  static void Close();
};

}
