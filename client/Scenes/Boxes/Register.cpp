#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Common/Bars/Header.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Boxes/ItemBoxController.h"
#include "client/Scenes/Boxes/ItemDialogs.h"
#include "client/Scenes/Boxes/PresentController.h"
#include "engine/Core/ComponentType.h"

namespace Vorn {

static SceneApi PreloadItems() {
  auto datum = std::make_shared<ItemBoxBridgeDatum>();
  auto keep = [datum](auto& info) { datum->ItemBoxInfo = info; };
  return {{{ItemBoxApi::GetItemBoxInfo, keep}}, [datum] { return datum; }};
}

static SceneApi PreloadPresents() {
  auto datum = std::make_shared<PresentBoxBridgeDatum>();
  auto keep = [datum](auto& infos) { datum->PresentInfos = infos; };
  return {{{PresentBoxApi::GetPresentBoxInfo, keep}}, [datum] { return datum; }};
}

void RegisterScenesBoxes() {
  SceneDepths::Register("ItemBox", 1);
  SceneDepths::Register("PresentBox", 0);
  SceneApiLoader::Register("ItemBox", PreloadItems);
  SceneApiLoader::Register("PresentBox", PreloadPresents);
  using engine::RegisterComponent;
  RegisterComponent<GetItemDialog>("GetItemDialog");
  RegisterComponent<ItemBox>("ItemBox");
  RegisterComponent<ItemBoxCheckContent>("ItemBoxCheckContent");
  RegisterComponent<ItemBoxController>("ItemBoxController");
  RegisterComponent<ItemBoxSceneController>("ItemBoxSceneController");
  RegisterComponent<OpenBoxesConfirmContent>("OpenBoxesConfirmContent");
  RegisterComponent<PresentBox>("PresentBox");
  RegisterComponent<PresentBoxPrefabSetting>("PresentBoxPrefabSetting");
  RegisterComponent<PresentController>("PresentController");
  RegisterComponent<PresentGetDialogContent>("PresentGetDialogContent");
  RegisterComponent<PresentGetList>("PresentGetList");
  RegisterComponent<TreasureChestDialog>("TreasureChestDialog");
  RegisterComponent<UpperLimitUpDialog>("UpperLimitUpDialog");
}

}
