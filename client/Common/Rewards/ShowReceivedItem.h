#pragma once

#include "client/Common/Rewards/ReceiveItems.h"
#include "client/Frame/FrameHooks.h"

namespace Vorn {

inline void CloseReceiveItem() { FrameHooks::Get().Communication.SetActiveOpenSceneButton(true); }

// The panel for a single reward, over `parent`. The overlay's button is hidden until it is tapped away.
inline void ShowReceivedItem(engine::Object& parent, const VORN::RewardInfo& reward) {
  FrameHooks::Get().Communication.SetActiveOpenSceneButton(false);
  ReceiveItems::Create(parent).SetUp({ReceiveItemInfo::Of(reward)}, CloseReceiveItem);
}

}
