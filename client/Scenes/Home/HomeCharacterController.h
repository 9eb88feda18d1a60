#pragma once

// The home characters as flat illustrations: a carousel with one page for each card of the last used deck, in
// random order (template home/Illustrations). The home scene shows figures instead, see HomeCharacterContent.

#include "client/Common/Models/Fetch.h"
#include "client/Common/SpinBox/SpinBox.h"
#include "core/Shared/Services/CardInfo.h"

namespace Vorn {

class HomeCharacter : public engine::Component {
public:
  engine::Handle<engine::Image> image;
  FIELDS(image)

  // By a card's image id.
  void SetInfo(const base::Text& id);

private:
  PictureSlot picture_;
};

class HomeCharacterController : public engine::Component, public ISpinBoxEventReceiver {
public:
  engine::Handle<SpinBox> spinBox;
  // Hidden; the pages are copies of it.
  engine::Handle<HomeCharacter> page;
  FIELDS(spinBox, page)

  void SetHomeCharacter(const VORN::List<VORN::Ref<VORN::UserDeckInfo>>& deckInfo,
                        const VORN::List<VORN::Ref<VORN::UserCardInfo>>& cardInfo);
  // By image ids.
  void SetSpinBox(std::vector<base::Text> info);

  engine::Object* RequestContent(int32_t index) override;
  void BackContent(engine::Object* content) override;
  void SelectContent(int32_t) override {}

private:
  std::vector<base::Text> imageIds_;
};

}
