#pragma once

// What is shown before the result board. After a victory each member's fighter poses under a camera rig of
// its own, the first member's last; after a defeat all fall together. The last camera then draws into the
// texture behind the board.

#include <functional>

#include "client/Sound/SoundManager.h"
#include "core/Battle/Pieces/Unit.h"
#include "engine/Draw/RenderTarget.h"
#include "engine/Files/Template.h"
#include "engine/Ui/RawImage.h"

namespace Vorn {

class BattleResultAnimation : public engine::Component {
public:
  using Object = engine::Handle<engine::Object>;

  static inline const std::vector<std::string> VictoryVoices{"voice34", "voice35", "voice36", "voice37",
                                                             "voice38", "voice39", "voice40"};

  Object _loseCamera, winGround, loseGround;
  // Shows the texture once a camera draws into it.
  engine::Handle<engine::RawImage> backgroundImage;
  FIELDS(_loseCamera, winGround, loseGround, backgroundImage)

  void OnDestroyed() override;

  // Sizes the texture to the screen.
  void SetRenderTexture(std::shared_ptr<engine::RenderTarget> texture);
  // `onCompleteAction` always runs in the end, whatever could not be shown.
  void Setup(std::function<void()> onCompleteAction);
  void CaptureCamera(engine::Camera* camera);
  // Null for a missing template.
  engine::Object* LoadCamera(const std::shared_ptr<engine::Template>& rig);
  engine::Object* LoadCamera(const std::string& path);
  void PlayMVPCharacterVoice(int64_t characterId);

private:
  engine::Routine<> Present(bool isWin, std::function<void()> onCompleteAction);
  engine::Routine<> LoadObject();
  engine::Routine<> Victory();
  engine::Routine<> Victory_Move_IE(Object rig, Object model, bool is1th);
  engine::Routine<> Lose_Move_IE();

  // In the order of the room's members.
  std::vector<Object> actors;
  std::vector<std::unique_ptr<Battle::Unit>> victoryUnits;
  std::vector<VoiceName> voices;
  Object victoryMove1stCamera, victoryMove2ndCamera, victoryMove3rdCamera;
  std::shared_ptr<engine::RenderTarget> _animationRenderTexture;
};

// The battle that has just ended was won. Anything else counts as a defeat.
bool IsBattleWon();

}
