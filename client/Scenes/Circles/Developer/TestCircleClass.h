#pragma once

// For developers, in the scene "CircleTest": a panel that tries each operation of CircleApi, and two early
// layouts of the circle screen.

#include "client/Api/Circles/CircleApi.h"
#include "client/Frame/SceneBase.h"
#include "engine/Controls/Dropdown.h"
#include "engine/Controls/InputField.h"
#include "engine/Controls/Toggle.h"

namespace Vorn {

class CircleTestScene : public SceneBase {};

// Each button of the menu shows the inputs of its operation; Enter reads them and makes the call.
class TestCircleClass : public engine::Component {
public:
  engine::Handle<engine::Object> InputMenuObject, CreateUpdateObjects, SearchObjects;
  // Text inputs, then drop-downs.
  engine::Handle<engine::Object> title, announcement, circleID, userID, profile, circleRequirementValue,
      startTime, endTime, startTimeSearch, endTimeSearch;
  engine::Handle<engine::Object> relationStatus, memberHierarchy, circlePlayStyle, circleRequirement;
  engine::Handle<engine::Toggle> meetRequirement, noApplication, vacancy;
  FIELDS(InputMenuObject, CreateUpdateObjects, SearchObjects, title, announcement, circleID, userID, profile,
         circleRequirementValue, startTime, endTime, startTimeSearch, endTimeSearch, relationStatus,
         memberHierarchy, circlePlayStyle, circleRequirement, meetRequirement, noApplication, vacancy)

  void OnStarted() override { AllHide(); }

  void OnClickCreateCircle();
  void OnClickUpdateCircle();
  void OnClickListRecommendedCircles();
  void OnClickGetCircle();
  void OnClickSearchCircle();
  void OnClickGetUser();
  void OnClickGetCircleList();
  void OnClickApply();
  void OnClickAcceptApplication();
  void OnClickRefuseApplication();
  void OnClickInvite();
  void OnClickAcceptInvite();
  void OnClickRefuseInvite();
  void OnClickBan();
  void OnClickLiftBan();
  void OnClickWithdrawal();
  void OnClickKick();
  void OnClickElevateHierarchy();
  void Enter();
  OPERATIONS(OnClickCreateCircle, OnClickUpdateCircle, OnClickListRecommendedCircles, OnClickGetCircle,
             OnClickSearchCircle, OnClickGetUser, OnClickGetCircleList, OnClickApply,
             OnClickAcceptApplication, OnClickRefuseApplication, OnClickInvite, OnClickAcceptInvite,
             OnClickRefuseInvite, OnClickBan, OnClickLiftBan, OnClickWithdrawal, OnClickKick,
             OnClickElevateHierarchy, Enter)

  void AllHide();
  static void WebApiFailed();

private:
  // `call` throws when an input is no number.
  void Offer(std::initializer_list<engine::Handle<engine::Object>> inputs, std::function<void()> call);
  template <class Answer> void Try(engine::Routine<Answer> call);

  std::function<void()> enter_;
};

// Shows one of three pages with its heading.
class CircleController : public engine::Component {
public:
  engine::Handle<engine::Object> circlelist, search, create, circlelistTOP, searchTOP, createTOP, chatlistTop;
  FIELDS(circlelist, search, create, circlelistTOP, searchTOP, createTOP, chatlistTop)

  void OnStarted() override { HideCircle(); }

  void OnClickSearchPage() { Show(search, searchTOP); }
  void OnClickCirclelist() { Show(circlelist, circlelistTOP); }
  void OnClickCreate() { Show(create, createTOP); }
  void HideCircle();
  OPERATIONS(OnClickSearchPage, OnClickCirclelist, OnClickCreate, HideCircle)

private:
  void Show(engine::Handle<engine::Object> page, engine::Handle<engine::Object> heading);
};

// A founding form that only repeats its inputs.
class CirclCreate : public engine::Component {
public:
  engine::Handle<engine::InputField> circleName, profileText, startTime, endTime;
  engine::Handle<engine::Dropdown> playStyle;
  FIELDS(circleName, profileText, startTime, endTime, playStyle)

  void OnClickCreate();
  OPERATIONS(OnClickCreate)
};

}
