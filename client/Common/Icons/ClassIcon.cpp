/*
 * Shows a unit's class by using the enum value as an index into the sprite list, with an optional
 * tint by group.
 */
#include "client/Common/Icons/ClassIcon.h"

#include "base/Log.h"
#include "client/Common/Gauges/ColorCode.h"

namespace Vorn {

void ClassIcon::SetClass(ClassType type, bool setColor) {
  if (setColor) SetImageColor(type);
  // A value past the list only logs and leaves the old picture.
  if (std::size_t(type) < classSprites.size()) return SetImage(classSprites[std::size_t(type)]);
  base::Log::Warn("想定外のClassTypeが指定されています => " + base::EnumText(type));
}

void ClassIcon::SetImageColor(ClassType type) {
  if (hasColouredSprites || type < ClassType::Fighter || type > ClassType::OverForce) return;
  using Kind = ColorCode::ColorKind;
  // Relies on the enum's order: from Fighter up to just before Sniper is orange, from Sniper to
  // OverForce purple.
  image->SetColour(
      ColorCode::GetColor(type < ClassType::Sniper ? Kind::classIcon_Orange : Kind::classIcon_Purple));
}

}
