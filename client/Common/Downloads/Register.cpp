#include "client/Common/Downloads/BackgroundDownloadDisplay.h"

namespace Vorn {

void RegisterCommonDownloads() {
  engine::RegisterComponent<BackgroundDownloadDisplay>("BackgroundDownloadDisplay");
}

}
