#pragma once

#include "client/Frame/SceneBase.h"
#include "core/Shared/Services/RewardInfo.h"

namespace Vorn {

// What item box and present box share: the guide greets with one of her lines, and the icons are prefetched.
class BoxSceneBase : public SceneBase {
public:
  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStart() override;
  void OnDestroyed() override;

protected:
  explicit BoxSceneBase(std::vector<std::string> voiceNames) : voiceNames_(std::move(voiceNames)) {}

private:
  void PlayVoice();

  const std::vector<std::string> voiceNames_;
  std::vector<VoiceName> voices_;
};

// The panel for a single reward, over `parent`. The overlay's button is hidden until it is tapped away.
void ShowReceivedItem(engine::Object& parent, const VORN::RewardInfo& reward);
void CloseReceiveItem();

}
