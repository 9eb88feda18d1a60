#pragma once

// What lies behind the overlay's screens: one picture that follows the current screen, and four layers that
// screens switch on and off themselves.

#include <map>

#include "engine/Core/Object.h"
#include "engine/Ui/Image.h"

namespace Vorn {

ENUM(CommunicationSceneBackground, Default, CircleRaid, CircleShop)

struct CommunicationSceneBackgroundInfo {
  std::shared_ptr<engine::Sprite> Sprite;
  bool IsEffect = true;
  bool IsGachaBackGround = false;
};

class CommunicationSceneBackgroundController : public engine::Component {
public:
  engine::Handle<engine::Image> background, gachaBgImage;
  engine::Handle<engine::Object> backgroundEffect, gachaBgContent, dmBg, graceBg, shopGrdBg;
  // Names of the sprites, between blanks, in the order of CommunicationSceneBackground. A kind without one
  // shows the template's own.
  std::string backgroundSprites;
  FIELDS(background, gachaBgImage, backgroundEffect, gachaBgContent, dmBg, graceBg, shopGrdBg,
         backgroundSprites)

  void Initialize();
  void ChangeBackground(CommunicationSceneBackground kind);
  void SetGachaBackGroundActive(bool isActive) { gachaBgContent->SetActive(isActive); }
  void SetShopGrdBackGroundActive(bool isActive) { shopGrdBg->SetActive(isActive); }
  void SetDmBackGroundActive(bool isActive) { dmBg->SetActive(isActive); }
  // The layer of the circle chat.
  void SetGraceBackGroundActive(bool isActive) { graceBg->SetActive(isActive); }

private:
  std::map<CommunicationSceneBackground, CommunicationSceneBackgroundInfo> backgroundInfos_;
};

}
