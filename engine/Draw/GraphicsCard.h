#pragma once

// What the renderer's own files share about the graphics card.

#include <epoxy/gl.h>

namespace engine {

class GraphicsCard {
public:
  // Whether a window stands, so that names mean something.
  static bool IsReady();
  // Objects that end on any thread leave their names here; the main thread gives them back once a frame.
  static void DropTexture(GLuint name);
  static void DropFramebuffer(GLuint name);
  static void DropRenderbuffer(GLuint name);
  static void DropBuffer(GLuint name);
  static void DropLayout(GLuint name);
  static void Sweep();

private:
  friend class Graphics;
  static void SetReady(bool ready);
};

}
