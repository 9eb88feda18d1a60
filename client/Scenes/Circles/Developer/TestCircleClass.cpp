#include "client/Scenes/Circles/Developer/TestCircleClass.h"

#include "base/Format.h"
#include "base/Log.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Scenes/Circles/CircleScreens.h"

namespace Vorn {

namespace {

using Input = engine::Handle<engine::Object>;

base::Text TextOf(Input field) { return field->Get<engine::InputField>()->GetText(); }

template <class T = int64_t> T Number(Input field) {
  auto number = CircleUtility::ParseId(TextOf(field));
  if (!number || !std::in_range<T>(*number)) throw std::invalid_argument(field->Name());
  return T(*number);
}

// The member with the drop-down's index, or the first one when there is none.
template <class E> E Chosen(Input dropdown) {
  auto value = E(dropdown->Get<engine::Dropdown>()->Value());
  return base::EnumName(value).empty() ? E{} : value;
}

}

void TestCircleClass::AllHide() {
  for (auto& object : {InputMenuObject, CreateUpdateObjects, title, announcement, SearchObjects, circleID,
                       userID, relationStatus, memberHierarchy}) {
    object->SetActive(false);
  }
  enter_ = nullptr;
}

void TestCircleClass::Offer(std::initializer_list<Input> inputs, std::function<void()> call) {
  AllHide();
  InputMenuObject->SetActive(true);
  for (auto& input : inputs) input->SetActive(true);
  enter_ = std::move(call);
}

void TestCircleClass::Enter() {
  try {
    if (enter_) enter_();
  } catch (const std::invalid_argument&) {
    base::Log::Info("入力が正しくない。");
  }
  InputMenuObject->SetActive(false);
}

template <class Answer> static engine::Routine<> TellIfFailed(engine::Routine<Answer> call) {
  if (!co_await std::move(call)) TestCircleClass::WebApiFailed();
}

template <class Answer> void TestCircleClass::Try(engine::Routine<Answer> call) {
  Start(TellIfFailed(std::move(call)));
}

void TestCircleClass::WebApiFailed() { ShowResult("情報", "通信に失敗しました"); }

void TestCircleClass::OnClickCreateCircle() {
  Offer({CreateUpdateObjects, title}, [this] { Try(CircleApi::Establish(TextOf(title))); });
}

void TestCircleClass::OnClickUpdateCircle() {
  Offer({CreateUpdateObjects, announcement, circleID}, [this] {
    Try(CircleApi::UpdateProfile({.CircleId = Number(circleID),
                                  .Message = TextOf(title),
                                  .Announcement = TextOf(profile),
                                  .Style = Chosen<VORN::CirclePlayStyle>(circlePlayStyle),
                                  .Requirement = Chosen<VORN::CircleRequirement>(circleRequirement),
                                  .RequirementValue = Number<int32_t>(circleRequirementValue),
                                  .StartActiveHour = Number<int32_t>(startTime),
                                  .EndActiveHour = Number<int32_t>(endTime)}));
  });
}

void TestCircleClass::OnClickListRecommendedCircles() {
  Offer({}, [this] { Try(CircleApi::ListRecommendedCircles()); });
}

void TestCircleClass::OnClickGetCircle() {
  Offer({circleID}, [this] { Start(CircleApi::GetCircle(Number(circleID))); });
}

void TestCircleClass::OnClickSearchCircle() {
  Offer({SearchObjects}, [this] {
    Try(CircleApi::SearchCircle({.OnlyNoApplication = noApplication->IsOn(),
                                 .RequirementValue = meetRequirement->IsOn() ? 3000 : -1,
                                 .OnlyVacancy = vacancy->IsOn(),
                                 .StartHour = Number<int32_t>(startTimeSearch),
                                 .StartMinute = 0,
                                 .EndHour = Number<int32_t>(endTimeSearch),
                                 .EndMinute = 0}));
  });
}

void TestCircleClass::OnClickGetUser() {
  Offer({circleID, relationStatus}, [this] {
    Try(CircleApi::ListUserCircle(Number(circleID), Chosen<VORN::CircleRelationStatus>(relationStatus)));
  });
}

void TestCircleClass::OnClickGetCircleList() {
  Offer({relationStatus},
        [this] { Try(CircleApi::ListCircle(Chosen<VORN::CircleRelationStatus>(relationStatus))); });
}

void TestCircleClass::OnClickApply() {
  Offer({circleID}, [this] { Try(CircleApi::Apply(Number(circleID))); });
}

void TestCircleClass::OnClickAcceptApplication() {
  Offer({userID, circleID}, [this] { Try(CircleApi::AcceptApplication(Number(circleID), Number(userID))); });
}

void TestCircleClass::OnClickRefuseApplication() {
  Offer({userID, circleID}, [this] { Try(CircleApi::RefuseApplication(Number(circleID), Number(userID))); });
}

void TestCircleClass::OnClickInvite() {
  Offer({userID, circleID}, [this] { Start(CircleApi::Invite(Number(circleID), Number(userID))); });
}

void TestCircleClass::OnClickAcceptInvite() {
  Offer({userID, circleID}, [this] { Start(CircleApi::AcceptInvite(Number(circleID))); });
}

void TestCircleClass::OnClickRefuseInvite() {
  Offer({circleID}, [this] { Start(CircleApi::RefuseInvite(Number(circleID))); });
}

void TestCircleClass::OnClickBan() {
  Offer({userID, circleID}, [this] { Start(CircleApi::Ban(Number(circleID), Number(userID))); });
}

void TestCircleClass::OnClickLiftBan() {
  Offer({userID, circleID}, [this] { Start(CircleApi::LiftBan(Number(circleID), Number(userID))); });
}

void TestCircleClass::OnClickWithdrawal() {
  Offer({circleID}, [this] { Try(CircleApi::Withdrawal(Number(circleID))); });
}

void TestCircleClass::OnClickKick() {
  Offer({userID, circleID}, [this] { Try(CircleApi::Kick(Number(circleID), Number(userID))); });
}

void TestCircleClass::OnClickElevateHierarchy() {
  Offer({userID, circleID, memberHierarchy}, [this] {
    Try(CircleApi::ElevateHierarchy(Number(circleID), Number(userID),
                                    Chosen<VORN::MemberHierarchy>(memberHierarchy)));
  });
}

void CircleController::HideCircle() {
  for (auto& object : {circlelist, search, create, circlelistTOP, searchTOP, createTOP})
    object->SetActive(false);
}

void CircleController::Show(Input page, Input heading) {
  HideCircle();
  chatlistTop->SetActive(false);
  page->SetActive(true);
  heading->SetActive(true);
}

void CirclCreate::OnClickCreate() {
  auto text = base::Format(
      "サークル名:{0}\nプロフィールテキスト:{1}\nプレイスタイル:{2}\nプレイ時間:{3}時～{4}時\n",
      circleName->GetText(), profileText->GetText(), playStyle->Options().at(std::size_t(playStyle->Value())),
      startTime->GetText(), endTime->GetText());
  ShowResult("作成しました。", engine::Literal(text));
}

}
