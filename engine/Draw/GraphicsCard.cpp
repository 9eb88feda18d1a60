/*
 * Collects the names of OpenGL objects that are no longer needed and deletes them together. Drop
 * may run on any thread and only queues a name under the lock; Sweep makes the OpenGL calls, so it
 * belongs on the thread that has the context. SetReady opens and ends the time in which names are
 * accepted.
 */
#include "engine/Draw/GraphicsCard.h"

#include <atomic>
#include <mutex>
#include <vector>

namespace engine {

namespace {

// Kept with each name because OpenGL numbers each kind separately: a texture and a buffer may both
// be 1.
enum class Kind { Texture, Framebuffer, Renderbuffer, Buffer, Layout };

struct Dropped {
  Kind kind;
  GLuint name;
};

std::atomic<bool> ready = false;

// Never destroyed: textures in static variables end later than anything else.
struct Yard {
  std::mutex mutex;
  std::vector<Dropped> names;
};
Yard& TheYard() {
  static auto* yard = new Yard;
  return *yard;
}

void Drop(Kind kind, GLuint name) {
  // Zero means that no object was ever made. Without a window there is no context to delete from.
  if (!name || !ready) return;
  std::lock_guard lock(TheYard().mutex);
  TheYard().names.push_back({kind, name});
}

}

bool GraphicsCard::IsReady() { return ready; }
void GraphicsCard::DropTexture(GLuint name) { Drop(Kind::Texture, name); }
void GraphicsCard::DropFramebuffer(GLuint name) { Drop(Kind::Framebuffer, name); }
void GraphicsCard::DropRenderbuffer(GLuint name) { Drop(Kind::Renderbuffer, name); }
void GraphicsCard::DropBuffer(GLuint name) { Drop(Kind::Buffer, name); }
void GraphicsCard::DropLayout(GLuint name) { Drop(Kind::Layout, name); }

void GraphicsCard::Sweep() {
  std::vector<Dropped> names;
  {
    std::lock_guard lock(TheYard().mutex);
    // Taking the whole queue at once frees the lock before the slow part, so other threads needn't
    // wait for OpenGL.
    names.swap(TheYard().names);
  }
  for (auto [kind, name] : names) {
    switch (kind) {
    case Kind::Texture: glDeleteTextures(1, &name); break;
    case Kind::Framebuffer: glDeleteFramebuffers(1, &name); break;
    case Kind::Renderbuffer: glDeleteRenderbuffers(1, &name); break;
    case Kind::Buffer: glDeleteBuffers(1, &name); break;
    case Kind::Layout: glDeleteVertexArrays(1, &name); break;
    }
  }
}

void GraphicsCard::SetReady(bool value) {
  // Names still waiting must go while the context stands.
  if (!value) Sweep();
  ready = value;
}

}
