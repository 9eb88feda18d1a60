#pragma once

#include <functional>

#include "client/Common/Icons/IconBase.h"

namespace Vorn {

// A player's face in the frame that was chosen for it.
class PlayerIcon : public IconBase {
public:
  // The frame.
  engine::Handle<engine::Image> flame;
  engine::Handle<engine::Object> officialMark;
  // For a face that can't be found.
  std::shared_ptr<engine::Sprite> noUserIconSprite;
  BASE(IconBase)
  FIELDS(flame, officialMark, noUserIconSprite)

  using IconBase::SetImage;
  void SetImage(int64_t id);
  // 0 and 1 are the frame that everybody has.
  void SetFrame(int64_t id);
  void SetOfficialMark(bool isOfficial) { officialMark->SetActive(isOfficial); }
  // All three at once.
  void SetPlayer(int64_t iconId, int64_t frameId, bool isOfficial) {
    SetImage(iconId);
    SetFrame(frameId);
    SetOfficialMark(isOfficial);
  }
  void SetAction(std::function<void()> action) { callback_ = std::move(action); }
  void CallAction() {
    if (callback_) callback_();
  }
  OPERATIONS(CallAction)

private:
  std::function<void()> callback_;
};

}
