#include "client/Scenes/Battle/CutIns/SkillStock.h"

#include "base/Format.h"
#include "client/Common/Icons/ClassIcon.h"
#include "core/Battle/Skills/SkillCombo.h"
#include "core/Battle/Utility.h"
#include "engine/Motion/UiTweens.h"

namespace Battle {

using namespace engine;

namespace {

// The damage is counted up while the battle stands still after a chain.
float CountSeconds() { return Utility::TickToSec(SkillCombo::コンボ終了停止時間); }

}

void SkillStockNode::Setup(const Unit& unit) { classIcon->SetClass(unit.Role, true); }

void SkillStock::AddNode(const Unit* unit) {
  if (!unit) return;
  Owner().SetActive(true);
  Object& node = skillStockNodeOrigin->Owner().Copy((comboCount % 2 == 0 ? nodeParent1 : nodeParent2).Get());
  node.SetActive(true);
  node.Get<SkillStockNode>()->Setup(*unit);
  comboText->SetText(base::Format("{0} COMBO.", ++comboCount));
}

void SkillStock::ClearNode() {
  for (auto& parent : {nodeParent1, nodeParent2}) {
    while (Object* node = parent->Child(0)) node->Destroy();
  }
  Owner().SetActive(false);
  comboCount = 0;
}

void SkillGroupCutIn::TweenStart(int32_t totalDamage) {
  constexpr float textDelay = 0.7f;
  KillTweens(*this);
  Owner().SetActive(true);
  Object &cutIn = cutInCanvasGroup->Owner(), &number = totalDamageText->Owner();
  canvasGroup->SetAlpha(1);
  cutInCanvasGroup->SetAlpha(0);
  cutIn.SetLocalScale(Vec3(1));
  textCanvasGroup->SetAlpha(0);
  number.SetLocalScale(Vec3(0.5f));
  SetTotalDamge(totalDamage);
  Sequence(*this)
      .Append(FadeTo(*cutInCanvasGroup, 1, 0.2f))
      .Wait(1.5f)
      .Append(FadeTo(*cutInCanvasGroup, 0, 0.4f))
      .Join(ScaleTo(cutIn, 1.5f, 0.4f))
      .Insert(textDelay, FadeTo(*textCanvasGroup, 1, 0.7f))
      .Insert(textDelay, ScaleTo(number, 1.1f, CountSeconds() - textDelay).SetEase(Ease::Linear))
      .Insert(CountSeconds(), ScaleTo(number, 1, 0.1f).SetEase(Ease::Linear))
      .Wait(2.1f)
      .Append(FadeTo(*canvasGroup, 0, 0.5f))
      .OnEnd([this] { Owner().SetActive(false); });
}

void SkillGroupCutIn::SetTotalDamge(int32_t totalDamage) {
  CountTo(*this, 0, totalDamage, CountSeconds(),
          [this](int64_t shown) { totalDamageText->SetText(base::Format("{0:N0}", shown)); });
}

}
