#include "client/Scenes/Boxes/BoxSceneBase.h"

#include "base/Random.h"
#include "client/Loader/Bundles.h"
#include "client/Sound/SoundManager.h"

namespace Vorn {

namespace {
constexpr int64_t GuideId = 1038;
}

void BoxSceneBase::ListupPrefetchAsset(const Vorn::BridgeData&) {
  for (auto* bundle : {Bundles::ItemIcon, Bundles::SkinIcon, Bundles::CardIcon}) AddPrefetchRequest(bundle);
  ListupPrefetchVoice(GuideId, voiceNames_);
}

void BoxSceneBase::OnStart() {
  SceneBase::OnStart();
  PlayVoice();
}

void BoxSceneBase::OnDestroyed() {
  SceneBase::OnDestroyed();
  SoundManager::Instance().UnLoadVoice(voices_);
}

void BoxSceneBase::PlayVoice() {
  for (auto& name : voiceNames_) voices_.emplace_back(GuideId, name);
  auto picked = voiceNames_[size_t(base::Random::Between(0, voiceNames_.size()))];
  SoundManager::Instance().LoadVoice(
      voices_, [picked] { SoundManager::Instance().PlayVoice(GuideId, picked, 1, 0, false); });
}

}
