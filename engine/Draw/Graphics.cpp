/*
 * Turns draw lists into OpenGL calls and carries pictures between targets. Draw builds the list
 * for its view, clears if asked, uploads the corners when they are newer than the card's, then
 * sets clip, mask, blend and shader for each call. Blit goes through Draw with a single quad,
 * while Copy and Read work on framebuffers directly. Colours in a target are multiplied by their
 * alpha, which clearing, blending and reading back all rely on. The window's size and the call
 * count are shared state, so Open must come first.
 */
#include "engine/Draw/Graphics.h"

#include <algorithm>
#include <cstddef>

#include <glm/matrix.hpp>

#include "engine/Draw/GraphicsCard.h"
#include "engine/Draw/Program.h"

namespace engine {

namespace {

Vec2 screen(0, 0);
int calls = 0;

Vec2 SizeOf(const RenderTarget* target) { return target ? Vec2(target->Width(), target->Height()) : screen; }

struct Area {
  int x, y, width, height;
};
// Rounds the edges, not the size, so that neighbouring parts meet without a gap or overlap: halves
// of a target 1001 pixels wide become 0 to 501 and 501 to 1001.
Area PartOf(const View& view) {
  Vec2 size = SizeOf(view.target.get());
  Vec2 low = glm::round(view.part.low * size), high = glm::round(view.part.high * size);
  return {int(low.x), int(low.y), int(high.x - low.x), int(high.y - low.y)};
}

void Bind(RenderTarget* target) { glBindFramebuffer(GL_FRAMEBUFFER, target ? target->Framebuffer() : 0); }

void SetBlend(Blend blend) {
  glEnable(GL_BLEND);
  switch (blend) {
  // The source's colour is already multiplied by its alpha, hence GL_ONE and not GL_SRC_ALPHA.
  case Blend::Normal: return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  case Blend::Add: return glBlendFunc(GL_ONE, GL_ONE);
  // Gives source * target + target * (1 - alpha), so a clear source leaves the target as it was.
  // The target's own alpha is kept.
  case Blend::Multiply: return glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
  case Blend::Screen: return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);
  case Blend::Replace: return glDisable(GL_BLEND);
  }
}

// The stencil counts the masks around each pixel.
void SetMask(int masks, MaskStep step) {
  if (step == MaskStep::None) {
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    if (!masks) return glDisable(GL_STENCIL_TEST);
    glEnable(GL_STENCIL_TEST);
    // Only pixels inside all the open masks have this count.
    glStencilFunc(GL_EQUAL, masks, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    return;
  }
  bool opens = step == MaskStep::Open;
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  glEnable(GL_STENCIL_TEST);
  // With one mask around it, a new mask raises 1 to 2 where it draws; closing it finds the 2 and
  // lowers it to 1 again. The test keeps triangles that overlap within one mask from counting
  // twice.
  glStencilFunc(GL_EQUAL, opens ? masks : masks + 1, 0xFF);
  glStencilOp(GL_KEEP, GL_KEEP, opens ? GL_INCR : GL_DECR);
}

// Figures that overlap in depth each need their own texture in turn. Beyond so many batches, neighbours that
// differ in nothing else go out in one call; that shader costs more for each pixel.
constexpr std::size_t CrowdedBatches = 48;

bool CanJoin(const DrawList::Batch& first, const DrawList::Batch& other) {
  auto isPlain = [](auto& batch) {
    return !batch.material && batch.maskStep == MaskStep::None &&
           !(batch.texture && batch.texture->HoldsGlyphs());
  };
  return isPlain(first) && isPlain(other) && first.clip == other.clip && first.masks == other.masks;
}

}

Vec2 View::Pixels() const {
  Area area = PartOf(*this);
  return {area.width, area.height};
}

Vec3 View::ToScreen(Vec3 world) const {
  Vec4 clip = matrix * Vec4(world, 1);
  Area area = PartOf(*this);
  // Without perspective the distance is the depth between the planes, from -1 to 1.
  bool isFlat = matrix[0].w == 0 && matrix[1].w == 0 && matrix[2].w == 0;
  // From -1..1 to 0..1 to pixels: 0 lands in the middle of the part. The tiny divisor stands in
  // for a w of zero, at the camera's own plane.
  Vec2 at = (Vec2(clip) / (clip.w == 0 ? 1e-6f : clip.w) * 0.5f + 0.5f) * Vec2(area.width, area.height);
  return {at.x + float(area.x), at.y + float(area.y), isFlat ? clip.z : clip.w};
}

Vec3 View::ToWorld(Vec3 pixels) const {
  Area area = PartOf(*this);
  // An empty part counts as one pixel, to avoid dividing by zero.
  Vec2 at = (Vec2(pixels) - Vec2(area.x, area.y)) / Vec2(std::max(area.width, 1), std::max(area.height, 1));
  at = at * 2.0f - 1.0f;
  bool isFlat = matrix[0].w == 0 && matrix[1].w == 0 && matrix[2].w == 0;
  Mat4 back = glm::inverse(matrix);
  if (isFlat) return Vec3(back * Vec4(at, pixels.z, 1));
  // The point lies on the ray between two depths; its w, the distance, grows evenly along it.
  Vec4 near = back * Vec4(at, -1, 1), far = back * Vec4(at, 1, 1);
  Vec3 from = Vec3(near) / near.w, to = Vec3(far) / far.w;
  float nearDistance = (matrix * Vec4(from, 1)).w, farDistance = (matrix * Vec4(to, 1)).w;
  // With planes at distances 1 and 101, a distance of 51 gives 0.5, halfway along. Distances
  // outside the planes extend the same line.
  return from + (to - from) * ((pixels.z - nearDistance) / (farDistance - nearDistance));
}

void Graphics::Upload(DrawList& list) {
  // Made once for each list. The layout remembers the buffer by name, so later uploads can replace
  // the contents without describing the fields again.
  if (!list.buffer_) {
    glGenBuffers(1, &list.buffer_);
    glGenVertexArrays(1, &list.layout_);
    glBindVertexArray(list.layout_);
    glBindBuffer(GL_ARRAY_BUFFER, list.buffer_);
    using Corner = DrawList::Corner;
    auto field = [](GLuint place, GLint count, GLenum type, std::size_t offset) {
      glEnableVertexAttribArray(place);
      // Whole numbers are normalised: a byte of 255 reaches the shader as 1.
      glVertexAttribPointer(place, count, type, type != GL_FLOAT, sizeof(Corner),
                            reinterpret_cast<void*>(offset));
    };
    field(0, 3, GL_FLOAT, offsetof(Corner, x));
    field(1, 2, GL_FLOAT, offsetof(Corner, uv));
    field(2, 4, GL_UNSIGNED_BYTE, offsetof(Corner, colour));
    field(3, 4, GL_UNSIGNED_BYTE, offsetof(Corner, light));
    field(4, 2, GL_UNSIGNED_SHORT, offsetof(Corner, local));
    field(5, 4, GL_UNSIGNED_SHORT, offsetof(Corner, frame));
  }
  glBindBuffer(GL_ARRAY_BUFFER, list.buffer_);
  auto& corners = list.corners_;
  // Remembers which build the card holds, so that Draw can skip the upload while the list is
  // unchanged.
  list.uploaded_ = list.Builds();
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof corners[0]), corners.data(),
               GL_STREAM_DRAW);
}

