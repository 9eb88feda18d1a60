/*
 * A texture with the framebuffer and stencil that drawing into it needs. They are made when Name
 * or Framebuffer first asks; Resize to another size drops them, and the next request makes them
 * anew.
 */
#include "engine/Draw/RenderTarget.h"

#include <algorithm>
#include <utility>

#include "engine/Draw/GraphicsCard.h"

namespace engine {

RenderTarget::~RenderTarget() { Release(); }

void RenderTarget::Release() {
  // The texture's name goes too: pictures that were drawn with the old size are over.
  GraphicsCard::DropTexture(std::exchange(name_, 0));
  GraphicsCard::DropFramebuffer(std::exchange(framebuffer_, 0));
  GraphicsCard::DropRenderbuffer(std::exchange(stencil_, 0));
}

void RenderTarget::Resize(int width, int height) {
  // A side of 0 would leave the framebuffer incomplete.
  width = std::max(1, width), height = std::max(1, height);
  if (width == width_ && height == height_) return;
  Release();
  width_ = width, height_ = height;
}

unsigned RenderTarget::Name() {
  Framebuffer();
  return name_;
}

// Building leaves the new framebuffer bound and the scissor test off; later calls only return the
// name.
unsigned RenderTarget::Framebuffer() {
  if (framebuffer_) return framebuffer_;
  glGenTextures(1, &name_);
  glBindTexture(GL_TEXTURE_2D, name_);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  // There are no smaller copies, which the default filter for shrinking would need.
  for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
  for (GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);

  glGenRenderbuffers(1, &stencil_);
  glBindRenderbuffer(GL_RENDERBUFFER, stencil_);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width_, height_);

  glGenFramebuffers(1, &framebuffer_);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, name_, 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, stencil_);
  // The scissor also limits glClear, so with it on, parts of the new picture could stay undefined.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  return framebuffer_;
}

}
