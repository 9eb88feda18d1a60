#include "client/Scenes/Battle/CutIns/SkillCutIn.h"

#include "base/Random.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Sound/SoundManager.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Lockstep/InputQueue.h"
#include "core/Battle/Utility.h"
#include "engine/Effects/Effect.h"
#include "engine/Motion/UiTweens.h"

namespace Battle::UI {

using namespace engine;
using Vorn::ResourcesLoader;

namespace {

constexpr float FadeSeconds = 0.1f, HoldSeconds = 1.8f, TypingSeconds = 0.2f;
constexpr std::size_t MostChainButtons = 5, ButtonsInBottomRow = 3;

bool CanFire(const Unit& unit) {
  return unit.ActiveSkill && unit.ActiveSkill->IsActive() && !unit.ActiveSkill->IsReservation;
}

void TypeIn(Label& label, const std::string& text, float delay) {
  KillTweens(label);
  label.SetText("");
  TypeText(label, text, TypingSeconds).SetDelay(delay);
}

}

void PlayAnyVoice(const Unit& unit, std::initializer_list<const char*> names) {
  if (unit.CharacterId == 0) return;
  const char* name = names.begin()[base::Random::Between(0, names.size())];
  Vorn::SoundManager::Instance().PlayVoice(unit.CharacterId, name, 1, 0, false);
}

void SkillChainButton::OnCreated() {
  canvasGroup->SetAlpha(0);
  anker->SetOffset(StartPoint);
  Sequence(*this)
      .Wait(base::Random::Between(0.0f, DelayRange))
      .Append(FadeTo(*canvasGroup, 1, AnimTime))
      .Append(SlideTo(*anker, {0, 0}, AnimTime));
}

void SkillChainButton::Setup(const Unit& value) {
  unit = &value;
  charaImage->SetSprite(ResourcesLoader::LoadBattleCardImage(unit->ImageId));
  UpdateInfo();
}

void SkillChainButton::UpdateInfo() {
  active->SetActive(CanFire(*unit));
  cooling->SetActive(!CanFire(*unit));
  chain->SetActive(unit->ActiveSkill && unit->ActiveSkill->IsReservation);
}

void SkillChainButton::OnClick() {
  入力管理::Instance->入力確定.push_back(スキル発動(unit->Id, BattleData::Instance->SelfId));
}

Sequence SkillCutIn::ShowUnit(const Unit& unit, const std::string& motion) {
  showing_.Kill();
  std::string alignment = AlignmentName(unit);
  for (auto& effect : {ground, band}) {
    effect->colour = alignment;
    effect->SetPicture("sign", Bundle::BuiltIn().FindSprite("side-" + alignment), {100, 100});
    effect->Owner().SetActive(true);
    effect->Restart();
  }
  canvasGroup->SetAlpha(1);
  cameraOverImage->SetAlpha(1);
  skillInfoCanvasGroup->SetAlpha(0);
  TypeIn(*unitNameText, unit.Name, 0.2f);
  Film(unit, motion, ResourcesLoader::LoadAppearranceModel(unit.ModelName, unit.CostumeName));
  Sequence sequence(*this);
  showing_ = sequence;
  return sequence.Append(FadeTo(*cameraOverImage, 0, FadeSeconds))
      .Join(FadeTo(*skillInfoCanvasGroup, 1, FadeSeconds))
      .Wait(HoldSeconds)
      .Append(FadeTo(*cameraOverImage, 1, FadeSeconds))
      .Join(FadeTo(*skillInfoCanvasGroup, 0, FadeSeconds))
      .Call([this] { EndShot(); });
}

void SkillCutIn::UnitAppearance(const Unit& unit) {
  skillInfo->SetActive(false);
  ShowUnit(unit, "Appearance").OnEnd([this] { Owner().SetActive(false); });
  PlayAnyVoice(unit, {"voice03", "voice04"});
}

void SkillCutIn::Setup(const Piece& piece) {
  if (piece.PieceType == Piece::Type::Enemy) FilmEnemy(piece, 0.8f);
  canvasGroup->SetAlpha(0);
  skillInfo->SetActive(false);
  ground->colour = "foe";
  ground->SetPicture("sign", nullptr);
  ground->Restart();
  band->Owner().SetActive(false);
  showing_.Kill();
  showing_ = Sequence(*this)
                 .Append(FillTo(*fillImage1, 1, 0.2f))
                 .Join(FadeTo(*cameraOverImage, 0, FadeSeconds))
                 .Join(FadeTo(*canvasGroup, 1, FadeSeconds))
                 .Wait(1.7f)
                 .Append(FadeTo(*cameraOverImage, 1, FadeSeconds))
                 .OnEnd([this] {
                   EndShot();
                   if (!units.empty()) CreateChainButtons();
                   RunQueue(false);
                 });
}

void SkillCutIn::AddUnit(const Unit& unit) {
  units.push_back(&unit);
  for (auto& button : skillChainButtons) button->UpdateInfo();
}

void SkillCutIn::SingleSkill(const Unit& unit) {
  units.push_back(&unit);
  RunQueue(true);
}

void SkillCutIn::RunQueue(bool isSingleSkill) {
  if (units.empty()) return Owner().Destroy();
  const Unit& unit = *units.front();
  units.pop_front();
  skillInfo->SetActive(!isSingleSkill);
  chainCountText->SetText(std::to_string(++chainCount));
  if (chainGauge) {
    KillTweens(*chainGauge);
    chainGauge->SetFill(1);
    FillTo(*chainGauge, 0, Utility::TickToSec(SkillCombo::入力待機時間)).SetEase(Ease::Linear);
  }
  TypeIn(*skillNameText, unit.ActiveSkill ? unit.ActiveSkill->Name : "", 0.4f);
  ShowUnit(unit, "Special").OnEnd([this] { RunQueue(false); });
}

void SkillCutIn::CreateChainButtons() {
  for (auto& parent : {skillButtonParentTop, skillButtonParentBottom}) {
    while (Object* button = parent->Child(0)) button->Destroy();
  }
  skillChainButtons.clear();
  for (const Unit* unit : BattleData::Instance->MyUnits) {
    if (unit->IsDead() || !CanFire(*unit) || skillChainButtons.size() == MostChainButtons) continue;
    auto& row =
        skillChainButtons.size() < ButtonsInBottomRow ? skillButtonParentBottom : skillButtonParentTop;
    auto* button = skillChainButton->Owner().Copy(row.Get()).Get<SkillChainButton>();
    button->Setup(*unit);
    button->Owner().SetActive(true);
    skillChainButtons.emplace_back(button);
  }
}

}
