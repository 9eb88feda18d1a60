#include "client/Common/Icons/PlayerIcon.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "client/Loader/ResourcesLoader.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/NamedRows.h"

namespace Vorn {

void PlayerIcon::SetImage(int64_t id) {
  auto sprite = ResourcesLoader::LoadPlayerIcon(std::to_string(id));
  if (!sprite) base::Log::Error(fmt::format("Not Found UserCardIcon => id: {}", id));
  IconBase::SetImage(sprite ? sprite : noUserIconSprite);
}

void PlayerIcon::SetFrame(int64_t id) {
  if (id == 0 || id == 1) id = NamedRows::UsualFrame;
  // Frames are items, so the id leads to a row whose imageId names the sprite.
  auto* item = MasterDataCollection::FindItem(id);
  if (!item) return base::Log::Error(fmt::format("Nof found ItemMasterID => {}", id));
  auto sprite = ResourcesLoader::LoadPlayerFrame(item->imageId);
  if (!sprite) return base::Log::Error(fmt::format("Not Found UserFrameIcon => id: {}", id));
  flame->SetSprite(std::move(sprite));
  flame->SetEnabled(true);
}

}
