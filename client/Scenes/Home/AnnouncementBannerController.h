#pragma once

// The home screen's carousel of announcement banners, a page each. A tap opens the banner's web page or
// scene.

#include "client/Common/SpinBox/SpinBox.h"
#include "core/Shared/Services/BannerService.h"

namespace Vorn {

class AnnouncementBannerContent : public engine::Component {
public:
  engine::Handle<engine::Image> bannerImage;
  FIELDS(bannerImage)

  void SetUp(const VORN::AnnouncementBannerInfo& info);
  void ToMove();
  OPERATIONS(ToMove)

private:
  VORN::BannerMoveType moveType_ = {};
  base::Text move_, value_;
};

class AnnouncementBannerController : public engine::Component, public ISpinBoxEventReceiver {
public:
  using Banners = VORN::List<VORN::Ref<VORN::AnnouncementBannerInfo>>;

  engine::Handle<SpinBox> announcementBannerSpinBox;
  engine::Handle<AnnouncementBannerContent> announcementBannerContent;
  FIELDS(announcementBannerSpinBox, announcementBannerContent)

  // Skips absent entries. An empty list hides the carousel.
  void SetSpinBox(const Banners& info);

  engine::Object* RequestContent(int32_t index) override;
  void BackContent(engine::Object* content) override;
  void SelectContent(int32_t) override {}

private:
  Banners keepBannerInfo_;
};

}
