/*
 * Packs letters row by row into a copy of the page in memory and sends the span of changed lines
 * to the card. Take hands out space that the caller fills; the next Name uploads it, so the pixels
 * must be written between the two calls.
 */
#include "engine/Draw/GlyphPage.h"

#include <algorithm>

#include "engine/Draw/GraphicsCard.h"

namespace engine {

// The whole page starts as changed: the first upload then covers the new texture's undefined
// texels with zeros.
GlyphPage::GlyphPage() : Texture(Side, Side), letters_(std::size_t(Stride) * Side), changedHigh_(Side) {}

GlyphPage::Room GlyphPage::Take(int width, int height) {
  // The spare column and row keep linear filtering from mixing in the next letter.
  ++width, ++height;
  if (nextX_ + width > Side) rowY_ += rowHeight_, rowHeight_ = 0, nextX_ = 0;
  if (width > Side || rowY_ + height > Side) return {0, 0, nullptr};
  Room room{nextX_, rowY_, &letters_[std::size_t(rowY_) * Stride + std::size_t(nextX_) * 2]};
  nextX_ += width;
  rowHeight_ = std::max(rowHeight_, height);
  // Equal bounds mean that no lines wait, so the old bounds mustn't be merged in.
  bool isClean = changedLow_ == changedHigh_;
  changedLow_ = isClean ? room.y : std::min(changedLow_, room.y);
  changedHigh_ = isClean ? room.y + height : std::max(changedHigh_, room.y + height);
  return room;
}

unsigned GlyphPage::Name() {
  if (!name_) {
    glGenTextures(1, &name_);
    glBindTexture(GL_TEXTURE_2D, name_);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RG8, Side, Side, 0, GL_RG, GL_UNSIGNED_BYTE, nullptr);
    for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
      glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    }
    for (GLenum wrap : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
      glTexParameteri(GL_TEXTURE_2D, wrap, GL_CLAMP_TO_EDGE);
  }
  if (changedLow_ < changedHigh_) {
    glBindTexture(GL_TEXTURE_2D, name_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, changedLow_, Side, changedHigh_ - changedLow_, GL_RG,
                    GL_UNSIGNED_BYTE, &letters_[std::size_t(changedLow_) * Stride]);
    changedLow_ = changedHigh_ = 0;
  }
  return name_;
}

}
