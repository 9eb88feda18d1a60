/*
 * Registers the gacha scene's components, its depth and the calls that gather its data. Preload
 * lets those calls fill one shared GachaStartBridgeDatum, which it hands over as the result.
 */
#include <algorithm>

#include "client/Api/Gacha/GachaSceneApi.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/GachaViews/GachaPreview.h"
#include "client/Common/GachaViews/WinningRate.h"
#include "client/Frame/SceneApiLoader.h"
#include "client/Frame/SceneDepths.h"
#include "client/Scenes/Gacha/GachaSceneController.h"

namespace Vorn {

using Datum = std::shared_ptr<GachaStartBridgeDatum>;

// True only if as many exchange infos came as there are gachas that aren't null: of three with one
// null, two are needed. The datum is taken by value, so it lives on while the call is awaited.
static engine::Routine<bool> LoadCeilings(Datum datum) {
  datum->ExchangeInfos = co_await GachaSceneApi::GetGachaExchangeInfos(datum->Gachas);
  auto asked = std::ranges::count_if(datum->Gachas, [](auto& gacha) { return bool(gacha); });
  co_return std::ssize(datum->ExchangeInfos) == asked;
}

static SceneApi Preload() {
  auto datum = std::make_shared<GachaStartBridgeDatum>();
  // The gacha list comes first because LoadCeilings reads it.
  return {{{GachaSceneApi::GetGachaList, [datum](auto& gachas) { datum->Gachas = gachas; }},
           {std::bind_front(LoadCeilings, datum)},
           {GachaSceneApi::GetExchangeGachaPointInfo,
            [datum](auto& points) { datum->ExchangeGachaPointInfos = points; }}},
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
