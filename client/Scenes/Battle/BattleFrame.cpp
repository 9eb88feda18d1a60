// One frame of the battle: the rules run their due ticks, then each step below shows its part of what they
// have written down. A frame may hold many ticks, as when the window comes back from the background.

#include <algorithm>

#include "client/Common/Stamps/ColorPalette.h"
#include "client/Scenes/Battle/BattleController.h"
#include "client/Scenes/Battle/Board/MigrationPath.h"
#include "client/Scenes/Battle/Board/ZoneUI.h"
#include "client/Scenes/Battle/CutIns/SkillCutInLayer.h"
#include "client/Scenes/Battle/Gauges/SkillGaugeUI.h"
#include "client/Scenes/Battle/Gauges/Sortie.h"
#include "client/Scenes/Battle/Hud/CardSet.h"
#include "client/Scenes/Battle/Hud/CombinationSkillButton.h"
#include "client/Scenes/Battle/Input/BattleInputUi.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "client/Scenes/Battle/Pieces/PieceObjectLink.h"
#include "core/Battle/BattleData.h"
#include "engine/Core/Scenes.h"

namespace Battle {

using Participant = UI::CombinationSkillButton::CombinationActivateData;

namespace {

// Below this the base is in danger.
constexpr int32_t SafeLife = 4;

// Model and Links dereference their singletons unchecked, so the battle data and the link registry
// must exist before OnFrame gets past its first test.
BattleData& Model() { return *BattleData::Writable(); }
表示更新が必要な方々& Updates() { return Model().表示更新が必要な方々; }
BattleObjectLink& Links() { return *BattleObjectLink::Instance; }

// An entry whose piece has no link is skipped.
template <class... Parameters, class... Arguments>
void Tell(int32_t id, void (PieceObjectLink::*operation)(Parameters...), const Arguments&... arguments) {
  if (auto link = Links().Find(id)) (*link.*operation)(arguments...);
}

bool Lists(const std::vector<int32_t>& ids, int32_t id) { return std::ranges::find(ids, id) != ids.end(); }

// The flags alone don't settle it: the very object must still stand in ActivePiece. The comparison
// is by address, so another piece with the same id doesn't count.
bool IsOnField(const Piece& piece) {
  return !piece.IsDead() && !piece.IsRetire && !piece.IsHaraKiri &&
         std::ranges::count(Model().ActivePiece, &piece);
}

}

// WatchConnection comes before the state is read again, because it may give the battle up; the
// state is then Error and no branch below runs. In a multiplayer battle, Wait and Close aren't
// handled here.
void BattleController::OnFrame() {
  if (state == State::BeforePrefetch || state == State::Error) return;
  if (IsMulti) WatchConnection();
  if (state == State::Militancy) {
    MainUpdate();
  } else if (state == State::Wait && !IsMulti) {
    BattleStartTransition();
  } else if (state == State::Close && !IsMulti) {
    engine::Scenes::Load("BattleResult");
    // Without this the scene would be asked for again in each following frame.
    state = State::End;
  }
}

void BattleController::MainUpdate() {
  auto& battle = Model();
  // Read before the rules run, since Update may end the halt and the flag alone would no longer
  // tell that a cut-in is still on show.
  bool wasPresenting = battle.FirstSummon.IsStart;
  battle.Update();
  // The cut-in of a first summon is shorter than its halt, but counts frames, and a battle that catches up
  // passes the halt within a few.
  if (wasPresenting && !battle.FirstSummon.IsStart) skillCutInLayer->AppearanceStop();
  // In both halts the updates are kept, and shown in the first frame after them.
  if (battle.SkillCombo.IsEndFreeze()) return 連携必殺技終了演出();
  if (battle.FirstSummon.IsStart) return;
  // A battle that catches up may pass the halt after a chain within one frame.
  if (BattleInputUi->IsCombination && !battle.SkillCombo.HasStock()) 連携必殺技終了演出();

  // The order of the steps counts. Entering enemies get their links before damage is told to them,
  // and the dying lose theirs only after their last hits. Units are summoned before deaths are
  // shown, so that 死亡処理 can compare both lists. RemoveSurvivors follows the deaths, so that a
  // killed enemy still gets its effect.
  マップ再生成();
  ポップ処理();
  攻撃処理();
  移動処理();
  方向転換処理();
  蘇り処理();
  味方初召喚演出処理();
  死亡処理();
  RemoveSurvivors();
  戦術カード使用();
  召喚リソース更新();
  スキル発動演出();
  連携UI更新();
  ピンチ演出();
  ゲージ表示更新();
  if (battle.IsTuto) チュートリアル更新();

  informationObjectLink->zoneLayer->InformationUpdate();
  AnnounceSquads();
  // The steps above read the updates, 死亡処理 even the list that 蘇り処理 has worked through, so none of
  // them may move below this call.
  Updates().使い終わった();
  // Once this sets Close, MainUpdate isn't called any more. It therefore comes after the steps
  // that show the last hits and deaths.
  終了判定();
  UpdateCondition();
}

void BattleController::マップ再生成() {
  if (!Updates().マップ再生成) return;
  // The old board's units all go at once. Those that stand on the new one are brought back by 蘇り処理
  // later in the same frame.
  for (auto& link : Links().UnitObjectLinks) link->Dead(nullptr, true);
  BattleInputUi->ClearSelect();
  StampListClose();
  sortie->AllDestroyCharacterCell();
  InitBoard();
  // The battle's clock stands still and taps are blocked until the opening has played to its end.
  Model().BattleTimer.TimerStop();
  tapBlock->SetActive(true);
  開始演出処理([this] {
    // The battle may have been given up while the opening played. The clock must then stay stopped
    // and the taps blocked.
    if (state != State::Militancy) return;
    tapBlock->SetActive(false);
    Model().BattleTimer.TimerStart();
  });
}

// Enemies that outlive their wave go without score or effect.
void BattleController::RemoveSurvivors() {
  if (!Updates().マップ再生成) return;
  // The loop runs over a copy, because 削除 changes the list it would otherwise be walking through.
  for (auto& link : std::vector(Links().EnemyObjectLinks)) {
    // Enemies of the new wave may already have got their links in this frame. They are on the
    // field and stay.
    if (IsOnField(link->Enemy)) continue;
    link->Discard();
    Links().削除(*link);
  }
}

void BattleController::ポップ処理() {
  for (auto* enemy : Updates().入場された方) Links().追加(std::make_shared<EnemyObjectLink>(*enemy));
  // Emptied as soon as the links exist, since an enemy read twice would get two of them.
  Updates().入場された方.clear();
}

void BattleController::攻撃処理() {
  using Link = PieceObjectLink;
  auto& updates = Updates();
  for (auto& guard : updates.防御した方) Tell(guard.Id, &Link::DefenseEffect, guard);
  for (int32_t id : updates.パッシブスキルを発動した方) Tell(id, &Link::PassiveActivation);
  for (int32_t id : updates.攻撃してない方) Tell(id, &Link::NoAttack);
  // Two passes over the same list, so that all attackers are told before the first victim reacts.
  // Attack is called once per entry: a blow that hits three victims calls it three times.
  for (auto& damage : updates.ダメージを受けた方) Tell(damage.Attacker.Id, &Link::Attack);
  for (auto& damage : updates.ダメージを受けた方) Tell(damage.VictimId, &Link::Damaged, damage);
  for (auto& heal : updates.回復した方) Tell(heal.VictimId, &Link::Healed, heal.回復量);
  for (auto& status : updates.状態異常を受けた方) Tell(status.VictimId, &Link::Abnormaled, status);
  for (int32_t id : updates.状態異常を消す方) Tell(id, &Link::DeleteAbnormaled);
  // This goes to every link that has a piece, whether or not a list named it in this frame.
  for (auto& link : Links().PieceObjectLinks()) {
    if (link->Piece) link->Piece->UpdateAbnormale();
  }
}

void BattleController::移動処理() {
  for (int32_t id : Updates().移動した方) Tell(id, &PieceObjectLink::Move);
}

void BattleController::方向転換処理() {
  for (int32_t id : Updates().方向転換した方) Tell(id, &PieceObjectLink::SetDirection);
}

void BattleController::蘇り処理() {
  // The loop goes over the links, not the list, so a unit that was summoned twice within one frame
  // respawns once.
  for (auto& link : Links().UnitObjectLinks) {
    if (!Lists(Updates().蘇った方, link->Id())) continue;
    // With a new wave in the same frame, the list may still name a unit that was summoned on the
    // old board and is gone. It must not appear on the new one.
    if (Updates().マップ再生成 && !IsOnField(link->Unit)) continue;
    link->Respawn();
    if (Model().IsMyUnit(link->Id())) sortie->CreateCharacterCell(link->Unit);
  }
}

void BattleController::味方初召喚演出処理() {
  // Empty when no first summon is due. The unit's link has been respawned by 蘇り処理 before its
  // cut-in starts.
  auto unitId = Model().PresentFirstSummon();
  if (!unitId) return;
  if (Model().IsTuto) BattleInputUi->ClearSelect();
  skillCutInLayer->UnitAppearrance(*unitId);
}

void BattleController::死亡処理() {
  // The three ways to leave differ only in the effect and in the flag for the character cell. Say
  // a frame holds ten ticks: a unit that died at tick 3 and was summoned at tick 9 is on the field
  // and is skipped, while one summoned at tick 3 and killed at tick 9 stands in both lists too,
  // but is off the field, so its death is shown.
  auto leave = [this](const std::vector<int32_t>& ids, bool isPinch, auto show) {
    for (int32_t id : ids) {
      auto link = Links().Find(id);
      // A unit that has been summoned again since then stays.
      if (!link || (Lists(Updates().蘇った方, id) && IsOnField(link->PieceData()))) continue;
      show(*link);
      // A unit's link stays registered for its next summoning. An enemy's is taken out of the list
      // and handed to KeepDying, after its effect has begun.
      if (auto enemy = std::dynamic_pointer_cast<EnemyObjectLink>(link)) {
        Links().削除(*enemy);
        Links().KeepDying(enemy);
      }
      BattleInputUi->CheckClearSelect(id);
      if (Model().IsMyUnit(id)) sortie->DestroyCharacterCell(id, isPinch);
    }
  };
  leave(Updates().死んだ方, true, [](auto& link) { link.Dead([] {}, false); });
  leave(Updates().撤退した方, false, [](auto& link) { link.Retreat([] {}); });
  leave(Updates().自爆した方, true, [](auto& link) { link.HaraKiri(); });
}

void BattleController::戦術カード使用() {
  for (auto& link : Links().TacticalPieceObjectLinks) {
    // A card whose piece has already gone again within the frame isn't shown.
    if (Lists(Updates().戦術カード使用, link->Id()) && IsOnField(link->TacticalPiece)) link->Respawn();
  }
}

void BattleController::召喚リソース更新() { cardSet->UpdateShow(Model().MySummonResourcesCount()); }

void BattleController::スキル発動演出() {
  // While the battle catches up, a chain may be over before it is shown.
  if (Updates().使用スキル.empty() || !Model().SkillCombo.HasStock()) return;
  // The pieces stand still until 連携必殺技終了演出 sets the speed back to 1.
  Links().SetAnimatorSpeed(0);
  Participant starter;
  for (auto& skill : Updates().使用スキル) {
    if (auto* link = Links().FindUnit(skill.使用者Id)) link->Piece->PlaySpecial();
    // Each entry overwrites the one before, so of several skills in one frame the last one's user
    // becomes the starter; the others just play their motion.
    starter = {skill.使用者Id, skill.使用ユーザーId};
  }
  informationObjectLink->combinationSkillButton->Setup(starter);
  SetCombinationSetActive(false);
  BattleInputUi->ClearSelect();
  auto& tutorial = Model().TutorialBattleData;
  if (tutorial.CurrentState() == TutorialBattleState::SkillUse)
    tutorial.NextState(TutorialBattleState::SkillLinkNPC);
}

void BattleController::連携UI更新() {
  auto& button = *informationObjectLink->combinationSkillButton;
  // Comes after スキル発動演出, so that a chain that starts in this frame has been set up before others
  // join it. A user who is already in the list is passed over, whichever unit the entry names.
  for (auto& join : Updates().連携参加する方) {
    if (!std::ranges::count(button.ActivatorList, join.参加者Id, &Participant::UserId))
      button.Activate({join.参加ユニットId, join.参加者Id});
  }
}

void BattleController::ピンチ演出() {
  auto& battle = Model();
  pinchObject->SetActive(battle.IsPinch());
  // With SafeLife at 4, a count of 4 still gives the black background, and 3 gives the red one and
  // the alarm.
  bool isSafe = battle.CurrentLifeCount >= SafeLife;
  bgBottom->SetColour(isSafe ? engine::Colour{0, 0, 0, 1} : ColorPalette::BattleBGBottom_Red);
  alarm->SetActive(!isSafe);
  if (!battle.IsPinchVoice()) return;
  battle.CurrentLifeCount = battle.LifeCount();
  PlayOwnVoice("voice41");
}

void BattleController::ゲージ表示更新() {
  informationObjectLink->skillGaugeUI->SetValue(Model().MySkillGaugeValue());
  for (auto& link : Links().UnitObjectLinks) link->UpdateGaugePosition();
}

void BattleController::AnnounceSquads() {
  for (auto* squad : Updates().もうすぐ入場)
    migrationPath->Setup({squad->Track->StartX, squad->Track->StartY}, *squad->Track);
}

void BattleController::必殺技連携演出() {
  // The first member takes the centre, the second the left and the third the right, so two members
  // fill centre and left and start the cut-in with 2. An empty list or more than three members
  // start nothing.
  auto members = informationObjectLink->combinationSkillButton->ActivatorList;
  if (members.empty() || members.size() > 3) return;
  // The event fires later, when the list may have changed and the link may be gone. It therefore
  // keeps only the id and looks the link up then.
  skillCutInLayer->SetAnimEvent([starter = members[0].UnitId] {
    if (auto* link = Links().FindUnit(starter)) link->SpecialAttack();
  });
  skillCutInLayer->SetChainCenter(members[0]);
  if (members.size() > 1) skillCutInLayer->SetChainLeft(members[1]);
  if (members.size() > 2) skillCutInLayer->SetChainRight(members[2]);
  skillCutInLayer->CutinStart(int32_t(members.size()));
}

// MainUpdate calls this in each frame of the end freeze, and also when a chain ended unseen, so it
// has to bear being repeated.
void BattleController::連携必殺技終了演出() {
  // Emptying コンボ makes a repeated call leave the animators alone.
  if (Updates().コンボ) {
    Links().SetAnimatorSpeed(1);
    Updates().コンボ.reset();
  }
  // The window for joining counts frames. On a slow device it, or the cut-ins after it, would still cover the
  // board when the battle goes on.
  auto& button = *informationObjectLink->combinationSkillButton;
  button.IsStart = false;
  button.Owner().SetActive(false);
  skillCutInLayer->CutinStop();
  if (BattleInputUi->IsCombination) SetCombinationSetActive(true);
  auto& tutorial = Model().TutorialBattleData;
  if (tutorial.CurrentState() == TutorialBattleState::SkillLinkNPC)
    tutorial.NextState(TutorialBattleState::SkillEnd);
}

}
