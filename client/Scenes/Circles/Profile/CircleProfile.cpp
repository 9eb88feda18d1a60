#include "client/Scenes/Circles/Profile/CircleProfile.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Common/Circles/CircleList.h"
#include "client/Common/Circles/CircleParts.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Scenes/Circles/Profile/CircleEditDialogs.h"
#include "client/Ui/Dialogs/ActiveTimeDialogContent.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

using VORN::CircleKickPolicy;
using VORN::CircleRequirement;

namespace {
const TextDialogButtonSetting Cancel{0, "キャンセル", ButtonType::Negative};
}

void CircleProfileBase::ReceiveBridgeData(const base::Any& bridgeData) {
  if (auto* circle = bridgeData.As<CircleRef>(); circle && *circle) circleInfo_ = *circle;
}

void CircleProfileBase::OnStart() {
  SetDatum(*circleInfo_);
  stamp->SetActive(IsSubscribed());
}

bool CircleProfileBase::IsSubscribed() const {
  return std::ranges::any_of(Delivery::Circle::SubscribedCircles(),
                             [this](auto& circle) { return circle->Id == circleInfo_->Id; });
}

void CircleProfileBase::SetDatum(const VORN::CircleInfo& info) {
  Name->SetText(info.Name);
  officialMark->SetActive(info.CircleType == VORN::CircleType::Official);
  Rank->SetText(base::Format("CIRCLE RANK{0}", info.Level));
  // The edit screen has controls in place of these two.
  if (ProfileMessage) ProfileMessage->SetText(info.Message);
  if (RequirementText) {
    RequirementText->SetText(CircleUtility::ConvertRequirementText(info.Requirement, info.RequirementValue));
  }
  ActivityTimeText->SetText(CircleUtility::ConvertActivityTimeText(info.ActiveTimeStart, info.ActiveTimeEnd));
  hashTagGroup->SetHashTags(info.CircleHashTags);
  circleMemberCount->SetText(base::Format("{0}/{1}", info.CurrentMemberNum, info.MaxMemberNum));
  UpdateCircleIcon(info.IconId);
}

void CircleProfileBase::UpdateCircleIcon(int64_t id) { ShowCircleIcon(*icon, id); }

void CircleProfileBase::OnClickMemberList() {
  BlockUntilReply();
  // The member list closes the loading overlay when it starts.
  auto open = Reply([this](const CircleMemberRefs& members) {
    OpenCircleScreen("CircleMemberList", CirclePrefabManager::CurrentDepth() + 1,
                     MembersAndCircle{members, circleInfo_});
  });
  CircleApiCaller::ListUserCircle(circleInfo_->Id, VORN::CircleRelationStatus::Subscribed, open, Failed());
}

void CircleProfile::OnStart() {
  CircleProfileBase::OnStart();
  applyButton->SetActive(!IsSubscribed());
}

void CircleProfile::OnClickApply() {
  DialogManager::Instance()->OpenConfirmation(
      *this, "加入申請", engine::Literal(circleInfo_->Name) + "に加入申請をします。\nよろしいですか。",
      [this] { ExecuteApply(); }, "申請");
}

void CircleProfile::ExecuteApply() {
  BlockUntilReply();
  CircleApiCaller::Apply(circleInfo_->Id, Reply([this] { OnApplied(); }), Failed());
}

void CircleProfile::OnApplied() {
  auto text = engine::Literal(circleInfo_->Name) + "に加入申請を行いました。";
  // The cache tells what has happened: the master may have changed the requirement since this profile was
  // read.
  if (!IsSubscribed()) {
    return ShowResult("加入申請", text, Reply([] { CommunicationSceneController::Instance()->BackScene(); }));
  }
  ShowResult("加入申請", text, [circle = Delivery::Circle::SelectCircle(), failed = Failed()] {
    OpenCircleChat(circle, failed, CircleList::Refill);
  });
  ReportJoinedCircle();
}

void CircleProfileEdit::OnStart() {
  // Coming back from the member list, the request still holds the circle as it was before the last save.
  if (auto& saved = Delivery::Circle::SelectCircle(); saved && saved->Id == circleInfo_->Id)
    circleInfo_ = saved;
  CircleProfileBase::OnStart();
  hashTagGroup->SetClickEvent([this](auto& tag) { OnClickCircleTag(tag); });
}

void CircleProfileEdit::SetDatum(const VORN::CircleInfo& datum) {
  CircleProfileBase::SetDatum(datum);
  requirementToggle->SetOn(datum.Requirement == CircleRequirement::Approval);
  autoExpulsion->SetOn(datum.CircleKickPolicy == CircleKickPolicy::Auto);
  StartTime = datum.ActiveTimeStart.value_or(StartTime);
  EndTime = datum.ActiveTimeEnd.value_or(EndTime);
  ProfileMessageEdit->SetText(datum.Message);
  iconId_ = SavedIconId();
}

int64_t CircleProfileEdit::SavedIconId() const {
  auto& selected = Delivery::Circle::SelectCircle();
  return (selected ? selected : circleInfo_)->IconId;
}

