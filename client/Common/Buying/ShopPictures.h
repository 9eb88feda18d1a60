#pragma once

// The pictures of lineups are downloaded, most of them each in a bundle of its own. The shop scene prefetches
// them; dialogs and overlay screens fetch them before they show a lineup.

#include "client/Api/Shop/ShopDatum.h"
#include "engine/Core/Routine.h"

namespace engine {
class Image;
struct Sprite;
}

namespace Vorn {

// The bundles that the lineup's page and its dialogs show pictures from.
std::vector<std::string> ShopBundlesOf(const ShopDatum& lineup);
// Ends when they have come, or have failed to. `others` are fetched with them.
engine::Routine<> FetchShopBundles(std::vector<ShopDatum> lineups, std::vector<std::string> others = {});

// An image without a sprite shows nothing.
void ShowPicture(engine::Image& image, std::shared_ptr<engine::Sprite> picture);

}
