#include "client/Scenes/Boxes/BoxSceneBase.h"

#include "client/Loader/Bundles.h"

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
  voices_.Load(GuideId, voiceNames_);
  voices_.PlayAny();
}

void BoxSceneBase::OnDestroyed() {
  SceneBase::OnDestroyed();
  voices_.Unload();
}

}
