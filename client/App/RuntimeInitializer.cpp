#include "client/App/RuntimeInitializer.h"

#include "core/QueltoSharp/Library.h"
#include "core/Tools/InchikiDispatcher.h"
#include "core/Tools/StreamingAssetLoader.h"

namespace Vorn {

void RuntimeInitializer::Initialize() {
  if (isInitialized_) return;
  ツール::InchikiDispatcher::CreateInstance();
  StreamingAssetLoader::Rubynize();
  QueltoSharp::Library::Startup();
  isInitialized_ = true;
}

}
