/*
 * Shows one card's illustration full screen and fades it in once it has loaded; a tap on the
 * background puts back what the opener handed over, then closes the dialog.
 */
#include "client/Common/CardDetail/IllustPanelContent.h"

#include "client/Common/Models/Fetch.h"
#include "client/Frame/FrameHooks.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn {

using namespace engine;

namespace {

Routine<> FadeIn(Handle<Image> image, std::string imageId) {
  auto sprite = co_await FetchPicture([imageId] { return ResourcesLoader::LoadFullImage(imageId); });
  // The dialog may be closed during the fetch, so the handle is checked before it is used. Without
  // a sprite the image keeps its alpha of 0.
  if (!sprite || !image.Lives()) co_return;
  image->SetSprite(sprite);
  FadeTo(*image, 1, 0.15f);
}

}

IllustPanelContent& IllustPanelContent::Create() { return Instantiate<IllustPanelContent>(Path); }

void IllustPanelContent::SetDatum(const VORN::UserCardInfo& datum, Handle<Toggle> toggle,
                                  Handle<Button> button) {
  illust->SetAlpha(0);
  if (auto* row = MasterDataCollection::FindCharacterCard(datum.CharacterCardId))
    StartRoutine(FadeIn(illust, row->imageId));
  backField->clicked.Add(Life(), [this, toggle, button] {
    // The dialog takes a moment to go; a second tap must not turn the toggle on again.
    backField->SetInteractable(false);
    // Flipped while the dialog is still there; toggle and button may both be empty handles.
    if (toggle) toggle->SetOn(!toggle->IsOn());
    FrameHooks::Get().Communication.SetActiveOpenSceneButton(true);
    if (button) button->Owner().SetActive(true);
    Close();
  });
}

}
