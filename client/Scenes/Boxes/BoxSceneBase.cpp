#include "client/Scenes/Boxes/BoxSceneBase.h"

#include "client/Loader/Bundles.h"
#include "core/Master/NamedRows.h"

namespace Vorn {

void BoxSceneBase::ListupPrefetchAsset(const Vorn::BridgeData&) {
  for (auto* bundle : {Bundles::ItemIcon, Bundles::SkinIcon, Bundles::CardIcon}) AddPrefetchRequest(bundle);
  ListupPrefetchVoice(NamedRows::Guide, voiceNames_);
}

void BoxSceneBase::OnStart() {
  SceneBase::OnStart();
  voices_.Load(NamedRows::Guide, voiceNames_);
  voices_.PlayAny();
}

void BoxSceneBase::OnDestroyed() {
  SceneBase::OnDestroyed();
  voices_.Unload();
}

}
