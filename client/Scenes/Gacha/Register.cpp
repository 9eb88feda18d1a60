#include "client/Api/Gacha/GachaSceneApi.h"
#include "client/Common/GachaViews/GachaPreview.h"
#include "client/Common/GachaViews/WinningRate.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Gacha/GachaSceneController.h"

namespace Vorn {

using Datum = std::shared_ptr<GachaStartBridgeDatum>;

// Stops at the first failure.
static engine::Routine<> LoadCeilings(Datum datum, SceneApi::Failed failed) {
  bool hasFailed = false;
  for (auto& gacha : datum->Gachas) {
    if (!gacha) continue;
    co_await GachaSceneApi::GetGachaExchangeInfo(
        gacha->Id, [datum](auto& info) { datum->ExchangeInfos.push_back(info); }, [&] { hasFailed = true; });
    if (hasFailed) co_return failed();
  }
}

static SceneApi Preload() {
  auto datum = std::make_shared<GachaStartBridgeDatum>();
  auto keepGachas = [datum](auto& gachas) { datum->Gachas = gachas; };
  auto keepPoints = [datum](auto& points) {
    if (points) datum->ExchangeGachaPointInfos = points;
  };
  return {{std::bind_front(GachaSceneApi::GetGachaList, keepGachas), std::bind_front(LoadCeilings, datum),
           std::bind_front(GachaSceneApi::GetExchangeGachaPointInfo, keepPoints)},
          [datum] { return datum; }};
}

void RegisterScenesGacha() {
  SceneApiLoader::Register("Gacha", Preload);
  SceneDepths::Register("Gacha", 3);
  using engine::RegisterComponent;
  RegisterComponent<CharacterGachaView>("CharacterGachaView");
  RegisterComponent<GachaBackground>("GachaBackground");
  RegisterComponent<GachaBgContent>("GachaBgContent");
  RegisterComponent<GachaContent>("GachaContent");
  RegisterComponent<GachaSceneController>("GachaSceneController");
  RegisterComponent<SkinGachaView>("SkinGachaView");
  RegisterComponent<TacticsGachaView>("TacticsGachaView");
}

}
