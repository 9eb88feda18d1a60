#pragma once

// What the client knows about circles: the one that the player looks at, the player's own, the last member
// list, the recommendations, and how many chat messages are unread. CircleApi writes the server's replies
// here. The data stays until another player plays, and a change raises no event.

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
      All().selectCircle = std::move(info);
    }
    // Absent until a circle is picked, and after leaving the last one. Replies replace the record alone, so
    // it may describe another circle than SelectCircleID.
    static const CircleRef& SelectCircle() { return All().selectCircle; }
    static void SetSelectCircleInfo(CircleRef info) { All().selectCircle = std::move(info); }

    // The circles that the player belongs to. Absent entries are left out, as in the other lists.
    static const List& SubscribedCircles() { return All().subscribedCircles; }
    static void SetSubscribedCircles(List circles) { All().subscribedCircles = Present(std::move(circles)); }
    static const List& RecommendedCircles() { return All().recommendedCircles; }
    static void SetRecommendedCircleInfo(List circles) {
      All().recommendedCircles = Present(std::move(circles));
    }

    // The last list that was fetched, be it of members or of applicants.
    static const CircleMemberRefs& CircleMembers() { return All().circleMembers; }
    static void SetCircleMembers(CircleMemberRefs members) {
      All().circleMembers = Present(std::move(members));
    }
    static void SetCircleMember(std::size_t index, CircleMemberRef member) {
      All().circleMembers.at(index) = std::move(member);
    }
    static const CircleMemberRef& SelectCircleMember() { return All().selectCircleMember; }
    static void SetSelectCircleMember(CircleMemberRef member) {
      All().selectCircleMember = std::move(member);
    }

    // Messages pushed since the circle's chat was last opened or closed.
    static int32_t GetCircleChat(int64_t circleId) { return All().circleChat[circleId]; }
    static void SetCircleChat(int64_t circleId, int32_t count) { All().circleChat[circleId] = count; }

    static const VORN::Ref<VORN::ContributionRewardList>& SelectCircleContributionRewards() {
      return All().selectCircleContributionRewards;
    }
    static void SetSelectCircleContributionRewardsInfo(VORN::Ref<VORN::ContributionRewardList> rewards) {
      All().selectCircleContributionRewards = std::move(rewards);
    }

    // Another player plays.
    static void Forget() {
      SelectCircleID = MyUserID = 0;
      All() = {};
    }

  private:
    template <class Records> static Records Present(Records records) {
      std::erase(records, nullptr);
      return records;
    }

    // Forget empties all of it.
    struct Known {
      List recommendedCircles = List::Empty(), subscribedCircles = List::Empty();
      CircleMemberRefs circleMembers = CircleMemberRefs::Empty();
      CircleRef selectCircle;
      CircleMemberRef selectCircleMember = VORN::CircleMemberInfo{};
      std::map<int64_t, int32_t> circleChat;
      VORN::Ref<VORN::ContributionRewardList> selectCircleContributionRewards;
    };
    static Known& All() {
      static Known known;
      return known;
    }
  };
};

}
