#pragma once

// The common part of the details of character cards and tactics cards: a header, a footer with tabs, and the
// state that tells which panel covers the tabs.

#include <functional>
#include <utility>

#include "core/Master/Cards.h"
#include "core/Shared/Services/CardInfo.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class AlignmentIcon;
class ClassIcon;
class RarityImageGroup;

// Which panel covers the tabs.
ENUM(CardDetailState, None, Enhancement, SkillLevel, Evolution, Awake, ChangeSkin)

class CardDetailHeader : public engine::Component {
public:
  engine::Handle<engine::Label> name, awakeCount, subTitle, classText, alignmntText;
  engine::Handle<RarityImageGroup> rarityImageGroup;
  engine::Handle<ClassIcon> classIcon;
  engine::Handle<AlignmentIcon> alignmentIcon;
  FIELDS(name, awakeCount, subTitle, classText, alignmntText, rarityImageGroup, classIcon, alignmentIcon)

  void SetDatum(const VORN::UserCardInfo& info);
  void SetDatum(int64_t characterCardId);
  void SetDatum(const CharacterCardObzekt::Obzekt& row);
};

class CardDetailFooter : public engine::Component {
public:
  // Its children are the tabs, each with a child "Label".
  engine::Handle<engine::Object> buttons;
  FIELDS(buttons)

  void Initialize();
  void ActiveButton() { buttons->SetActive(true); }
  void InactiveButton() { buttons->SetActive(false); }
  void SetChangeValueEvent(std::function<void(bool)> callback) { onChangeValueEvent_ = std::move(callback); }
  void OnChangeValue(bool isOn) { onChangeValueEvent_(isOn); }
  static void ChangeFontColor(const engine::Toggle& toggle, engine::Label& label);

private:
  std::function<void(bool)> onChangeValueEvent_ = [](bool) {};
};

class CardDetailBase : public engine::Component {
public:
  engine::Handle<CardDetailHeader> cardDetailHeader;
  engine::Handle<CardDetailFooter> cardDetailFooter;
  FIELDS(cardDetailHeader, cardDetailFooter)

  virtual void Initialize() { cardDetailFooter->Initialize(); }
  virtual void CloseOverridePanel() = 0;

  CardDetailState State() const { return state_; }
  // Whether the server has changed the card since the last call.
  bool IsUpdate() { return std::exchange(isUpdate_, false); }

protected:
  CardDetailState state_ = CardDetailState::None;
  bool isUpdate_ = false;
};

}
