#pragma once

#include <functional>

#include "core/Master/MasterDataCollection.h"
#include "engine/Ui/Image.h"

namespace Vorn {

// A title that a player has earned, as a ribbon with its name. In a list it can be tapped and marked.
class Honor : public engine::Component {
public:
  using Row = HonorObzekt::Obzekt;

  engine::Handle<engine::Image> honorImage;
  // Each may be missing: what is shown without an honor, the marks of the picked and of the worn one, and the
  // background of one that is owned.
  engine::Handle<engine::Object> honorNotSetting, selectImage, settingImage, haveHonorBG;
  FIELDS(honorImage, honorNotSetting, selectImage, settingImage, haveHonorBG)

  void OnClickHonor();
  OPERATIONS(OnClickHonor)

  // No row, and the row with the id 0, are no honor.
  void SetUp(const Row* row, std::function<void(Honor&)> callback = nullptr);
  void SetUp(int64_t honorId, std::function<void(Honor&)> callback = nullptr);
  void CheckHaveHonorBG(bool isShown) {
    if (haveHonorBG) haveHonorBG->SetActive(isShown);
  }
  void SetSelectImage(bool isShown) { selectImage->SetActive(isShown); }
  void CheckSettingImage(bool isShown) { settingImage->SetActive(isShown); }

  const Row* GetHonorInfo() const { return keepMaster_; }

private:
  const Row* keepMaster_ = nullptr;
  std::function<void(Honor&)> callback_;
};

}
