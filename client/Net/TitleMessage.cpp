/*
 * Shows the message that leads back to the title, and repeats it until the title stands. CanShow
 * holds it back during a scene change; CanShowAgain decides when an unanswered one has vanished
 * and nothing else occupies the player.
 */
#include "client/Net/TitleMessage.h"

#include "base/Utf.h"
#include "client/Frame/LoadingManager.h"
#include "client/Frame/SceneManager.h"
#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

namespace {

bool CanShow() { return !SceneManager::IsPlayLoad() && DialogManager::Instance(); }

bool IsAtTitle() { return base::SameLetters(engine::Scenes::Current(), "Start"); }

// Nothing else is to be read or awaited.
bool CanShowAgain() {
  return CanShow() && !DialogManager::Instance()->IsOpen() && !SceneManager::IsCovered() &&
         LoadingManager::State() == LoadingType::None && !engine::Scenes::Current().starts_with("Battle");
}

}

engine::Routine<> TitleMessage::Show(base::Text text) {
  if (!CanShow()) {
    co_await engine::Until(CanShow);
    if (IsAtTitle()) co_return;
  }
  do {
    auto dialogs = DialogManager::Instance();
    dialogs->AllClose();
    dialogs->OpenMessage("情報", text, [](Dialog&) { SceneManager::ToTitle(); });
    // Wakes at the title, which ends the loop, or when the message has to be opened again.
    co_await engine::Until([] { return IsAtTitle() || CanShowAgain(); });
  } while (!IsAtTitle());
}

}
