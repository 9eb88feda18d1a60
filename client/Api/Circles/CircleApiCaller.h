#pragma once

// The operations of CircleApi for screens that may be left meanwhile: each goes on to its end, which brings
// the cache up to date, also when the routine that awaits it has gone.
//
//   if (co_await CircleApiCaller::Apply(circleId)) OnApplied();

#include "client/Api/Circles/CircleApi.h"

namespace Vorn {

class CircleApiCaller {
public:
  static auto Establish(auto... args) { return Complete(CircleApi::Establish(args...)); }
  static auto GetCircleByNameAsync(auto... args) { return Complete(CircleApi::GetCircleByName(args...)); }
  static auto SearchCircle(auto... args) { return Complete(CircleApi::SearchCircle(args...)); }
  static auto UpdateProfile(auto... args) { return Complete(CircleApi::UpdateProfile(args...)); }
  static auto ListRecommendedCircles() { return Complete(CircleApi::ListRecommendedCircles()); }
  static auto ListUserCircle(auto... args) { return Complete(CircleApi::ListUserCircle(args...)); }
  static auto ListCircle(auto... args) { return Complete(CircleApi::ListCircle(args...)); }
  static auto Apply(auto... args) { return Complete(CircleApi::Apply(args...)); }
  static auto AcceptApplication(auto... args) { return Complete(CircleApi::AcceptApplication(args...)); }
  static auto RefuseApplication(auto... args) { return Complete(CircleApi::RefuseApplication(args...)); }
  static auto Withdrawal(auto... args) { return Complete(CircleApi::Withdrawal(args...)); }
  static auto Kick(auto... args) { return Complete(CircleApi::Kick(args...)); }
  static auto ElevateHierarchy(auto... args) { return Complete(CircleApi::ElevateHierarchy(args...)); }
  static auto CreateHashTag(auto... args) { return Complete(CircleApi::CreateHashTag(args...)); }
  static auto UpdateHashTag(auto... args) { return Complete(CircleApi::UpdateHashTag(args...)); }
  static auto DeleteHashTag(auto... args) { return Complete(CircleApi::DeleteHashTag(args...)); }
  static auto GetCircleHashTag(auto... args) { return Complete(CircleApi::GetCircleHashTag(args...)); }
  static auto GetRecommendHashTags() { return Complete(CircleApi::GetRecommendHashTags()); }
  static auto GetCircleFromHashTagId(auto... args) {
    return Complete(CircleApi::GetCircleFromHashTagId(args...));
  }
  static auto GetCircleFromHashTagName(auto... args) {
    return Complete(CircleApi::GetCircleFromHashTagName(args...));
  }

private:
  template <class Answer> static engine::Routine<Answer> Complete(engine::Routine<Answer> operation) {
    co_return co_await engine::StartRoutine(std::move(operation));
  }
};

}
