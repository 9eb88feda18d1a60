#pragma once

// One character card over the whole screen: its figure, three tabs, and for an owned card the panels in which
// it grows and is dressed. Screens put the template "cards/Detail" on their canvas:
//
//   CharacterCardDetail::ListupPrefetchAsset(*this);          // in the scene's own
//   detail->Initialize();
//   detail->backClicked.Add(Life(), [this] { OnClickBack(); });
//   detail->Open(card);                                       // or ShowGachaPreview(card)
//
// The figure and the voices are fetched by workers and appear a moment after the texts. The detail makes the
// growth calls itself; evolution and awakening hand the grown card to the screen's full-screen effect, which
// ends with EndEvolutionAnimation or EndAwakening.

#include "client/Common/CardDetail/CardDetailBase.h"
#include "client/Common/Models/Fetch.h"
#include "core/Shared/Services/ItemInfo.h"
#include "engine/Controls/Button.h"

namespace Vorn {

class CardProfilePanel;
class CardSkinMode;
class CharacterCardAwakePanel;
class CharacterCardEnhancementPanel;
class CharacterCardEvolutionPanel;
class CharacterCardParameterPanel;
class CharacterCardSkillEnhancementPanel;
class CharacterCardSkillPanel;
class CharacterTapField;
class ResourceItem;
class SceneBase;

class CharacterCardDetail : public CardDetailBase {
public:
  using Card = VORN::Ref<VORN::UserCardInfo>;
  using CardAction = std::function<void(const Card&)>;
  using Cells = std::vector<engine::Handle<ResourceItem>>;
  using Resources = VORN::List<VORN::Ref<VORN::ResourceInfo>>;
  using EffectStarter =
      std::function<void(const Card&, CardAction playVoice, std::function<void()> showModel)>;

  engine::Handle<CharacterCardParameterPanel> cardParameterPanel;
  engine::Handle<CharacterCardSkillPanel> cardSkillPanel;
  engine::Handle<CardProfilePanel> cardProfilePanel;
  engine::Handle<CharacterCardEnhancementPanel> cardEnhancementPanel;
  engine::Handle<CharacterCardSkillEnhancementPanel> cardSkillEnhancementPanel;
  engine::Handle<CharacterCardEvolutionPanel> cardEvolutionPanel;
  engine::Handle<CharacterCardAwakePanel> cardAwakePanel;
  // Without it the skin toggle is switched off.
  engine::Handle<CardSkinMode> skinMode;
  engine::Handle<engine::Toggle> changeSkinToggle, changeIllustToggle;
  engine::Handle<engine::Toggle> footerParameterToggle, footerSkillToggle, footerProfileToggle;
  // May be missing.
  engine::Handle<CharacterTapField> characterTap;
  engine::Handle<engine::Button> backButton;
  engine::Handle<engine::Object> ParameterButtonArea;
  // Everything behind the figure, and everything in front of it.
  engine::Handle<engine::Object> background, foreground;
  // The figure stands on `modelStand`, which lies aside from the root's middle except during effects. The
  // camera is a frame around the root; it moves while a growth panel is open.
  engine::Handle<engine::Object> modelCamera, modelRoot, modelStand;
  engine::Vec3 modelAside{0, 0, 0}, growthCameraWay{0, 0, 0};
  BASE(CardDetailBase)
  FIELDS(cardParameterPanel, cardSkillPanel, cardProfilePanel, cardEnhancementPanel,
         cardSkillEnhancementPanel, cardEvolutionPanel, cardAwakePanel, skinMode, changeSkinToggle,
         changeIllustToggle, footerParameterToggle, footerSkillToggle, footerProfileToggle, characterTap,
         backButton, ParameterButtonArea, background, foreground, modelCamera, modelRoot, modelStand,
         modelAside, growthCameraWay)

  // The screen decides what the back button does.
  base::Event<> backClicked;
  // The server has saved other skins for the card.
  base::Event<const Card&> skinSet;

  void OnChangeValueChangeSkin(bool isOn);
  void OnChangeValueChange2D(bool isOn);
  void OnClickEnhancement();
  void OnClickSkillLevel();
  void OnClickEvolution();
  void OnClickAwake();
  void OnClickExecuteEnhancement(const Cells& items);
  void OnClickExecuteSkillEnhance(const VORN::SkillInfo& skill, const Cells& items);
  void OnClickExecuteEvolution(const Cells& items);
  void OnClickExecuteAwake(const Cells& items);
  void EndEvolutionAnimation(const Card& card);
  void EndAwakening(const Card& card);

