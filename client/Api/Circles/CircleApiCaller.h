#pragma once

// Starts an operation of CircleApi so that it outlives the screen that asked for it: the cache is brought up
// to date whatever becomes of the screen. After the operation's own arguments come the callbacks for an
// answer and for none, which must therefore be bound to their owner (CirclePrefabBase::Reply and Failed).

#include <tuple>

#include "client/Api/Callbacks.h"
#include "client/Api/Circles/CircleApi.h"

namespace Vorn {

class CircleApiCaller {
public:
  static void Establish(auto... args) { Run(CircleApi::Establish, args...); }
  static void GetCircleByNameAsync(auto... args) { Run(CircleApi::GetCircleByName, args...); }
  static void SearchCircle(auto... args) { Run(CircleApi::SearchCircle, args...); }
  static void UpdateProfile(auto... args) { Run(CircleApi::UpdateProfile, args...); }
  static void ListRecommendedCircles(auto... args) { Run(CircleApi::ListRecommendedCircles, args...); }
  static void ListUserCircle(auto... args) { Run(CircleApi::ListUserCircle, args...); }
  static void ListCircle(auto... args) { Run(CircleApi::ListCircle, args...); }
  static void Apply(auto... args) { Run(CircleApi::Apply, args...); }
  static void AcceptApplication(auto... args) { Run(CircleApi::AcceptApplication, args...); }
  static void RefuseApplication(auto... args) { Run(CircleApi::RefuseApplication, args...); }
  static void Withdrawal(auto... args) { Run(CircleApi::Withdrawal, args...); }
  static void Kick(auto... args) { Run(CircleApi::Kick, args...); }
  static void ElevateHierarchy(auto... args) { Run(CircleApi::ElevateHierarchy, args...); }
  static void CreateHashTag(auto... args) { Run(CircleApi::CreateHashTag, args...); }
  static void UpdateHashTag(auto... args) { Run(CircleApi::UpdateHashTag, args...); }
  static void DeleteHashTag(auto... args) { Run(CircleApi::DeleteHashTag, args...); }
  static void GetCircleHashTag(auto... args) { Run(CircleApi::GetCircleHashTag, args...); }
  static void GetRecommendHashTags(auto... args) { Run(CircleApi::GetRecommendHashTags, args...); }
  static void GetCircleFromHashTagId(auto... args) { Run(CircleApi::GetCircleFromHashTagId, args...); }
  static void GetCircleFromHashTagName(auto... args) { Run(CircleApi::GetCircleFromHashTagName, args...); }

private:
  template <class Answer, class... Wants, class... Args>
  static void Run(engine::Routine<Answer> (*operation)(Wants...), Args... args) {
    constexpr std::size_t count = sizeof...(Wants);
    static_assert(sizeof...(Args) == count + 2, "the arguments, then the two callbacks");
    std::tuple<Args...> all(std::move(args)...);
    [&]<std::size_t... I>(std::index_sequence<I...>) {
      engine::StartRoutine(
          Tell(operation(std::get<I>(all)...), std::get<count>(all), std::get<count + 1>(all)));
    }(std::make_index_sequence<count>());
  }
};

}
