#include "client/Common/Register.h"

#include "client/Common/Downloads/BackgroundDownloadDisplay.h"

namespace Vorn {

void RegisterCommon() { engine::RegisterComponent<BackgroundDownloadDisplay>("BackgroundDownloadDisplay"); }

}
