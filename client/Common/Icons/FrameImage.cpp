/*
 * Swaps an icon's frame sprite, either by kind, through a map built once at creation, or by plain
 * position in the list. Later changes to the list show only through the position.
 */
#include "client/Common/Icons/FrameImage.h"

#include "base/Format.h"
#include "base/Log.h"

namespace Vorn {

void FrameImage::OnCreated() {
  auto& kinds = base::EnumEntries<FrameKind>;
  if (!IsMatchCount()) {
    return base::Log::Warn(base::Format("想定している種類と設定されている数が一致していません => {0} / {1}",
                                        frameSprites.size(), kinds.size()));
  }
  // Pairs by order, not by enum value: Rarity2 is 32 but takes frameSprites[2].
  for (std::size_t i = 0; i < kinds.size(); ++i) frameSpriteDictionary_[kinds[i].value] = frameSprites[i];
}

void FrameImage::SetEnable(FrameKind frameKind) {
  if (!IsMatchCount()) return frameImage->SetSprite(defaultSprite);
  auto found = frameSpriteDictionary_.find(frameKind);
  if (found != frameSpriteDictionary_.end()) frameImage->SetSprite(found->second);
}

void FrameImage::SetEnable(int32_t index) {
  // A negative index becomes huge as an unsigned number, so it also gets the default.
  frameImage->SetSprite(Has(index) ? frameSprites[index] : defaultSprite);
}

void FrameImage::SetFrame(std::vector<Sprite> sprites) {
  if (sprites.size() == frameSprites.size()) frameSprites = std::move(sprites);
}

void FrameImage::SetFrame(Sprite sprite, int32_t index) {
  if (Has(index)) frameSprites[index] = std::move(sprite);
}

}
