#include "client/Scenes/Battle/Hud/SkillButton.h"

#include <array>

#include "base/Format.h"
#include "client/Common/Effects/TextEffects.h"
#include "client/Common/Icons/ClassIcon.h"
#include "client/Common/Icons/SkillIcon.h"
#include "client/Common/Stamps/ColorPalette.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Scenes/Battle/Gauges/SkillGaugeUI.h"
#include "core/Battle/BattleData.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Motion/UiTweens.h"

namespace Battle::UI {

using namespace engine;
using Vorn::ResourcesLoader;

namespace {

constexpr Colour ReadyOutline = Colour::FromHex(0x8617DB, 128 / 255.0f);
constexpr Colour WaitingOutline = Colour::FromHex(0x2A2A2A, 128 / 255.0f);
constexpr Colour WaitingText{0.5f, 0.5f, 0.5f, 1};

}

void TimerUI::Setup(std::function<int32_t()> current, std::function<int32_t()> max) {
  value = std::move(current);
  maxValue = std::move(max);
}

float TimerUI::CalcRate() const {
  int32_t max = maxValue ? maxValue() : 1;
  return value && max > 0 ? float(value()) / float(max) : 0;
}

std::string SkillButton::Describe(const ActiveSkill& skill) {
  std::array<double, 3> values{};
  for (std::size_t i = 0; i < std::min(values.size(), skill.SkillEffects.size()); ++i) {
    auto& effect = skill.SkillEffects[i];
    values[i] = SkillEffect::ValueInText(int32_t(effect.EffectType), effect.Value);
  }
  return base::FormatLoosely(skill.Description, values[0], values[1], values[2]);
}

void SkillButton::OnStarted() { FadeTo(*skillActiveImage, 0, 1).SetLoops(Endless, Repeat::BackAndForth); }

void SkillButton::Setup(const Unit& selected) {
  skillButton->SetInteractable(false);
  unit = &selected;
  unitName->SetText(unit->Name);
  iconImage->SetSprite(ResourcesLoader::LoadBattleCardImage(unit->ImageId));
  classIcon->SetClass(unit->Role, false);
  const ActiveSkill* skill = unit->ActiveSkill.get();
  if (!skill) return;
  skillName->SetText(skill->Name);
  skillDescription->SetText(Describe(*skill));
  skillGauge->SetValue(skill->NeedGaugeAmount);
  timerUI->IsFixedFull = skill->IsReservation;
  timerUI->Setup([skill] { return skill->RecastTimeCount; }, [skill] { return skill->NeedRecastTime; });
  if (auto* row = Vorn::MasterDataCollection::FindActiveSkill(skill->Id))
    skillIcon->SetSkill(ResourcesLoader::LoadSkillIcon(row->imageId));
}

void SkillButton::OnFrame() {
  if (!unit) return;
  hp->SetText(base::Format("HP:{0:N0}", unit->Hp));
  bool isPinch = BattleData::Instance->CurrentLifeCount <= 3;
  charaGrad->SetColour(isPinch ? ColorPalette::BattleBGBottom_Red : Colour{0, 0, 0, 1});
  if (!unit->ActiveSkill) return;
  bool isReserved = unit->ActiveSkill->IsReservation;
  bool isReady = unit->IsActiveSkillActivate() && !isReserved;
  skillButton->SetInteractable(isReady);
  skillActiveImage->Owner().SetActive(isReady);
  skillButtonText->SetColour(isReady ? Colour{} : WaitingText);
  skillButtonTextOutline->SetEffectColour(isReady ? ReadyOutline : WaitingOutline);
  if (!isReady) timerUI->IsFixedFull = isReserved;
}

void SkillActivePanel::Open() {
  Owner().SetActive(true);
  KillTweens(*maskImage);
  maskImage->SetFill(0);
  FillTo(*maskImage, 1, 0.2f);
}

void SkillActivePanel::Close() {
  Owner().SetActive(false);
  KillTweens(*maskImage);
  maskImage->SetFill(0);
}

}
