#pragma once

// A member of a circle, or an applicant, as a row: face, name, honor, introduction, role and contribution to
// the raid. Its template is "circles/member".

#include "client/Api/Circles/Delivery.h"
#include "client/Common/Honors/Honor.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "core/Shared/Services/CircleRaidService.h"

namespace Vorn {

using ContributionsRef = VORN::Ref<VORN::CurrentContributionList>;

// The mark of a master or a sub-master. It hides for everybody else.
class CircleHierarchy : public engine::Component {
public:
  engine::Handle<engine::Object> mastar, submaster;
  FIELDS(mastar, submaster)

  void SetHierarchy(VORN::MemberHierarchy hierarchy);
};

class CircleMemberItem : public engine::Component {
public:
  engine::Handle<engine::Label> name, introduction;
  engine::Handle<PlayerIcon> icon;
  engine::Handle<Honor> honor;
  engine::Handle<CircleHierarchy> hierarchy;
  engine::Handle<CaptionLabel> pointLabel;
  FIELDS(name, introduction, icon, honor, hierarchy, pointLabel)

  void OnClick() {
    if (callback_) callback_(info_);
  }
  OPERATIONS(OnClick)

  // A member without an entry in the list, which may be absent, shows no number.
  void SetDatum(CircleMemberRef info, const ContributionsRef& contributionList);
  void SetCallback(CircleMemberAction callback) { callback_ = std::move(callback); }
  void SetHonor(int64_t) {}
  const CircleMemberRef& GetInfo() const { return info_; }

private:
  CircleMemberAction callback_;
  CircleMemberRef info_ = VORN::CircleMemberInfo{};
};

}
