#include "client/Scenes/Battle/BattleController.h"

#include <algorithm>

#include "base/Random.h"
#include "client/Common/BattleModels/Presentation.h"
#include "client/Common/Debug/DebugPanelOptions.h"
#include "client/Common/Stamps/ChatInfo.h"
#include "client/Common/Stamps/RoomStamp.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Scenes/Battle/BattleAssets.h"
#include "client/Scenes/Battle/Board/CameraController.h"
#include "client/Scenes/Battle/Board/ZoneUI.h"
#include "client/Scenes/Battle/CutIns/BossWarning.h"
#include "client/Scenes/Battle/Gauges/ConditionInformation.h"
#include "client/Scenes/Battle/Gauges/SkillGaugeUI.h"
#include "client/Scenes/Battle/Hud/CardSet.h"
#include "client/Scenes/Battle/Hud/CombinationSkillButton.h"
#include "client/Scenes/Battle/Hud/DestroyComboUI.h"
#include "client/Scenes/Battle/Hud/FlagTransitionController.h"
#include "client/Scenes/Battle/Input/BattleInputUi.h"
#include "client/Scenes/Battle/Pieces/BattleObjectLink.h"
#include "client/Scenes/Battle/Pieces/PieceObjectLink.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Tutorial/TutorialManager.h"
#include "core/Battle/BattleData.h"
#include "core/Battle/Utility.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/NamedRows.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Core/Scenes.h"
#include "engine/Draw/Device.h"

namespace Battle {

using Room = Vorn::BattleHubHandlerConverter;

namespace {

constexpr std::size_t LogLines = 11;

}

void BattleController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  auto* record = bridgeData.As<VORN::Ref<VORN::BattleData>>();
  battleData = record ? *record : nullptr;
  Instance = this;
  BattleData::Delete();
  if (!battleData) throw std::invalid_argument("The battle has no start record");
  AddPrefetchRequest("sound/BGM/" + Presentation::GetBgm(battleData->BattleId));
  if (!Init()) return InitFailed();
  assets_ = std::make_shared<BattleAssets>(*BattleData::Instance);
  assets_->ListUp(*this);
}

bool BattleController::Init() {
  if (auto* row = Vorn::MasterDataCollection::FindBattle(battleData->BattleId))
    BattleData::OperationId = row->operationId;
  bool isBuilt = BattleData::Initialization({.OperationId = BattleData::OperationId,
                                             .data = *battleData,
                                             .RoomId = Room::RoomId(),
                                             .SelfId = Room::SelfId(),
                                             .RoomMembers = Room::RoomMembers(),
                                             .IsTuto = Room::IsTuto(),
                                             .scene = this});
  if (isBuilt && BattleData::Instance->IsBoss()) BattleData::BossSetup(battleData->CurrentBoosHp);
  return isBuilt;
}

void BattleController::InitFailed() {
  state = State::Error;
  Vorn::DialogManager::Instance()->OpenMessage("バトル準備失敗", "Homeへ戻ります。",
                                               [](Vorn::Dialog&) { engine::Scenes::Load("Home"); });
}

void BattleController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  stampOpenButton->SetActive(IsMulti);
  if (!IsMulti) return;
  Room::MultiBattleEventReceiver() = this;
  Room::Session().CommandLogged.Add(Life(), [this](const base::Text& line) { AddLog(line); });
}

// The views need their files, so they are built only now.
engine::Routine<> BattleController::WaitBeforeStart() {
  co_await SceneBase::WaitBeforeStart();
  if (state == State::Error) co_return;
  auto& store = engine::Object::Create("Samples", &Owner());
  store.SetActive(false);
  co_await assets_->Load(store);
  std::set<int64_t> speakers;
  for (auto* unit : BattleData::Instance->Units) speakers.insert(unit->CharacterId);
  for (int64_t characterId : speakers) {
    PreLoadVoice(characterId);
    co_await engine::NextFrame();
  }
  InitViews();
}

