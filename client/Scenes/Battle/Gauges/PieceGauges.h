#pragma once

// What the HUD shows at a piece: its health, and the numbers of blows and healing.

#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {
class ClassIcon;
}

namespace Battle {

class Piece;
class TacticalPiece;
class Unit;

// Keeps an object of the HUD over something on the board, while pieces glide and the camera moves.
class BoardFollower : public engine::Component {
public:
  // Without a target it stays over `place`.
  engine::Handle<engine::Object> target;
  engine::Vec3 place{0};
  engine::Vec2 offset{0};
  // Stays that far within the screen's sides; 0 lets it leave.
  float margin = 0;
  FIELDS(margin)

  void OnLate() override;
};

// A number that jumps off a piece and fades. Larger ones are bigger and arrive sooner.
class DamageText : public engine::Component {
public:
  // Destroys its object after a second and a half.
  void Init(int32_t damage);
  void SetTextColor(engine::Colour colour) { text->SetColour(colour); }
  void SetOutlineColor(engine::Colour colour) { text->outlineColour = colour; }

  engine::Vec2 move{30, 40};
  engine::Handle<engine::Label> text;
  FIELDS(move, text)
};

// Pops up, rises and destroys its object: the word for a well placed unit's kill.
class FeedbackMark : public engine::Component {
public:
  engine::Handle<engine::Label> word;
  FIELDS(word)

  void OnStarted() override;
};

}

namespace Battle::UI {

class GaugeController : public engine::Component {
public:
  void SetValue(int32_t currentValue, int32_t maxValue);
  void UpdateValue(int32_t currentValue, int32_t maxValue) { SetValue(currentValue, maxValue); }

  engine::Handle<engine::CanvasGroup> canvasGroup;
  // `lost` follows the fill a moment later, which shows what a blow has taken.
  engine::Handle<engine::Image> image, lost;
  FIELDS(canvasGroup, image, lost)

  void OnFrame() override;

private:
  int32_t max = 0, current = 0;
};

class UnitGauge : public engine::Component {
public:
  void Setup(const Unit& unit);

  engine::Handle<engine::Label> nameText;
  engine::Handle<GaugeController> hpGauge;
  engine::Handle<Vorn::ClassIcon> classIcon;
  FIELDS(nameText, hpGauge, classIcon)
};

class EnemyGauge : public engine::Component {
public:
  void Setup(const Piece& enemy);
  void SetActive(bool value) { Owner().SetActive(value); }

  engine::Handle<GaugeController> hpGauge;
  FIELDS(hpGauge)
};

class TacticalPieceGauge : public engine::Component {
public:
  void Setup(const TacticalPiece& piece);

  engine::Handle<engine::Label> nameText;
  engine::Handle<GaugeController> hpGauge;
  FIELDS(nameText, hpGauge)
};

}