void CircleProfileEdit::OnClickActivityTimeEdit() {
  engine::Handle<ActiveTimeDialogContent> body =
      Instantiate<ActiveTimeDialogContent>("ui/ActiveTimeDialogContent");
  body->SetUp({StartTime, EndTime});
  auto onSelect = Reply([this, body](int32_t id) {
    if (id != 1) return;
    StartTime = body->GetStartTime();
    EndTime = body->GetEndTime();
    ActivityTimeText->SetText(CircleUtility::ConvertActivityTimeText(StartTime, EndTime));
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("活動時間帯", {Cancel, {1, "変更する"}}, onSelect), body);
}

void CircleProfileEdit::OnClickCircleTagEdit() {
  if (circleInfo_->CircleHashTags.size() >= MaxTags) {
    return ShowResult(
        "情報",
        base::Format("サークルタグは{0}個まで設定できます。\nサークルタグをタップすることで編集できます。",
                     MaxTags));
  }
  engine::Handle<CircleTagEditContent> body = Instantiate<CircleTagEditContent>("circles/TagEdit");
  auto onSelect = Reply([this, body](int32_t id) {
    if (id == 1) ExecuteCreateCircleTag(body->Name());
  });
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("情報", {Cancel, {1, "OK"}}, onSelect), body);
}

void CircleProfileEdit::OnClickCircleTag(const CircleHashTag::Tag& tag) {
  auto& entries = circleInfo_->CircleHashTags;
  auto found = std::ranges::find_if(entries, [&](auto& entry) { return entry->HashTagInfo->Id == tag->Id; });
  if (found == entries.end()) return;
  engine::Handle<CircleTagEditContent> body = Instantiate<CircleTagEditContent>("circles/TagEdit");
  body->SetName((*found)->HashTagInfo->Name);
  auto onSelect = Reply([this, body, entryId = (*found)->Id](int32_t id) {
    if (id == 0) return;
    bool isUpdate = id == 2;
    auto number = CircleUtility::ParseId(entryId);
    if (!number) {
      return base::Log::Error((isUpdate ? "タグ更新に失敗しました id => " : "タグ削除に失敗しました id => ") +
                              entryId);
    }
    isUpdate ? ExecuteUpdateCircleTag(*number, body->Name()) : ExecuteDeleteCircleTag(*number);
  });
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("情報", {Cancel, {1, "削除", ButtonType::Negative}, {2, "更新"}}, onSelect), body);
}

Callback<CircleRef> CircleProfileEdit::OnTagsChanged(const char* message) {
  return Reply([this, message](const CircleRef& circle) {
    circleInfo_ = circle;
    hashTagGroup->SetHashTags(circle->CircleHashTags);
    ShowResult("情報", message);
  });
}

void CircleProfileEdit::ExecuteCreateCircleTag(const base::Text& name) {
  BlockUntilReply();
  CircleApiCaller::CreateHashTag(circleInfo_->Id, name, OnTagsChanged("サークルタグを作成しました。"),
                                 Failed());
}

void CircleProfileEdit::ExecuteUpdateCircleTag(int64_t circleTagId, const base::Text& name) {
  BlockUntilReply();
  CircleApiCaller::UpdateHashTag(circleInfo_->Id, circleTagId, name,
                                 OnTagsChanged("サークルタグを更新しました。"), Failed());
}

void CircleProfileEdit::ExecuteDeleteCircleTag(int64_t circleTagId) {
  BlockUntilReply();
  auto fetchTags = Reply([this](const CircleRef& circle) {
    auto onTags = [circle, done = OnTagsChanged("サークルタグを削除しました。")](auto& tags) {
      circle->CircleHashTags = tags;
      done(circle);
    };
    CircleApiCaller::GetCircleHashTag(circleInfo_->Id, onTags, Failed());
  });
  CircleApiCaller::DeleteHashTag(circleInfo_->Id, circleTagId, fetchTags, Failed());
}

void CircleProfileEdit::OnClickCircleIcon() {
  engine::Handle<CircleIconDialog> body = Instantiate<CircleIconDialog>("circles/IconChoice");
  body->SetUp(SavedIconId(), GetCircleIconList());
  auto onSelect = Reply([this, body](int32_t) {
    iconId_ = body->IconId();
    UpdateCircleIcon(iconId_);
  });
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("サークルアイコン", {{0, "OK"}}, onSelect), body);
}

void CircleProfileEdit::OnClickEnter() {
  BlockUntilReply();
  try {
    CircleUpdateInfo info{
        .CircleId = Delivery::Circle::SelectCircleID,
        .Message = ProfileMessageEdit->GetText(),
        .Announcement = "",
        .Style = VORN::CirclePlayStyle::Casual,
        .Requirement = requirementToggle->isOn() ? CircleRequirement::Approval : CircleRequirement::None,
        // The screen has no control for it.
        .RequirementValue = circleInfo_->RequirementValue,
        .StartActiveHour = StartTime.Hour(),
        .EndActiveHour = EndTime.Hour(),
        .KickPolicy = autoExpulsion->isOn() ? CircleKickPolicy::Auto : CircleKickPolicy::None,
        .IconId = iconId_};
    CircleApiCaller::UpdateProfile(
        info, Reply([] { ShowResult("情報", "サークルプロフィールが更新されました。"); }), Failed());
  } catch (const std::exception&) {
    ShowResult("情報", "入力値が不正です。");
  }
}

}
