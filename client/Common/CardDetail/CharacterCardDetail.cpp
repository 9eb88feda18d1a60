#include "client/Common/CardDetail/CharacterCardDetail.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Common/CardDetail/CardSkinMode.h"
#include "client/Common/CardDetail/Growth/EnhancementPanel.h"
#include "client/Common/CardDetail/Growth/SkillEnhancementPanel.h"
#include "client/Common/CardDetail/Growth/StagePanels.h"
#include "client/Common/CardDetail/IllustPanelContent.h"
#include "client/Common/CardDetail/Tabs.h"
#include "client/Common/Models/CharacterTapField.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneBase.h"
#include "client/Loader/Bundles.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Motion/Tweens.h"

namespace Vorn {

using namespace engine;

void CharacterCardDetail::ListupPrefetchAsset(SceneBase& scene) {
  for (auto* bundle : {Bundles::SkillIcon, Bundles::ItemIcon, Bundles::SkinIcon, Bundles::CardIcon})
    scene.AddPrefetchRequest(bundle);
  for (auto id : {SoundId::SE_CharacterLevelup, SoundId::SE_CharacterEvolution, SoundId::SE_CharacterAwake,
                  SoundId::SE_SkinDressup})
    scene.AddPrefetchRequest(SoundUtility::SeRootPath + SoundUtility::FindNameById(id));
}

void CharacterCardDetail::Initialize() {
  CardDetailBase::Initialize();
  if (!std::exchange(isWired_, true)) {
    InitializeGrowth();
    auto bindTab = [this](Toggle& toggle, Handle<Object> panel) {
      toggle.changed.Add(Life(), [panel](bool isOn) { panel->SetActive(isOn); });
    };
    bindTab(*footerParameterToggle, cardParameterPanel->Owner());
    bindTab(*footerSkillToggle, cardSkillPanel->Owner());
    bindTab(*footerProfileToggle, cardProfilePanel->Owner());
    changeSkinToggle->changed.Add(Life(), [this](bool isOn) { OnChangeValueChangeSkin(isOn); });
    changeIllustToggle->changed.Add(Life(), [this](bool isOn) { OnChangeValueChange2D(isOn); });
    backButton->clicked.Add(Life(), [this] { backClicked(); });
    modelStand->SetLocalPosition(modelAside);
  }
  if (skinMode) skinMode->Initialize(*this);
  changeSkinToggle->SetInteractable(bool(skinMode));
  cardDetailFooter->Owner().SetActive(true);
  changeSkinToggle->Owner().SetActive(!isGachaDetail);
  footerParameterToggle->SetOn(true);
}

void CharacterCardDetail::SetDatum(const Card& info) {
  datum_ = info;
  if (!info) return base::Log::Error("Null Exception UserCardInfo");
  cardDetailHeader->SetDatum(*info);
  cardProfilePanel->SetDatum(*info);
  cardParameterPanel->SetDatum(*info);
  cardSkillPanel->SetDatum(*info);
  if (!HasModel()) LoadModel(info);
  LoadVoice(info->CharacterId);
}

void CharacterCardDetail::SetDatum(int64_t characterCardId) {
  auto* row = MasterDataCollection::FindCharacterCard(characterCardId);
  if (!row)
    return base::Log::Error(
        base::Format("Not found id from CharacterCardMaster => id: {0}", characterCardId));
  cardDetailHeader->SetDatum(*row);
  cardProfilePanel->SetDatum(row->characterId);
  cardParameterPanel->SetDatum(*row);
  cardSkillPanel->SetDatum(*row);
  if (!HasModel()) LoadModel(characterCardId, nullptr);
  LoadVoice(row->characterId);
}

void CharacterCardDetail::Open(const Card& info) {
  SetDatum(info);
  if (!info) return;
  OpenSetting();
  if (!characterTap) return;
  loadingTapVoice_.Stop();
  loadingTapVoice_ = Start(LoadTapVoice(info->CharacterId));
}

void CharacterCardDetail::Open(int64_t characterCardId) {
  SetDatum(characterCardId);
  OpenSetting();
}

void CharacterCardDetail::OpenSetting() {
  Owner().SetActive(true);
  isUpdate_ = false;
}

void CharacterCardDetail::Close() {
  Unload();
  Owner().SetActive(false);
}

void CharacterCardDetail::Unload() {
  UnLoadModel();
  voices.Unload();
  illustration_ = nullptr;
}

void CharacterCardDetail::OnDisabled() {
  if (isGachaDetail) Unload();
}

void CharacterCardDetail::LoadModel(const Card& info) {
  LoadModel(info->CharacterCardId, info, info->SkinIds);
}

void CharacterCardDetail::LoadModel(int64_t id, const Card& card, const base::List<int64_t>& skinIds) {
  loadingModel_.Stop();
  // Without an owner, since the detail may still be hidden; Unload stops it.
  loadingModel_ = StartRoutine(CreateModel(id, card, skinIds));
}

Routine<> CharacterCardDetail::CreateModel(int64_t id, Card card, base::List<int64_t> skinIds) {
  constexpr float smaller = 0.7f;
  // The card's own skins come with its figure.
  std::shared_ptr<void> otherSkins;
  if (!card || skinIds != card->SkinIds) otherSkins = co_await ModelUtility::FetchSkins(skinIds);
  auto model = co_await ModelUtility::CreateModel(id, modelStand, card);
  if (currentModel_.Lives()) currentModel_->Destroy();
  currentModel_ = model;
  if (!model) co_return;
  model->MoveToFirst();
  model->SetLocalScale(model->LocalScale() * smaller);
  ModelUtility::SetupSkin(model.Get(), skinIds);
}

void CharacterCardDetail::UnLoadModel() {
  loadingModel_.Stop();
  if (currentModel_.Lives()) currentModel_->Destroy();
  currentModel_ = nullptr;
}

void CharacterCardDetail::SetModelRoot(Object& root) {
  modelRoot = root;
  modelStand->SetParent(&root);
}

void CharacterCardDetail::SetModelEffect(const std::string& effect) {
  Instantiate<Object>(effect, modelStand.Get());
}

void CharacterCardDetail::ShowOnlyModel(bool isAlone) {
  background->SetActive(!isAlone);
  foreground->SetActive(!isAlone);
}

void CharacterCardDetail::MoveModelCamera(Vec3 way) {
  KillTweens(*modelCamera);
  SlideTo(*modelCamera, -Vec2(way), 0.25f);
}

void CharacterCardDetail::LoadVoice(int64_t characterId) {
  if (!voices.IsEmpty()) return;
  voices.Load(characterId, {"voice49", "voice50", "voice51", "voice53", "voice54", "voice55", "voice56",
                            "voice57", "voice58", "voice59", "voice60"});
}

Routine<> CharacterCardDetail::LoadTapVoice(int64_t characterId) {
  characterTap->SetVoice(characterId, {});
  auto fetched = co_await FetchVoices(characterId, charaVoices);
  characterTap->SetVoice(characterId, fetched);
}

void CharacterCardDetail::ShowTapField(bool isShown) {
  if (characterTap) characterTap->Owner().SetActive(isShown);
}

void CharacterCardDetail::ShowToggles(bool isShown) {
  changeSkinToggle->Owner().SetActive(isShown && !isGachaDetail);
  changeIllustToggle->Owner().SetActive(isShown);
}

void CharacterCardDetail::CloseOverridePanel() {
  // The toggle's handler comes back here.
  if (changeSkinToggle->IsOn()) return changeSkinToggle->SetOn(false);
  if (state_ == CardDetailState::ChangeSkin) {
    if (cuurentPanel) std::exchange(cuurentPanel, nullptr)->SetActive(true);
    skinMode->OnCloseSkinPanelEvent();
  } else {
    cardParameterPanel->Owner().SetActive(true);
    ShowTapField(true);
  }
  ShowToggles(true);
  state_ = CardDetailState::None;
  cardDetailFooter->ActiveButton();
  for (Object* panel : {&cardEnhancementPanel->Owner(), &cardEvolutionPanel->Owner(),
                        &cardAwakePanel->Owner(), &cardSkillEnhancementPanel->Owner()})
    panel->SetActive(false);
  if (skinMode) skinMode->Hide();
  MoveModelCamera({0, 0, 0});
}

void CharacterCardDetail::OnChangeValueChange2D(bool isOn) {
  if (!isOn || !datum_) return;
  IllustPanelSetting setting;
  setting.datum = datum_;
  setting.illustToggle = changeIllustToggle;
  setting.backButton = backButton;
  FrameHooks::Get().Communication.SetActiveOpenSceneButton(false);
  DialogManager::Instance()->OpenDialog(setting);
}

void CharacterCardDetail::GachaCharacterDetailSetting() {
  isGachaDetail = true;
  ParameterButtonArea->SetActive(false);
  changeSkinToggle->Owner().SetActive(false);
}

void CharacterCardDetail::ShowGachaPreview(const Card& card) {
  GachaCharacterDetailSetting();
  Initialize();
  Open(card);
  auto line = MasterDataCollection::CharacterCardsByUniqueCardId(card->Id);
  if (line.empty()) return;
  auto* last = std::ranges::max(line, {}, &CharacterCardObzekt::Obzekt::id);
  cardParameterPanel->SetDatum(*last);
  cardSkillPanel->SetDatum(*last);
}

void CharacterCardDetail::SetTogglesAction(std::function<void(bool)> parameterAction,
                                           std::function<void(bool)> skillAction,
                                           std::function<void(bool)> ProfileAction) {
  footerParameterToggle->changed.Add(std::move(parameterAction));
  footerSkillToggle->changed.Add(std::move(skillAction));
  footerProfileToggle->changed.Add(std::move(ProfileAction));
}

void CharacterCardDetail::OnChangeValueChangeSkin(bool isOn) {
  isOn ? void(Start(EnterSkinMode([] {}))) : CloseOverridePanel();
}

Routine<> CharacterCardDetail::EnterSkinMode(std::function<void()> opened) {
  state_ = CardDetailState::ChangeSkin;
  Loading busy;
  if (co_await skinMode->Open()) opened();
}

void CharacterCardDetail::OpenSkinPanel(const Card& cardInfo, std::function<void()> callback) {
  datum_ = cardInfo;
  if (!cardInfo) return base::Log::Error("Null Exception UserCardInfo");
  if (!skinMode) return;
  cardDetailHeader->SetDatum(*cardInfo);
  ShowToggles(false);
  // A call that failed has left another card's figure behind.
  Unload();
  LoadModel(cardInfo);
  OpenSetting();
  // The screen below stays in view, and usable should the call fail, until the list has come.
  for (Object* part : {&cardDetailHeader->Owner(), &cardDetailFooter->Owner(), &cardParameterPanel->Owner(),
                       modelRoot.Get(), &backButton->Owner(), background.Get()})
    part->SetActive(false);
  ShowTapField(false);
  Start(EnterSkinMode([this, callback] {
    background->SetActive(true);
    if (callback) callback();
  }));
}

void CharacterCardDetail::CloseSkinPanel() {
  state_ = CardDetailState::None;
  if (skinMode) skinMode->Hide();
  MoveModelCamera({0, 0, 0});
  Close();
}

void CharacterCardDetail::OnSkinListShown(Vec3 cameraWay) {
  for (Object* part : {&cardDetailHeader->Owner(), modelRoot.Get(), &backButton->Owner()})
    part->SetActive(true);
  for (Object* tab : {&cardProfilePanel->Owner(), &cardParameterPanel->Owner(), &cardSkillPanel->Owner()}) {
    if (tab->ActiveSelf()) cuurentPanel = tab;
  }
  if (cuurentPanel) cuurentPanel->SetActive(false);
  cardDetailFooter->InactiveButton();
  ShowToggles(false);
  MoveModelCamera(cameraWay);
}

void CharacterCardDetail::OnCompleteSkinChange(const Card& card) {
  isUpdate_ = true;
  SetDatum(card);
  skinSet(card);
}

CharacterCardParameterPanel& CharacterCardDetail::ParameterPanel() const { return *cardParameterPanel; }
CharacterCardSkillPanel& CharacterCardDetail::SkillPanel() const { return *cardSkillPanel; }
CardProfilePanel& CharacterCardDetail::ProfilePanel() const { return *cardProfilePanel; }

}