void Graphics::Prepare(const View& view, DrawList& list) {
  Area area = PartOf(view);
  list.Build(view.matrix, {{area.x, area.y}, {area.x + area.width, area.y + area.height}});
}

void Graphics::Draw(const View& view, DrawList& list) {
  Area area = PartOf(view);
  // An empty part isn't even cleared.
  if (area.width <= 0 || area.height <= 0) return;
  Prepare(view, list);
  // Textures that are new go to the card first: that may bind other targets.
  for (auto& batch : list.batches_) (batch.texture ? batch.texture : Texture::White())->Name();
  Bind(view.target.get());
  glViewport(area.x, area.y, area.width, area.height);
  if (view.clear) {
    Colour c = *view.clear;
    // glClear ignores the viewport; without the scissor it would wipe the whole target.
    glEnable(GL_SCISSOR_TEST);
    glScissor(area.x, area.y, area.width, area.height);
    // The colour mask applies to clearing too.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
  }
  if (list.uploaded_ != list.Builds()) Upload(list);
  // Comes after the clearing, so an empty list still leaves a cleared picture.
  if (list.batches_.empty()) return;
  glBindVertexArray(list.layout_);
  std::span<const DrawList::Batch> batches = list.batches_;
  bool isCrowded = batches.size() > CrowdedBatches;
  while (!batches.empty()) {
    auto& batch = batches.front();
    std::array<Program::Run, Program::MostRuns> runs;
    std::size_t count = 0;
    // The first batch always goes in; others follow only in a crowded list, up to MostRuns. Each
    // run notes its texture and the corner where it ends, so the runs' order is the drawing order.
    do {
      auto& next = batches[count];
      runs[count++] = {(next.texture ? next.texture : Texture::White()).get(),
                       GLint(next.first + next.count)};
    } while (isCrowded && count < std::min(runs.size(), batches.size()) && CanJoin(batch, batches[count]));
    batches = batches.subspan(count);
    Texture& texture = *runs[0].texture;
    if (batch.clip) {
      glEnable(GL_SCISSOR_TEST);
      Vec2 low = batch.clip->low, size = batch.clip->Size();
      // The clip counts from the part's corner, the scissor from the target's.
      glScissor(area.x + int(low.x), area.y + int(low.y), int(size.x), int(size.y));
    } else {
      glDisable(GL_SCISSOR_TEST);
    }
    SetMask(batch.masks, batch.maskStep);
    SetBlend(batch.material ? batch.material->blend : Blend::Normal);
    if (count > 1) {
      Program::Of(nullptr, {.joinsRuns = true}).Use(std::span(runs).first(count));
    } else {
      Program::Of(batch.material.get(), {batch.maskStep != MaskStep::None, texture.HoldsGlyphs()})
          .Use(batch.material.get(), texture, SizeOf(view.target.get()));
    }
    // One range covers all the joined runs, so their corners must follow one another without gaps
    // in the buffer.
    glDrawArrays(GL_TRIANGLES, GLint(batch.first), runs[count - 1].end - GLint(batch.first));
    ++calls;
  }
  // Leaves colour writes on and the stencil test off for whatever draws next.
  SetMask(0, MaskStep::None);
}

