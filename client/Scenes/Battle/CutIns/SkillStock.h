#pragma once

// What a chain has added up to: a sign for each skill in it, and its total damage.

#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Label.h"

namespace Vorn {
class ClassIcon;
}

namespace Battle {

class Unit;

class SkillStockNode : public engine::Component {
public:
  engine::Handle<Vorn::ClassIcon> classIcon;
  FIELDS(classIcon)

  void Setup(const Unit& unit);
};

// Hidden while it is empty.
class SkillStock : public engine::Component {
public:
  engine::Handle<SkillStockNode> skillStockNodeOrigin;
  // Nodes go to the two in turn.
  engine::Handle<engine::Object> nodeParent1, nodeParent2;
  engine::Handle<engine::Label> comboText;
  FIELDS(skillStockNodeOrigin, nodeParent1, nodeParent2, comboText)

  void AddNode(const Unit* unit);
  void ClearNode();

private:
  int32_t comboCount = 0;
};

class SkillGroupCutIn : public engine::Component {
public:
  engine::Handle<engine::CanvasGroup> canvasGroup, cutInCanvasGroup, textCanvasGroup;
  engine::Handle<engine::Label> totalDamageText;
  FIELDS(canvasGroup, cutInCanvasGroup, textCanvasGroup, totalDamageText)

  // Shows the banner, counts up, and hides it again.
  void TweenStart(int32_t totalDamage);
  void SetTotalDamge(int32_t totalDamage);
};

}
