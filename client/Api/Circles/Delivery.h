#pragma once

// What the client knows about circles: the one that the player looks at, the player's own, the last member
// list, the recommendations, and how many chat messages are unread. CircleApi writes the server's replies
// here. The data stays until another player plays, and a change raises no event.

#include <algorithm>
#include <functional>
#include <map>

#include "core/Shared/Services/CircleInfo.h"

namespace VORN {
struct ContributionRewardList;
}

namespace Vorn {

using CircleRef = VORN::Ref<VORN::CircleInfo>;
using CircleMemberRef = VORN::Ref<VORN::CircleMemberInfo>;
// What is called for the one that the player taps.
using CircleAction = std::function<void(const CircleRef&)>;
using CircleMemberAction = std::function<void(const CircleMemberRef&)>;
using CircleMemberRefs = VORN::List<CircleMemberRef>;

struct Delivery {
  class Circle {
  public:
    using List = VORN::List<CircleRef>;

    static inline int64_t MyUserID = 0;

    // The circle that the circle screens, the chat and the raids act on. Absent until one is picked, and
    // after leaving the last one; its id is 0 then.
    static const CircleRef& SelectCircle() { return All().selectCircle; }
    static int64_t SelectCircleID() { return SelectCircle() ? SelectCircle()->Id : 0; }
    static void Select(CircleRef info) { All().selectCircle = std::move(info); }
    // A newer record of a circle, which takes the place of the older ones. It selects nothing.
    static void SetSelectCircleInfo(const CircleRef& info) {
      if (info->Id == SelectCircleID()) Select(info);
      std::ranges::replace_if(
          All().subscribedCircles, [&](auto& circle) { return circle->Id == info->Id; }, info);
    }

    // The circles that the player belongs to. Absent entries are left out, as in the other lists.
    static const List& SubscribedCircles() { return All().subscribedCircles; }
    static void SetSubscribedCircles(List circles) { All().subscribedCircles = Present(std::move(circles)); }
    // Absent when the player doesn't belong to it.
    static CircleRef FindSubscribed(int64_t circleId) {
      auto found = std::ranges::find(SubscribedCircles(), circleId, &VORN::CircleInfo::Id);
      return found == SubscribedCircles().end() ? nullptr : *found;
    }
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
      MyUserID = 0;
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
