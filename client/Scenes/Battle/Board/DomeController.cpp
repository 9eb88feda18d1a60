#include "client/Scenes/Battle/Board/DomeController.h"

#include "base/Format.h"
#include "client/Loader/ResourcesLoader.h"

namespace Battle {

void DomeController::Setup(const Parents& parents) {
  for (int stage = 0; stage < dome_max; ++stage) CreateDome(StageName(stage), parents, false);
}

void DomeController::CreateDome(StageName stage, const Parents& parents, bool isActive) {
  auto& source = domeNameDictionary[stage];
  if (!source) {
    source = Vorn::ResourcesLoader::LoadPrefab(
        base::Format("Model/Stage/_Common/{0}_Stage/Prefabs/{0}_Stage", base::EnumName(stage)));
  }
  if (!source) return;
  for (auto* parent : parents) {
    auto& dome = source->Build(parent);
    dome.SetActive(isActive);
    domeObjectDictionary.emplace_back(dome, stage);
  }
}

void DomeController::SwitchDome(StageName stage, const Parents& parents, bool isCreate) {
  bool isThere = false;
  for (auto& [dome, kind] : domeObjectDictionary) {
    if (!dome.Lives()) continue;
    dome->SetActive(kind == stage);
    isThere |= kind == stage;
  }
  if (!isThere && isCreate) CreateDome(stage, parents, true);
}

}
