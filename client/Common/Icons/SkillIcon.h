#pragma once

#include "client/Common/Icons/IconBase.h"

namespace Vorn {

// The picture of a skill (parts/skill-icon).
class SkillIcon : public IconBase {
public:
  // Not in use; the picture comes from SetSkill.
  std::vector<std::shared_ptr<engine::Sprite>> sprites;
  BASE(IconBase)
  FIELDS(sprites)

  void SetSkill(std::shared_ptr<engine::Sprite> sprite) { SetImage(std::move(sprite)); }

  void OnCreated() override { SetAttribute(IconAttribute::Image); }
};

}
