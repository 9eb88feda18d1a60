#pragma once

// Where the player looks for a circle: the recommendations first, and behind the loupe a search by tag, by
// conditions and by name. A search's results replace its view until a tab is pressed again.

#include "client/Api/Circles/CircleApi.h"
#include "client/Common/Parts/ValueChanger.h"
#include "client/Scenes/Circles/List/CircleRows.h"
#include "engine/Controls/InputField.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

ENUM(CircleSearchState, Recommend, Tag, Conditions, Name)

class CircleSearchViewBase : public engine::Component {
public:
  using Circles = CircleApi::Circles;

  void OnClickSearch() { Start(Search()); }
  OPERATIONS(OnClickSearch)

  void SetReceiveSearchResultEvent(std::function<void(const Circles&)> action) {
    onReceiveSearchResultEvent_ = std::move(action);
  }

protected:
  // Asks for what has been entered.
  virtual Asking<Circles> Ask() = 0;

private:
  engine::Routine<> Search();

  std::function<void(const Circles&)> onReceiveSearchResultEvent_;
};

class CircleSearchTagView : public CircleSearchViewBase {
public:
  engine::Handle<engine::InputField> searchText;
  engine::Handle<CircleHashTagGroup> chips;
  FIELDS(searchText, chips)

  void OnClickHashTag(const CircleHashTag::Tag& tag);
  void Initialize();
  void Setup(const CircleApi::HashTags& tags) { chips->SetHashTags(tags); }

protected:
  Asking<Circles> Ask() override;
};

class CircleSearchConditionsView : public CircleSearchViewBase {
public:
  engine::Handle<ValueChanger> StartAtHour, StartAtMinute, EndAtHour, EndAtMinute;
  // The first one asks for circles that need no application.
  engine::Handle<engine::Toggle> checkTotalStrength, checkVacancy;
  FIELDS(StartAtHour, StartAtMinute, EndAtHour, EndAtMinute, checkTotalStrength, checkVacancy)

  void Setup();

protected:
  Asking<Circles> Ask() override;
};

class CircleSearchNameView : public CircleSearchViewBase {
public:
  engine::Handle<engine::InputField> searchText;
  FIELDS(searchText)

protected:
  Asking<Circles> Ask() override;
};

class CircleSearchContent : public engine::Component {
public:
  engine::Handle<engine::Object> recommendCirclesTitle, searchViewButton, searchViewParent, notFoundCircle;
  // Of the states Tag, Conditions and Name.
  std::vector<engine::Handle<engine::Toggle>> tabs;
  engine::Handle<CircleSearchTagView> searchTagView;
  engine::Handle<CircleSearchConditionsView> searchConditionsView;
  engine::Handle<CircleSearchNameView> searchNameView;
  engine::Handle<engine::ScrollView> scroll;
  engine::Handle<CircleRecommendPrefab> circleRecommendPrefab;
  FIELDS(recommendCirclesTitle, searchViewButton, searchViewParent, notFoundCircle, tabs, searchTagView,
         searchConditionsView, searchNameView, scroll, circleRecommendPrefab)

  // Whenever it is shown, it begins with the recommendations.
  void OnEnabled() override { ChangeState(CircleSearchState::Recommend); }
  void OnDisabled() override { found_.reset(); }

  void OnClickLoupe() { ChangeState(CircleSearchState::Tag); }
  void OnClickSearchTag() { ChangeState(CircleSearchState::Tag); }
  void OnClickSearchConditions() { ChangeState(CircleSearchState::Conditions); }
  void OnClickSearchName() { ChangeState(CircleSearchState::Name); }
  OPERATIONS(OnClickLoupe)
  static void OnClickCircleItem(const CircleRef& info);

  void Initialize();
  void Setup(CircleSearchState state) { ChangeState(state); }
  void ChangeState(CircleSearchState state);
  void OnReceiveSearchResult(const CircleApi::Circles& circles);
  void SetScroll(const CircleApi::Circles& circles);

  CircleSearchState State() const { return state_; }
  // What the last search has found, as long as it is shown.
  const std::optional<CircleApi::Circles>& Found() const { return found_; }

private:
  engine::Routine<> ShowRecommended();
  engine::Routine<> ShowTags();
  // The view of that state; for Recommend, the results.
  void ShowView(CircleSearchState state);

  std::vector<engine::Handle<engine::Object>> circleItems_;
  CircleSearchState state_ = CircleSearchState::Recommend;
  std::optional<CircleApi::Circles> found_;
  engine::Started<> filling_;
};

}
