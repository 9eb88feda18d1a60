#pragma once

#include "client/Common/Members/CircleMemberItem.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

// A scrolling list of members ("circles/members"). Rows are reused, and a long list is filled over several
// frames.
class CircleMemberListScroll : public engine::Component {
public:
  engine::Handle<engine::ScrollView> scrollRect;
  // The model of the rows, outside the scroll's content.
  engine::Handle<CircleMemberItem> scrollItem;
  FIELDS(scrollRect, scrollItem)

  void OnEnabled() override { Fill(); }

  // Fetches the circle's contributions first; when that fails, the members show no numbers.
  void Setup(CircleMemberRefs members, const VORN::CircleInfo& circle);
  void Setup(CircleMemberRefs members, ContributionsRef contributionList);
  void SetClickEvent(CircleMemberAction action) { onClickMember_ = std::move(action); }
  void OnClick(const CircleMemberRef& info) {
    if (onClickMember_) onClickMember_(info);
  }

private:
  engine::Routine<> FetchContributions(CircleMemberRefs members, int64_t circleId);
  void Fill();
  engine::Routine<> FillRows();

  CircleMemberAction onClickMember_;
  CircleMemberRefs members_;
  ContributionsRef contributions_;
  // How many of the members have their row.
  std::size_t filled_ = 0;
  engine::Started<> fetching_, filling_;
};

}
