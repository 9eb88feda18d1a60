#pragma once

#include "client/Common/Rewards/ShowReceivedItem.h"
#include "client/Frame/SceneBase.h"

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
  const std::vector<std::string> voiceNames_;
  VoiceLines voices_;
};

}
