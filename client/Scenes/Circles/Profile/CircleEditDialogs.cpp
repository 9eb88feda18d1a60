#include "client/Scenes/Circles/Profile/CircleEditDialogs.h"

#include "client/Api/Circles/CircleUtility.h"
#include "client/Common/Circles/CircleParts.h"
#include "client/Ui/ShowEntries.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/UserData.h"

namespace Vorn {

void CircleIconButton::SetUp(const base::Text& imageId, std::function<void(int64_t)> callback) {
  callback_ = std::move(callback);
  iconId_ = CircleUtility::ParseId(imageId).value_or(0);
  circleIcon->SetImage(iconId_);
}

void CircleIconDialog::SetUp(int64_t iconId, const std::vector<base::Text>& imageIds) {
  UpdateIcon(iconId);
  ShowEntries<CircleIconButton>(*scrollRect->content, imageIds, [this](auto& button, auto& imageId) {
    button.SetUp(imageId, [this](int64_t id) { UpdateIcon(id); });
  });
}

void CircleIconDialog::UpdateIcon(int64_t iconId) {
  if (iconId != 0) iconId_ = iconId;
  ShowCircleIcon(*image, iconId);
}

std::vector<base::Text> GetCircleIconList() {
  std::vector<base::Text> imageIds;
  for (auto* row : MasterDataCollection::FindItemsByType("CircleIcon")) {
    for (auto& [id, item] : UserData::Instance().UserItems()) {
      if (item->ItemId != row->id) continue;
      imageIds.push_back(row->imageId);
      break;
    }
  }
  return imageIds;
}

}
