#include "client/Scenes/Home/AnnouncementBannerController.h"

#include "client/Common/Bars/ToSceneController.h"
#include "client/Loader/ResourcesLoader.h"
#include "engine/Draw/Device.h"

namespace Vorn {

void AnnouncementBannerContent::SetUp(const VORN::AnnouncementBannerInfo& info) {
  bannerImage->SetSprite(ResourcesLoader::LoadBanner(info.ImageId));
  moveType_ = info.MoveType;
  move_ = info.Move;
}

void AnnouncementBannerContent::ToMove() {
  if (moveType_ == VORN::BannerMoveType::WebSite) {
    engine::Device::OpenAddress(move_);
  } else {
    ToSceneController::CheckToScene(move_);
  }
}

void AnnouncementBannerController::SetSpinBox(Banners info) {
  keepBannerInfo_ = std::move(info);
  announcementBannerSpinBox->Setup(int32_t(keepBannerInfo_.size()), *this, 0);
}

engine::Object* AnnouncementBannerController::RequestContent(int32_t index) {
  engine::Object& page = announcementBannerContent->Owner().Copy();
  page.Get<AnnouncementBannerContent>()->SetUp(*keepBannerInfo_[std::size_t(index)]);
  page.SetActive(true);
  return &page;
}

void AnnouncementBannerController::BackContent(engine::Object* content) {
  if (content) content->Destroy();
}

}
