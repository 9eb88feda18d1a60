/*
 * Lets developers try out unit animations and the combo counter. The workshop loads the first
 * character card's model and hides it, then activates the animation test, which copies the model
 * and runs a routine over its list of clips; the model must be in place before that. The combo
 * tester is independent: presses and frames add to one raw count, and the number shown is that
 * count divided by `SpeedDampen`.
 */
#include "client/Scenes/Battle/Developer/TestComponents.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "base/ParseNumber.h"
#include "client/Common/BattleModels/Presentation.h"
#include "client/Scenes/Battle/Hud/DestroyComboUI.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Core/Loop.h"

namespace Battle {

namespace {

constexpr int32_t LeastDampen = 1, MostDampen = 9999;
constexpr double HoldSeconds = 0.5;

bool IsAttack(std::string_view name) { return name.find("Attack_0") != name.npos; }

std::unique_ptr<Unit> FirstFighter() {
  return Unit::Read(Vorn::MasterDataCollection::characterCardMaster.All()[0].id, nullptr);
}

}

void BattleWorkshop::ListupPrefetchAsset(const Vorn::BridgeData&) {
  ListupPrefetchModelAsset(*FirstFighter());
}

void BattleWorkshop::OnStart() {
  animationTest->modelObject = Presentation::LoadUnitModel(FirstFighter().get(), &animationTest->Owner());
  if (animationTest->modelObject) animationTest->modelObject->SetActive(false);
  animationTest->Owner().SetActive(true);
}

void AnimationTest::OnStarted() {
  if (!modelObject) return;
  modelTemp = modelObject->Copy(&Owner());
  modelTemp->SetActive(true);
  if (anim()) Start(Play());
}

engine::Routine<> AnimationTest::Play() {
  if (animList.empty()) co_return animText->SetText("Anim Listを設定してください。");
  anim()->SetFlag("EnemyVorn", false);
  anim()->Play(base::EnumName(animList.front()));
  for (std::size_t index = 0;;) {
    co_await engine::NextFrame();
    if (!anim()) co_return;
    auto* clip = anim()->Current().clip;
    if (!clip) continue;
    animText->SetText("再生中：" + clip->name);
    // An attack ends by itself.
    if (IsAttack(clip->name)) continue;
    std::string name(base::EnumName(animList[index %= animList.size()]));
    float seconds = anim()->ClipLength(name);
    // A clip other than an attack must have a length, or the routine ends here and logs the clips
    // that the model does have.
    if (!IsAttack(name) && seconds <= 0) co_return ReportMissing(name);
    anim()->Play(name);
    animText->SetText("再生中：" + name);
    // An attack gets no wait of its own: the check above holds the loop, frame by frame, until
    // another clip has taken over.
    co_await engine::Seconds(IsAttack(name) ? 0 : seconds);
    ++index;
  }
}

void AnimationTest::ReportMissing(const std::string& name) {
  base::Log::Error("Not Found Motion : \"" + name + "\"");
  std::string list = "Motion List : \n";
  for (int number = 0; auto& book : anim()->controller->Books()) {
    for (auto& clip : book->Clips()) list += base::Format("{0} : {1}\n", ++number, clip.name);
  }
  base::Log::Error(list);
  animText->SetText("停止：" + name + " が見つかりません");
}

void ComboTester::OnFrame() {
  if (auto number = base::ParseNumber<int32_t>(speedDampenInputField->GetText())) {
    SpeedDampen = std::clamp(*number, LeastDampen, MostDampen);
    if (SpeedDampen != *number) speedDampenInputField->SetText(std::to_string(SpeedDampen));
  }
  if (isHolding && engine::Loop::Time() - pressTime > HoldSeconds) CountUp(1);
}

void ComboTester::OnPress(const engine::Touch&) {
  pressTime = engine::Loop::Time();
  isHolding = true;
  // A press is worth one whole combo. With `SpeedDampen` 10 it takes the count from 0 to 10 and
  // the combo to 1; after half a second's hold each frame adds 1, so the next combo comes ten
  // frames later.
  CountUp(SpeedDampen);
}

void ComboTester::CountUp(int32_t steps) {
  count += steps;
  combo = count / SpeedDampen;
  comboNumText->SetText(std::to_string(combo));
  if (std::exchange(prevCombo, combo) == combo) return;
  comboNumText->SetColour(UI::DestroyComboUI::ColourOf(combo));
  animator->SetTrigger("countUp");
}

void ComboTester::Reset() {
  count = 0;
  comboNumText->SetText("0");
  comboNumText->SetColour(UI::DestroyComboUI::ColourOf(0));
}

void ComboTester::Step(int32_t step) {
  // The field has to change too, since OnFrame reads `SpeedDampen` back from it. A step down from
  // 1 writes 0, which OnFrame then clamps and rewrites as 1.
  speedDampenInputField->SetText(std::to_string(SpeedDampen + step));
  SpeedDampen = std::clamp(SpeedDampen + step, LeastDampen, MostDampen);
}

}
