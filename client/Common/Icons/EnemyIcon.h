#pragma once

#include "client/Common/Icons/IconBase.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// An enemy in a raid's list (parts/enemy-icon).
class EnemyIcon : public IconBase {
public:
  engine::Handle<engine::Label> bossFlag;
  BASE(IconBase)
  FIELDS(bossFlag)

  // All enemies share the template's picture.
  void SetEnemy(int64_t) {}
  void SetBoss(bool isBoss) { bossFlag->Owner().SetActive(isBoss); }

  void OnCreated() override { SetAttribute(IconAttribute::Image); }
};

}
