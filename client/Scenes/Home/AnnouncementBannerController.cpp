/*
 * Turns a list of banners into carousel pages. SetSpinBox keeps the usable entries and tells the
 * spin box how many there are; the spin box then asks for pages by index and hands them back to be
 * destroyed. Each page keeps its banner's target for the tap.
 */
#include "client/Scenes/Home/AnnouncementBannerController.h"

#include "client/Common/Navigation/ToSceneController.h"
#include "client/Loader/ResourcesLoader.h"
#include "engine/Draw/Device.h"

namespace Vorn {

void AnnouncementBannerContent::SetUp(const VORN::AnnouncementBannerInfo& info) {
  bannerImage->SetSprite(ResourcesLoader::LoadBanner(info.ImageId));
  moveType_ = info.MoveType;
  move_ = info.Move;
  value_ = info.Value;
}

void AnnouncementBannerContent::ToMove() {
  if (moveType_ == VORN::BannerMoveType::WebSite) {
    engine::Device::OpenAddress(move_);
  } else {
    ToSceneController::CheckToScene(move_, value_);
  }
}

void AnnouncementBannerController::SetSpinBox(const Banners& info) {
  keepBannerInfo_.clear();
  for (auto& banner : info) {
    // Dropping null entries here keeps indices and pages in step and lets RequestContent
    // dereference without a check.
    if (banner) keepBannerInfo_.push_back(banner);
  }
  Owner().SetActive(!keepBannerInfo_.empty());
  if (!keepBannerInfo_.empty()) announcementBannerSpinBox->Setup(int32_t(keepBannerInfo_.size()), *this, 0);
}

engine::Object* AnnouncementBannerController::RequestContent(int32_t index) {
  // Each page is a fresh copy of the template, owned by the carousel until BackContent destroys
  // it.
  engine::Object& page = announcementBannerContent->Owner().Copy();
  page.SetActive(true);
  page.Get<AnnouncementBannerContent>()->SetUp(*keepBannerInfo_[std::size_t(index)]);
  return &page;
}

void AnnouncementBannerController::BackContent(engine::Object* content) {
  if (content) content->Destroy();
}

}
