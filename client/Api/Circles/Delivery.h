#pragma once

// What the client knows about circles: the one that the player looks at, the player's own, the last member
// list, the recommendations, and how many chat messages are unread. CircleApi writes the server's replies
// here. The data stays until the program ends, and a change raises no event.

#include <map>

#include "core/Shared/Services/CircleInfo.h"

namespace VORN {
struct ContributionRewardList;
}

namespace Vorn {

using CircleRef = VORN::Ref<VORN::CircleInfo>;
using CircleMemberRef = VORN::Ref<VORN::CircleMemberInfo>;
using CircleMemberRefs = VORN::List<CircleMemberRef>;

struct Delivery {
  class Circle {
  public:
    using List = VORN::List<CircleRef>;

    // The circle that the circle screens, the chat and the raids act on.
    static inline int64_t SelectCircleID = 0;
    static inline int64_t MyUserID = 0;

    // The player picks a circle: sets both SelectCircleID and the record.
    static void Select(CircleRef info) {
      SelectCircleID = info->Id;
      selectCircle_ = std::move(info);
    }
    // Absent until a circle is picked, and after leaving the last one. Replies replace the record alone, so
    // it may describe another circle than SelectCircleID.
    static const CircleRef& SelectCircle() { return selectCircle_; }
    static void SetSelectCircleInfo(CircleRef info) { selectCircle_ = std::move(info); }

    // The circles that the player belongs to. Absent entries are left out, as in the other lists.
    static const List& SubscribedCircles() { return subscribedCircles_; }
    static void SetSubscribedCircles(List circles) { subscribedCircles_ = Present(std::move(circles)); }
    static const List& RecommendedCircles() { return recommendedCircles_; }
    static void SetRecommendedCircleInfo(List circles) { recommendedCircles_ = Present(std::move(circles)); }

    // The last list that was fetched, be it of members or of applicants.
    static const CircleMemberRefs& CircleMembers() { return circleMembers_; }
    static void SetCircleMembers(CircleMemberRefs members) { circleMembers_ = Present(std::move(members)); }
    static void SetCircleMember(std::size_t index, CircleMemberRef member) {
      circleMembers_.at(index) = std::move(member);
    }
    static const CircleMemberRef& SelectCircleMember() { return selectCircleMember_; }
    static void SetSelectCircleMember(CircleMemberRef member) { selectCircleMember_ = std::move(member); }

    // Messages pushed since the circle's chat was last opened or closed.
    static int32_t GetCircleChat(int64_t circleId) { return circleChat_[circleId]; }
    static void SetCircleChat(int64_t circleId, int32_t count) { circleChat_[circleId] = count; }

    static const VORN::Ref<VORN::ContributionRewardList>& SelectCircleContributionRewards() {
      return selectCircleContributionRewards_;
    }
    static void SetSelectCircleContributionRewardsInfo(VORN::Ref<VORN::ContributionRewardList> rewards) {
      selectCircleContributionRewards_ = std::move(rewards);
    }

  private:
    template <class Records> static Records Present(Records records) {
      std::erase(records, nullptr);
      return records;
    }

    static inline List recommendedCircles_ = List::Empty(), subscribedCircles_ = List::Empty();
    static inline CircleMemberRefs circleMembers_ = CircleMemberRefs::Empty();
    static inline CircleRef selectCircle_;
    static inline CircleMemberRef selectCircleMember_ = VORN::CircleMemberInfo{};
    static inline std::map<int64_t, int32_t> circleChat_;
    static inline VORN::Ref<VORN::ContributionRewardList> selectCircleContributionRewards_;
  };
};

}