void Graphics::Blit(const std::shared_ptr<Texture>& source, const std::shared_ptr<RenderTarget>& target,
                    const std::shared_ptr<Material>& material) {
  static Mesh whole = [] {
    Mesh mesh;
    // With the view's identity matrix, -1 to 1 spans the whole target.
    mesh.AddQuad({{-1, -1}, {1, 1}}, {{0, 0}, {1, 1}});
    return mesh;
  }();
  // What was there is gone, whatever the material's alpha.
  DrawList list;
  list.Add({.mesh = &whole, .texture = source, .material = material});
  Draw({.target = target, .clear = Colour{0, 0, 0, 0}}, list);
}

void Graphics::Copy(const std::shared_ptr<RenderTarget>& from, RenderTarget& to) {
  Vec2 size = SizeOf(from.get());
  to.Resize(int(size.x), int(size.y));
  // Both names are fetched before binding, so nothing bound while fetching them can disturb the
  // copy.
  GLuint target = to.Framebuffer(), source = from ? from->Framebuffer() : 0;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
  // A scissor left by the last batch would cut the copy.
  glDisable(GL_SCISSOR_TEST);
  GLint width = to.Width(), height = to.Height();
  glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

Pixels Graphics::Read(const std::shared_ptr<RenderTarget>& target) {
  Vec2 size = SizeOf(target.get());
  Pixels pixels{int(size.x), int(size.y), {}};
  std::size_t stride = std::size_t(pixels.width) * 4;
  pixels.data.resize(stride * pixels.height);
  Bind(target.get());
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data.data());
  // OpenGL delivers the lowest row first; this puts the top row first. The middle row of an odd
  // height stays where it is.
  for (int y = 0; y < pixels.height / 2; ++y) {
    auto row = pixels.data.begin() + std::ptrdiff_t(y * stride);
    auto other = pixels.data.begin() + std::ptrdiff_t((pixels.height - 1 - y) * stride);
    std::swap_ranges(row, row + std::ptrdiff_t(stride), other);
  }
  for (std::size_t i = 0; i < pixels.data.size(); i += 4) {
    uint8_t* p = &pixels.data[i];
    // What the window shows is covered whole, even where a picture left its alpha lower.
    if (!target) p[3] = 255;
    // Divides the alpha out again, rounding to the nearest: 64 at alpha 128 becomes (16320 + 64) /
    // 128 = 128. Zero can't be divided by and 255 changes nothing. The limit catches colours
    // brighter than their alpha.
    if (p[3] == 0 || p[3] == 255) continue;
    for (int c = 0; c < 3; ++c) p[c] = uint8_t(std::min(255, (p[c] * 255 + p[3] / 2) / p[3]));
  }
  return pixels;
}

Vec2 Graphics::ScreenSize() { return screen; }
int Graphics::Calls() { return calls; }

void Graphics::Open(Vec2 pixels) {
  GraphicsCard::SetReady(true);
  Resize(pixels);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
}

void Graphics::Resize(Vec2 pixels) { screen = pixels; }

void Graphics::EndFrame() {
  calls = 0;
  GraphicsCard::Sweep();
}

void Graphics::Close() {
  // Programs go first, while the card still counts as ready.
  Program::Close();
  GraphicsCard::SetReady(false);
}

}
