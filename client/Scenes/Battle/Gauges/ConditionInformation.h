#pragma once

// How the battle stands: the head line with enemies or boss, time and life, and the player's resources.

#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Battle {

// One heart.
class Life : public engine::Component {
public:
  void SetLifeActive(bool isAlive);

  engine::Handle<engine::Image> lifeImage, breakImage;
  FIELDS(lifeImage, breakImage)
};

// Five hearts, and the number when there are more.
class LifeCountUI : public engine::Component {
public:
  void SetLifeCount(int32_t count);

  engine::Handle<engine::Object> overFiveRoot;
  std::vector<engine::Handle<Battle::Life>> lifeCount;
  engine::Handle<engine::Label> lifeCountText;
  FIELDS(overFiveRoot, lifeCount, lifeCountText)

private:
  int32_t shown_ = 0;
};

class ConditionInformation : public engine::Component {
public:
  void SetInformationEnable(bool isBoss);
  void UpdateInformation();
  void UpdateBossInformation(int32_t timerSec, int32_t bossHp, int32_t bossHpMax);

  engine::Handle<engine::Object> enemyCountRoot, bossHpRoot, timerRoot;
  engine::Handle<engine::Label> enemyCountCurrent, bossHpParcent, timerText, bossName;
  engine::Handle<LifeCountUI> lifeCount;
  engine::Handle<engine::Image> bossHpGauge;
  FIELDS(enemyCountRoot, enemyCountCurrent, lifeCount, bossHpRoot, bossHpGauge, bossHpParcent, timerRoot,
         timerText, bossName)
};

}

namespace Battle::UI {

// Follows the battle by itself. The battle counts resources in thousandths; this shows whole ones.
class ResourcesGauge : public engine::Component {
public:
  void SetColor(int32_t memberNo);

  engine::Handle<engine::Label> currentText, maxText;
  // `intervalGauge` is the way to the next resource.
  engine::Handle<engine::Image> currentGaugeFill, currentGauge, intervalGauge;
  FIELDS(currentText, maxText, currentGaugeFill, currentGauge, intervalGauge)

  void OnFrame() override;

private:
  int32_t maxResourcesCount = -1, maxResourcesCountInt = 0;
};

}
