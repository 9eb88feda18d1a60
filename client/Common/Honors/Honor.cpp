/*
 * Fills an honor's cell from its master row and passes taps on to the callback, if there is one.
 * The row is kept as a pointer, so it must outlive its use here.
 */
#include "client/Common/Honors/Honor.h"

#include "client/Loader/ResourcesLoader.h"

namespace Vorn {

void Honor::OnClickHonor() {
  if (callback_) callback_(*this);
}

void Honor::SetUp(int64_t honorId, std::function<void(Honor&)> callback) {
  SetUp(honorId ? MasterDataCollection::FindHonor(honorId) : nullptr, std::move(callback));
}

void Honor::SetUp(const Row* row, std::function<void(Honor&)> callback) {
  keepMaster_ = row;
  callback_ = std::move(callback);
  bool isHonor = row && row->id > 0;
  auto ribbon = isHonor ? ResourcesLoader::LoadHonorImage(std::to_string(row->imageId)) : nullptr;
  // Must come before the move below, which empties the pointer. An honor whose ribbon fails to
  // load shows neither the ribbon nor the part for no honor.
  honorImage->Owner().SetActive(ribbon != nullptr);
  honorImage->SetSprite(std::move(ribbon));
  if (honorNotSetting) honorNotSetting->SetActive(!isHonor);
}

}
