/*
 * Shows an alignment as a grey-tinted sprite, with the alignment's number as the index into the
 * sprite list.
 */
#pragma once

#include <vector>

#include "base/Log.h"
#include "client/Common/Gauges/ColorCode.h"
#include "client/Common/Icons/IconBase.h"

namespace Vorn {

// The emblem of a card's alignment (parts/alignment-icon).
class AlignmentIcon : public IconBase {
public:
  // The order matters: the sprite at index 2 is the one for alignment 2.
  std::vector<std::shared_ptr<engine::Sprite>> alignmentSprites;
  BASE(IconBase)
  FIELDS(alignmentSprites)

  void SetAlignment(int32_t alignment) {
    image->SetColour(ColorCode::GetColor(ColorCode::ColorKind::alignmentIcon_Gray));
    // A negative number becomes a huge one in the cast and fails this check too. The warning is
    // then logged and the sprite is left alone.
    if (std::size_t(alignment) < alignmentSprites.size()) return SetImage(alignmentSprites[alignment]);
    base::Log::Warn("想定外のAlignmentが指定されています => " + std::to_string(alignment));
  }

  void OnCreated() override { SetAttribute(IconAttribute::Image); }
};

}
