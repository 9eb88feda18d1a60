#pragma once

// The stage of the draw's show. Two layers, one behind the figure and one in front of it, each play their
// own clips side by side. The stage tells both the routes and the present card's rarities through animator
// parameters; the clips pause for taps and call back when a card opens and when its turn ends.

#include <map>
#include <optional>

#include "client/Scenes/GachaDraw/StageParts.h"
#include "client/Sound/SoundManager.h"

namespace Vorn {

class GachaAnimationController : public engine::Component {
public:
  engine::Handle<ResultsManager> resultsManager;
  engine::Handle<GachaAnimationEventer> gachaAnimationBackground, gachaAnimationForeground;
  engine::Handle<engine::Label> characterName, characterText, className, alignmentName;
  engine::Handle<engine::Image> classIcon, alignmentMark;
  engine::Handle<engine::Object> _modelRoot;
  // For developers: the stage starts by itself with these routes and `characterCards`, and waits for no tap.
  bool debug = false;
  int32_t startingRoute = 0, cisternRoute = 0, errorDialogRoute = 0;
  FIELDS(resultsManager, gachaAnimationBackground, gachaAnimationForeground, characterName, characterText,
         className, alignmentName, classIcon, alignmentMark, _modelRoot, debug, startingRoute, cisternRoute,
         errorDialogRoute)
  std::vector<GachaAnimationCharacterCard> characterCards;

  // What a card says when it opens, by its rarity.
  static inline const std::map<int32_t, std::string> rarityVoice{
      {3, "voice62"}, {4, "voice63"}, {5, "voice64"}};
  // Called by each layer when the last card has ended.
  std::function<void()> IsAnimationCompleteEvent = [] {};

  // The stage must be shown already: showing it resets its animators.
  void Initialize(std::vector<GachaAnimationCharacterCard> cards, int32_t starting, int32_t cistern,
                  int32_t errorDialog);
  void OnResumeAnimation();

  bool IsAnimationPause() const;
  bool IsAnimationComplete() const { return _isAnimationComplete; }
  int32_t GachaAnimationCount() const { return _gachaAnimationCount; }

  void OnStarted() override;
  void OnLate() override;
  void OnDestroyed() override { StopVoice(); }

private:
  void SetCharacterCard(const GachaAnimationCharacterCard& card);
  engine::Routine<> CreateModel(int64_t cardId);
  void GoToNext(engine::Animator& layer);
  void OpenCharacterEvent();
  void StopVoice();

  engine::Handle<engine::Object> _characterModel;
  engine::Started<> creating_;
  int32_t _gachaAnimationCount = 0;
  bool _isAnimationComplete = false;
  // The present card's id in the table.
  int64_t currentCard = 0;
  std::optional<VoiceName> currentVoice;
  std::optional<GachaAnimationCharacterCard> nextCharacterCard;
};

}
