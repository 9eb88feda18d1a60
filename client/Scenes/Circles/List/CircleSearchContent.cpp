#include "client/Scenes/Circles/List/CircleSearchContent.h"

#include "base/Format.h"
#include "client/Scenes/Circles/CircleScreens.h"
#include "core/State/Account.h"

namespace Vorn {

engine::Routine<> CircleSearchViewBase::Search() {
  Loading busy;
  auto circles = co_await Ask();
  if (circles && onReceiveSearchResultEvent_) onReceiveSearchResultEvent_(*circles);
}

void CircleSearchTagView::Initialize() {
  chips->SetClickEvent([this](auto& tag) { OnClickHashTag(tag); });
}

void CircleSearchTagView::OnClickHashTag(const CircleHashTag::Tag& tag) {
  searchText->SetText(tag->Name);
  OnClickSearch();
}

auto CircleSearchTagView::Ask() -> Asking<Circles> {
  return CircleApiCaller::GetCircleFromHashTagName(searchText->GetText());
}

void CircleSearchConditionsView::Setup() {
  for (auto& hour : {StartAtHour, EndAtHour}) hour->Setup(0, 23, 0, 1, true);
  for (auto& minute : {StartAtMinute, EndAtMinute}) minute->Setup(0, 50, 0, 10, true);
  for (auto& changer : {StartAtHour, StartAtMinute, EndAtHour, EndAtMinute}) {
    changer->SetValueFormat("{0:D2}");
    changer->ShowValue();
  }
  checkTotalStrength->SetOn(false);
  checkVacancy->SetOn(false);
}

auto CircleSearchConditionsView::Ask() -> Asking<Circles> {
  CircleSearchInfo info{.OnlyNoApplication = checkTotalStrength->IsOn(),
                        .RequirementValue = Account::headerInfo->UserInfo->UserPropertyInfo->TotalStrength,
                        .OnlyVacancy = checkVacancy->IsOn(),
                        .StartHour = int32_t(StartAtHour->Value()),
                        .StartMinute = int32_t(StartAtMinute->Value()),
                        .EndHour = int32_t(EndAtHour->Value()),
                        .EndMinute = int32_t(EndAtMinute->Value())};
  return CircleApiCaller::SearchCircle(info);
}

auto CircleSearchNameView::Ask() -> Asking<Circles> {
  return CircleApiCaller::GetCircleByNameAsync(searchText->GetText());
}

void CircleSearchContent::Initialize() {
  searchTagView->Initialize();
  // Also the tab that is on answers: it brings its view back in place of the results.
  tabs.at(0)->pressed.Add(Life(), [this] { OnClickSearchTag(); });
  tabs.at(1)->pressed.Add(Life(), [this] { OnClickSearchConditions(); });
  tabs.at(2)->pressed.Add(Life(), [this] { OnClickSearchName(); });
  for (auto* view : Owner().GetAllBelow<CircleSearchViewBase>(true)) {
    view->SetReceiveSearchResultEvent([this](auto& circles) { OnReceiveSearchResult(circles); });
  }
}

void CircleSearchContent::OnClickCircleItem(const CircleRef& info) {
  OpenCircleScreen("CircleProfile", 3, info);
}

void CircleSearchContent::ChangeState(CircleSearchState state) {
  state_ = state;
  found_.reset();
  bool isSearching = state != CircleSearchState::Recommend;
  recommendCirclesTitle->SetActive(!isSearching);
  searchViewButton->SetActive(!isSearching);
  searchViewParent->SetActive(isSearching);
  if (isSearching) tabs.at(std::size_t(state) - 1)->SetOn(true);
  ShowView(state);
  notFoundCircle->SetActive(false);
  // A late reply would take the place of what the player has turned to.
  filling_.Stop();
  if (state == CircleSearchState::Recommend) filling_ = Start(ShowRecommended());
  if (state == CircleSearchState::Tag) filling_ = Start(ShowTags());
  if (state == CircleSearchState::Conditions) searchConditionsView->Setup();
}

void CircleSearchContent::ShowView(CircleSearchState state) {
  searchTagView->Owner().SetActive(state == CircleSearchState::Tag);
  searchConditionsView->Owner().SetActive(state == CircleSearchState::Conditions);
  searchNameView->Owner().SetActive(state == CircleSearchState::Name);
  scroll->Owner().SetActive(state == CircleSearchState::Recommend);
}

engine::Routine<> CircleSearchContent::ShowRecommended() {
  Loading busy;
  if (auto circles = co_await CircleApiCaller::ListRecommendedCircles()) SetScroll(*circles);
}

engine::Routine<> CircleSearchContent::ShowTags() {
  Loading busy;
  if (auto tags = co_await CircleApi::GetRecommendHashTags()) searchTagView->Setup(*tags);
}

void CircleSearchContent::OnReceiveSearchResult(const CircleApi::Circles& circles) {
  found_ = circles;
  // Nobody sees what the view behind the results is still waiting for.
  filling_.Stop();
  ShowView(CircleSearchState::Recommend);
  SetScroll(circles);
}

void CircleSearchContent::SetScroll(const CircleApi::Circles& circles) {
  for (auto& item : std::exchange(circleItems_, {})) item->Destroy();
  for (auto& circle : circles) {
    auto& object = circleRecommendPrefab->Owner().Copy(scroll->content.Get());
    object.SetActive(true);
    auto& row = *object.Get<CircleRecommendPrefab>();
    row.SetClickEvent(OnClickCircleItem);
    row.SetData(circle);
    circleItems_.push_back(object);
  }
  scroll->SetHeight(1);
  notFoundCircle->SetActive(circles.empty());
  if (auto* screen = Owner().GetInParents<CirclePrefabBase>()) screen->SetClickPlaySeEvent();
}

}
