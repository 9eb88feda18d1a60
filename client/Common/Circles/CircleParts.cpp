#include "client/Common/Circles/CircleParts.h"

#include "client/Loader/ResourcesLoader.h"

namespace Vorn {

void ShowCircleIcon(engine::Image& image, int64_t iconId) {
  if (iconId != 0) image.SetSprite(ResourcesLoader::LoadCircleIcon(std::to_string(iconId)));
}

void DummyIcon::SetDefault() {
  if (auto sprite = ResourcesLoader::LoadSprite(path[0])) image->SetSprite(std::move(sprite));
}

}
