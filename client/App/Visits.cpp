#include "client/App/Visits.h"

#include <filesystem>
#include <memory>

#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "engine/Core/ComponentType.h"
#include "engine/Core/Scenes.h"
#include "engine/Files/Assets.h"

namespace Vorn {

void Visits::Note() {
  seen_.insert("Scene " + engine::Scenes::Current());
  if (auto overlay = CommunicationSceneController::Instance(); overlay && overlay->IsOpenCheck())
    seen_.insert("Overlay " + CirclePrefabManager::CurrentPrefabCircleName());
  auto dialogs = DialogManager::Instance();
  if (!dialogs || !dialogs->CurrentDialog) return;
  auto& dialog = *dialogs->CurrentDialog;
  seen_.insert("Dialog " + dialog.Type().name);
  if (dialog.Content) seen_.insert("Dialog " + dialog.Content->Type().name);
}

std::vector<std::string> Visits::Missed() const {
  std::set<std::string> all;
  for (std::filesystem::path file : engine::Bundle::BuiltIn().Source().List()) {
    if (file.parent_path() == "scenes") all.insert("Scene " + file.stem().string());
    if (file.parent_path() == "Prefab/Circle/CirclePrefabs") all.insert("Overlay " + file.stem().string());
  }
  for (auto* type : engine::ComponentType::All()) {
    std::unique_ptr<engine::Component> made(type->make());
    if (dynamic_cast<DialogContent*>(made.get()) || dynamic_cast<Dialog*>(made.get()))
      all.insert("Dialog " + type->name);
  }
  std::vector<std::string> missed;
  std::ranges::set_difference(all, seen_, std::back_inserter(missed));
  return missed;
}

}
