#pragma once

#include "base/Format.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "core/Shared/Services/CircleInfo.h"
#include "core/Shared/Services/GachaService.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A gacha that a member shares with the circle: who it was, and until when it can be drawn.
class ShareGachaButton : public engine::Component {
public:
  engine::Handle<PlayerIcon> playerIcon;
  engine::Handle<engine::Label> limit;
  FIELDS(playerIcon, limit)

  void OnClick() {
    if (callback_) callback_(info_);
  }
  OPERATIONS(OnClick)

  void Setup(const VORN::ShareGachaInfo& info, std::function<void(const VORN::ShareGachaInfo&)> callback) {
    if (auto& user = info.InvokeUserInfo)
      playerIcon->SetPlayer(user->ProfileIconId, user->ProfileIconFrameId, false);
    limit->SetText(base::Format("{0:T} まで", info.Limit));
    info_ = info, callback_ = std::move(callback);
  }

private:
  VORN::ShareGachaInfo info_;
  std::function<void(const VORN::ShareGachaInfo&)> callback_;
};

}