void BattleController::InitViews() {
  auto& battle = *BattleData::Instance;
  if (!battle.CurrentWaveBg().empty()) {
    if (auto picture = Vorn::ResourcesLoader::LoadBattleBackground(battle.CurrentWaveBg()))
      background->SetSprite(picture);
  }
  BattleObjectLink::Create();
  auto& links = *BattleObjectLink::Instance;
  links.設定(battleLayerObjectLink, informationObjectLink, cameraController, domeController);
  for (auto* unit : battle.Units) {
    if (!unit->ModelName.empty()) links.追加(std::make_shared<UnitObjectLink>(*unit));
  }
  for (auto* piece : battle.TacticalPieces) links.追加(std::make_shared<TacticalPieceObjectLink>(*piece));
  cardSet->Setup(battle.MyUnits, battle.MyTacticalPiece);
  stampList->Setup(this);
  InitBoard();
  cameraController->SetStartWavePosition();
  cameraZoomInput->Setup(cameraController);
  chatInfo->Setup();
  resourcesGauge->SetColor(Room::GetMemberNo(Room::SelfId()));
  tapBlock->SetActive(true);
  Vorn::DebugPanelOptions::Instance().ToggleShowMultiLog = [self = Instance] {
    if (self.Lives()) self->ToggleShowMultiLog();
  };
}

void BattleController::InitBoard() {
  auto& battle = *BattleData::Instance;
  cameraController->Init(*battle.CombatZone);
  informationObjectLink->zoneLayer->Init(*battle.CombatZone, BattleInputUi);
  for (auto* boss : battle.ImmotileEnemies)
    BattleObjectLink::Instance->追加(std::make_shared<EnemyObjectLink>(*boss));
  conditionInformation->SetInformationEnable(battle.IsBoss());
  UpdateCondition();
}

void BattleController::UpdateCondition() {
  auto& battle = *BattleData::Instance;
  conditionInformation->UpdateInformation();
  if (!battle.IsBoss()) return;
  conditionInformation->UpdateBossInformation(int32_t(Utility::TickToSec(battle.RemainingTick())),
                                              battle.BossHp(), battle.BossHpMax());
}

void BattleController::OnStart() {
  SceneBase::OnStart();
  // Not earlier: the lobby lets the screen sleep again when it goes. The result scene ends this.
  engine::Device::KeepAwake(true);
  PlayBgm(Presentation::GetBgm(battleData->BattleId));
  if (auto tutorial = Vorn::TutorialManager::Instance()) tutorial->ResetTutorialTarget();
  if (state == State::Error) return;
  state = State::Wait;
  if (IsMulti) Start(SendReady());
}

void BattleController::OnDestroyed() {
  SceneBase::OnDestroyed();
  Vorn::SoundManager::Instance().UnLoadAllVoice();
  // The next battle's scene may stand already.
  if (Instance && Instance.Get() != this) return;
  Instance = nullptr;
  if (auto* battle = BattleData::Writable()) battle->Scene = nullptr;
  BattleObjectLink::Delete();
  if (auto& hub = Vorn::MultiBattleHubHandler::Instance) hub->MultiBattleEventReceiver = nullptr;
  if (auto& hub = Vorn::TutorialBattleHubHandler::Instance) hub->MultiBattleEventReceiver = nullptr;
}

void BattleController::BattleStartTransition() {
  if (state != State::Wait || std::exchange(isOpened_, true)) return;
  開始演出処理([this] { BattleStart(); });
  PlayBattleStartVoice();
}

void BattleController::開始演出処理(std::function<void()> callback) {
  auto& waves = battleData->WaveInfoList;
  int32_t count = int32_t(waves.size()), index = BattleData::Instance->CurrentWaveIndex();
  auto& info = *waves[std::size_t(index)];
  cameraController->SetStartWavePosition();
  fragTransition->Owner().SetActive(true);
  fragTransition->Initialize(std::clamp(index + 1, 1, count), count, int32_t(info.LineType),
                             {info.StainTypes.begin(), info.StainTypes.end()});
  fragTransition->OnAnimationComplete = [this, callback = std::move(callback)] {
    cameraController->WaveStartAnimation(callback);
    bossWarning->Play();
    if (BattleData::Instance->IsTuto)
      ReceiveStamp(TutorialBattleData::Companion1, Vorn::NamedRows::GreetingStamp);
  };
}

void BattleController::PlayBattleStartVoice() {
  PlayOwnVoice(BattleData::Instance->IsBoss() ? "voice31" : "voice02");
}

