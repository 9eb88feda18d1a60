#include "client/Common/Downloads/BackgroundDownloadDisplay.h"

#include "base/Format.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Ui/Instantiate.h"
#include "client/Ui/Overlays/ToasterManager.h"
#include "engine/Input/Input.h"

namespace Vorn {

BackgroundDownloadDisplay& BackgroundDownloadDisplay::CreateObject() {
  auto& canvas = Instantiate<engine::Object>("ui/BackgroundDownloader");
  canvas.KeepOverScenes();
  return *canvas.GetBelow<BackgroundDownloadDisplay>();
}

void BackgroundDownloadDisplay::TellOfFullDisk() {
  constexpr float SecondsToRead = 6;
  auto& toast = ToasterItem::Create();
  toast.SetText("空き容量が足りず、データを保存できません。");
  toast.Setting = ToasterSetting{.表示時間 = SecondsToRead};
  ToasterManager::Instance()->AddToaster(toast, false);
}

void BackgroundDownloadDisplay::OnCreated() {
  if (loadingBarController) loadingBarController->Owner().SetActive(false);
  downloadObject->SetActive(false);
  engine::Input::Happened().Add(Life(), [this](const engine::WindowEvent& event) {
    using Kind = engine::WindowEvent::Kind;
    if (event.kind == Kind::Pause) downloadObject->SetActive(false);
    if (event.kind == Kind::Resume) downloadObject->SetActive(progressCompleteCount_ < progressMaxCount_);
  });
}

void BackgroundDownloadDisplay::OnFrame() {
  auto downloader = BackgroundDownloader::Instance();
  if (!downloader) return;
  bool isUnderWay = downloader->IsDownloading();
  if (!isDownloading_ && !isUnderWay) return;
  if (!isDownloading_) downloadObject->SetActive(true);
  ShowProgress(downloader->DownloadCompleteCount(), downloader->DownloadFileCount());
  isDownloading_ = isUnderWay && progressCompleteCount_ < progressMaxCount_;
  if (!isDownloading_) downloadObject->SetActive(false);
}

void BackgroundDownloadDisplay::ShowProgress(int32_t completed, int32_t all) {
  if (completed == progressCompleteCount_ && all == progressMaxCount_) return;
  progressCompleteCount_ = completed, progressMaxCount_ = all;
  double share = all ? double(completed) / all : 1;
  progressImage->SetFill(float(share));
  progressText->SetText(base::Format("{0:F1}%", share * 100));
}

}
