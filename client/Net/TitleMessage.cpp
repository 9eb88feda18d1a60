#include "client/Net/TitleMessage.h"

#include "base/Utf.h"
#include "client/Frame/SceneManager.h"
#include "client/Ui/Dialogs/DialogManager.h"

namespace Vorn {

namespace {

bool CanShow() { return !SceneManager::IsPlayLoad() && DialogManager::Instance(); }

engine::Routine<> ShowWhenPossible(base::Text text) {
  if (!CanShow()) {
    co_await engine::Until(CanShow);
    if (base::SameLetters(engine::Scenes::Current(), "Start")) co_return;
  }
  auto dialogs = DialogManager::Instance();
  dialogs->AllClose();
  dialogs->OpenMessage("情報", text, [](Dialog&) { SceneManager::ToTitle(); });
}

}

void TitleMessage::Show(const base::Text& text) { engine::StartRoutine(ShowWhenPossible(text)); }

}
