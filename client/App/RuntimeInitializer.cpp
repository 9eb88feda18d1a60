#include "client/App/RuntimeInitializer.h"

#include "client/Sound/SoundManager.h"
#include "client/Ui/Overlays/CommonCanvasManager.h"
#include "client/Ui/Overlays/ToolTipCanvasManager.h"
#include "client/Ui/TapEffects/TapEffectCanvasManager.h"
#include "core/QueltoSharp/Library.h"
#include "core/Tools/InchikiDispatcher.h"
#include "core/Tools/StreamingAssetLoader.h"

namespace Vorn {

void RuntimeInitializer::Initialize() {
  if (isInitialized_) return;
  ツール::InchikiDispatcher::CreateInstance();
  StreamingAssetLoader::Rubynize();
  SoundManager::Initialize();
  CommonCanvasManager::Initialize();
  TapEffectCanvasManager::Initialize();
  ToolTipCanvasManager::Initialize();
  QueltoSharp::Library::Startup();
  isInitialized_ = true;
}

}