void BattleController::PlayOwnVoice(const std::string& name) {
  auto& units = BattleData::Instance->MyUnits;
  if (units.empty()) return;
  auto* speaker = units[std::size_t(base::Random::Between(0, units.size()))];
  Vorn::SoundManager::Instance().PlayVoice(speaker->CharacterId, name, 1, 0, false);
}

void BattleController::PreLoadVoice(int64_t characterId) {
  for (auto& voice : BattleAssets::voiceIdList) Vorn::SoundManager::Instance().LoadVoice(characterId, voice);
}

void BattleController::BattleStart() {
  // Broken off while the first wave opened.
  if (state != State::Wait) return;
  tapBlock->SetActive(false);
  cardSet->Open();
  BattleData::Writable()->Start();
  informationObjectLink->skillGaugeUI->SetValue(0);
  state = State::Militancy;
  informationObjectLink->combinationSkillButton->CombinationSkillWaitComplete = [this] { 必殺技連携演出(); };
  if (BattleData::Instance->IsTuto) ReceiveStamp(TutorialBattleData::Companion2, Vorn::NamedRows::StartStamp);
}

void BattleController::ReceiveStamp(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) {
  chatInfo->AddChatItem(member, stampId);
}

void BattleController::ReceiveStamp(int64_t userId, int64_t stampId) {
  if (auto* member = Room::RoomMembers().Find(userId)) Room::Session().OnReceivedStamp(*member, stampId);
}

void BattleController::OnClickStamp(int64_t id) {
  StampListClose();
  投げっぱなし(Vorn::SendRoomStamp(id));
}

void BattleController::OnStampButton() {
  BattleInputUi->ClearSelect();
  BattleInputUi->state = UI::BattleInputUi::State::Stamp;
  stampList->Owner().SetActive(true);
  stampListCloseButton->SetActive(true);
}

void BattleController::StampListClose() {
  BattleInputUi->state = UI::BattleInputUi::State::None;
  stampList->Owner().SetActive(false);
  stampListCloseButton->SetActive(false);
}

void BattleController::SetCombinationSetActive(bool flg) {
  for (auto* part : {&destroyComboUI->Owner(), &conditionInformation->Owner(), &resourcesGauge->Owner(),
                     battleLayerObjectLink->gaugeLayer.Get()})
    part->SetActive(flg);
  stampOpenButton->SetActive(flg && IsMulti);
  BattleInputUi->IsCombination = !flg;
  if (stampList->Owner().ActiveSelf()) StampListClose();
}

void BattleController::IncrementDestoryComboCount() {
  destroyComboUI->SetCount(BattleData::Instance->ShownCombo());
}

void BattleController::ResetDestroyComboCount() { destroyComboUI->ResetCount(); }

int32_t BattleController::GetComboCount() const { return destroyComboUI->CurrentCount; }

void BattleController::SetAnimatorSpeed(float speed) { BattleObjectLink::Instance->SetAnimatorSpeed(speed); }

void BattleController::CombinationSkillButtonTickUpdate() {
  informationObjectLink->combinationSkillButton->TickUpdate();
}

int32_t BattleController::SkillGaugeCurrentValue() {
  return informationObjectLink->skillGaugeUI->CurrentValue;
}

void BattleController::AddLog(const std::string& logText) {
  if (logStack.size() >= LogLines) logStack.pop_front();
  logStack.push_back(logText);
  auto* view = multiLogView->Get<engine::ScrollView>();
  if (!view) return;
  if (auto* label = view->content->GetBelow<engine::Label>(true)) {
    std::string lines;
    for (auto& line : logStack) lines += line + "\n";
    label->SetText(lines);
    float height = label->Wish(1).preferred;
    for (auto* frame : {&label->Owner(), view->content.Get()}) frame->SetSize({frame->Size().x, height});
  }
  view->SetHeight(0);
}

void BattleController::ToggleShowMultiLog() { multiLogView->SetActive(!multiLogView->ActiveSelf()); }

void BattleController::ToggleDoubleSpeed() {
  isDoubleSpeed = !isDoubleSpeed;
  if (IsMulti || !BattleObjectLink::Instance) return;
  auto& speed = BattleData::Writable()->BattleTimer.Speed;
  speed = isDoubleSpeed ? speed * 2 : speed / 2;
  SetAnimatorSpeed(float(speed));
}

}