  // The bundles that every card's detail needs.
  static void ListupPrefetchAsset(SceneBase& scene);
  // May be called again.
  void Initialize() override;
  void Open(const Card& info);
  // A card that nobody owns, at its highest level.
  void Open(int64_t characterCardId);
  // Fill without showing. A figure and voices that are loaded stay.
  void SetDatum(const Card& info);
  void SetDatum(int64_t characterCardId);
  void Close();
  void CloseOverridePanel() override;
  void SetEvolutionAction(EffectStarter action) { startEvolutionAnimation_ = std::move(action); }
  void SetAwakeAction(EffectStarter action) { startAwakeAnimation_ = std::move(action); }
  // Hides everything but the figure while the screen plays its effect around it.
  void ShowOnlyModel(bool isAlone);
  // Builds that template at the figure's feet.
  void SetModelEffect(const std::string& effect);

  // No growth and no skins; hiding the detail closes it.
  void GachaCharacterDetailSetting();
  // Shows the card, with the parameters and skills of its family's last stage. Its `Id` is a `uniqueCardId`.
  void ShowGachaPreview(const Card& card);
  void SetTogglesAction(std::function<void(bool)> parameterAction, std::function<void(bool)> skillAction,
                        std::function<void(bool)> ProfileAction);
  void SetModelRoot(engine::Object& root);

  // Straight into the skin panel; `callback` runs when it is shown.
  void OpenSkinPanel(const Card& cardInfo, std::function<void()> callback);
  void CloseSkinPanel();
  // The skin mode calls the first when its list is shown, which hides the tabs, and the second when the
  // server has saved the card's skins.
  void OnSkinListShown(engine::Vec3 cameraWay);
  void OnCompleteSkinChange(const Card& card);
  // Replace the figure once the new one is decoded. The second one wears `skinIds` over what `card` says.
  void LoadModel(const Card& info);
  void LoadModel(int64_t id, const Card& card, const base::List<int64_t>& skinIds = {});
  void UnLoadModel();

  const Card& Datum() const { return datum_; }
  // Null while it is being loaded.
  engine::Object* CurrentModel() const { return currentModel_.Get(); }
  engine::Object& ModelRoot() const { return *modelRoot; }
  CharacterCardParameterPanel& ParameterPanel() const;
  CharacterCardSkillPanel& SkillPanel() const;
  CardProfilePanel& ProfilePanel() const;

  // The voice line after an evolution or awakening; empty when there is none.
  static std::string EvolutionVoice(int32_t evolutionCount);
  static std::string AwakeVoice(int32_t awakeCount);

  void OnDisabled() override;
  void OnDestroyed() override { Unload(); }

private:
  void InitializeGrowth();
  void OpenSetting();
  void Unload();
  bool HasModel() const { return currentModel_.Lives() || loadingModel_.IsRunning(); }
  engine::Routine<> CreateModel(int64_t id, Card card, base::List<int64_t> skinIds);
  void LoadVoice(int64_t characterId);
  engine::Routine<> LoadTapVoice(int64_t characterId);
  void PlayVoiceAlone(const std::string& name);
  void ShowTapField(bool isShown);
  void ShowToggles(bool isShown);
  void MoveModelCamera(engine::Vec3 way);
  engine::Routine<> EnterSkinMode(std::function<void()> opened);

  void OpenGrowthPanel(CardDetailState state);
  // Loads the card's illustration early, since the effect after a success shows it from the first frame.
  engine::Routine<> FetchIllustration();
  // Starts the step unless one is under way.
  void Grow(engine::Routine<> step);
  engine::Routine<> Enhance(Resources resources);
  engine::Routine<> EnhanceSkill(VORN::SkillInfo skill, Resources resources);
  engine::Routine<> Evolve(Resources resources);
  engine::Routine<> Awake(VORN::Ref<VORN::ResourceInfo> resource);
  // After a call that has failed: the server may have carried it out.
  void ShowWhatHasGrown();
  // Fills the detail and the open growth panel with a card that has grown.
  void ShowGrown(const Card& card);
  void OnCompleteEnhance(const Card& card);
  void OnCompleteSkillEnhance(const Card& card);
  void StartEffect(const EffectStarter& start, const Card& card, std::string voice);

  Card datum_;
  engine::Handle<engine::Object> currentModel_;
  engine::Started<> loadingModel_, loadingTapVoice_, growing_;
  std::shared_ptr<engine::Sprite> illustration_;
  VoiceSet voices;
  std::vector<std::string> charaVoices{"voice69"};
  // The tab that the skin panel has hidden.
  engine::Handle<engine::Object> cuurentPanel;
  EffectStarter startAwakeAnimation_ = [](auto&&...) {}, startEvolutionAnimation_ = [](auto&&...) {};
  bool isGachaDetail = false, isWired_ = false;
};

}
