#pragma once

// Tells how far the full download is: a ring and its percentage, shown only while one is under way.

#include "client/Frame/LoadingBarController.h"
#include "engine/Core/Object.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class BackgroundDownloadDisplay : public engine::Component {
public:
  // One that stays over all scenes.
  static BackgroundDownloadDisplay& CreateObject();

  // For a full download that finds no room. The player may be anywhere, and needn't answer.
  static void TellOfFullDisk();

  bool IsDownloading() const { return isDownloading_; }

  engine::Handle<engine::Object> downloadObject;
  engine::Handle<engine::Image> progressImage;
  engine::Handle<engine::Label> progressText;
  // Kept hidden. May be missing.
  engine::Handle<LoadingBarController> loadingBarController;
  FIELDS(downloadObject, progressImage, progressText, loadingBarController)

  void OnCreated() override;
  void OnFrame() override;

private:
  void ShowProgress(int32_t completed, int32_t all);

  int32_t progressMaxCount_ = 0, progressCompleteCount_ = 0;
  bool isDownloading_ = false;
};

}
