#include "engine/Draw/Card.h"

#include <atomic>
#include <mutex>
#include <vector>

namespace engine {

namespace {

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
  if (!name || !ready) return;
  std::lock_guard lock(TheYard().mutex);
  TheYard().names.push_back({kind, name});
}

}

bool Card::IsReady() { return ready; }
void Card::DropTexture(GLuint name) { Drop(Kind::Texture, name); }
void Card::DropFramebuffer(GLuint name) { Drop(Kind::Framebuffer, name); }
void Card::DropRenderbuffer(GLuint name) { Drop(Kind::Renderbuffer, name); }
void Card::DropBuffer(GLuint name) { Drop(Kind::Buffer, name); }
void Card::DropLayout(GLuint name) { Drop(Kind::Layout, name); }

void Card::Sweep() {
  std::vector<Dropped> names;
  {
    std::lock_guard lock(TheYard().mutex);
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

void Card::SetReady(bool value) {
  if (!value) Sweep();
  ready = value;
}

}
