#pragma once

// A player's profile, as the overlay's screen and the scene both show it. Another player's offers friendship,
// direct messages and a like; the player's own offers the controls that edit it (UserProfileEdit.cpp), and
// shows the cached header's record as it changes.

#include "client/Api/People/PeopleBridgeData.h"
#include "client/Api/People/UserProfileUpdateApi.h"
#include "client/Common/Circles/CircleListItem.h"
#include "client/Common/Honors/Honor.h"
#include "client/Common/Icons/PlayerIcon.h"
#include "client/Common/Models/CharacterTapField.h"
#include "engine/Controls/InputField.h"
#include "engine/Controls/Toggle.h"
#include "engine/Ui/CanvasGroup.h"

namespace Vorn {

class DialogContent;

class UserProfileContent : public engine::Component {
public:
  using User = VORN::Ref<VORN::UserInfo>;
  using Cards = std::vector<VORN::Ref<VORN::UserCardInfo>>;
  using Honors = VORN::List<VORN::Ref<VORN::UserHonorInfo>>;

  engine::Handle<engine::Label> userNameText, userIdText, userRankText, TotalStrengthText, genderText,
      updateText, activeTimeText;
  engine::Handle<PlayerIcon> playerIcon;
  engine::Handle<Honor> honor;
  engine::Handle<engine::Image> genderImage, bgImage, likeStampImage;
  std::shared_ptr<engine::Sprite> rightSprite, vipSprite;
  std::vector<engine::Handle<CircleListItem>> circleRows;
  engine::Handle<engine::Object> vipLogoImage, friendApplyButton, approveFriendApplyButton,
      rejectFriendApplyButton, friendBreakButton, dmSendButton;
  engine::Handle<engine::Toggle> likeButton;
  engine::Handle<engine::CanvasGroup> speechBalloon;
  // Shown on the player's own profile only.
  std::vector<engine::Handle<engine::Object>> editControls;
  engine::Handle<engine::InputField> introductionEdit;
  engine::Handle<CharacterTapField> characterTap;
  engine::Handle<engine::Object> modelRoot;
  // Shown for a player without circles, and for one without an introduction.
  engine::Handle<engine::Object> noCircle, noIntroduction;
  FIELDS(userNameText, userIdText, userRankText, TotalStrengthText, genderText, updateText, activeTimeText,
         playerIcon, honor, genderImage, bgImage, likeStampImage, rightSprite, vipSprite, circleRows,
         vipLogoImage, friendApplyButton, approveFriendApplyButton, rejectFriendApplyButton,
         friendBreakButton, dmSendButton, likeButton, speechBalloon, editControls, introductionEdit,
         characterTap, modelRoot, noCircle, noIntroduction)

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override { FollowHeader(); }
  void OnDisabled() override { DestoryModel(); }
  void UserIdCopy();
  void OnClickSendFriendApplyButton();
  void OnClickApproveFriendApplyButton();
  void OnClickRejectFriendApplyButton();
  void OnClickBreakFriendButton();
  void OnClickDMSendButton();
  void PushLikeButon();
  void UserIconSettings();
  void Change3DModel();
  void GetHonorInfo();
  void ActivityTimeChange();
  void GenderSettings();
  void UpdateSelfIntroductionText();
  OPERATIONS(UserIdCopy, OnClickSendFriendApplyButton, OnClickApproveFriendApplyButton,
             OnClickRejectFriendApplyButton, OnClickBreakFriendButton, OnClickDMSendButton, UserIconSettings,
             Change3DModel, GetHonorInfo, ActivityTimeChange, GenderSettings)

  void SetDatum(User info, FriendInfos friends, FriendInfos friendRequests);
  // An absent list leaves the one that there is.
  void SetFriendInfo(FriendInfos friends, FriendInfos friendRequests);
  void SetCircleList(const VORN::List<VORN::Ref<VORN::UserCircleInfo>>& circles);
  void SetModelConfiguration(engine::Handle<engine::Object> root, std::string layer) {
    modelRoot = root, modelLayer_ = std::move(layer);
  }
  void SetClickDMEvent(std::function<void(const User&)> callback) { onClickDMEvent_ = std::move(callback); }
  void UpdateUserInfo(User info) { userInfo_ = std::move(info); }

  // The first card of each character, in the order given.
  static Cards GetIconList(const Cards& cards);

private:
  bool IsOwn() const;
  void FollowHeader();
  void ShowIntroduction(const base::Text& text);
  void ChangeFriendMenu();
  void ChangeEditMode(bool isPlayer);
  void SetHonor(int64_t id) { honor->SetUp(id); }
  void SetGender(VORN::UserGender gender);
  void UpdateActiveTimeText();
  void SetVipInfo(bool isActive);
  // Asks before one of the four changes below. The question follows the player's name.
  void Confirm(const char* title, const char* action, const char* question,
               void (UserProfileContent::*execute)(const User&));
  void ExecuteFriendApply(const User& info);
  void ExecuteApproveFriendApply(const User& info);
  void ExecuteRejectFriendApply(const User& info);
  void ExecuteFriendBreak(const User& info);
  // Success calls `apply`, which changes the lists, and says `doneText` after the player's name. After a
  // failure the lists are fetched anew, since the change may have been made all the same.
  engine::Routine<> Execute(FriendApi::Operation call, const char* title, const char* doneText,
                            std::function<void()> apply);
  void SpeechBalloonFadeInOut();
  void LoadModel(VORN::Ref<VORN::UserCardInfo> userCard);
  engine::Routine<> CreateModel(VORN::Ref<VORN::UserCardInfo> userCard);
  void DestoryModel();

  // `change` runs on "変更する".
  void OpenEditDialog(const char* title, DialogContent& body, std::function<void()> change);
  // Takes over that member of the reply, and confirms.
  template <class Value>
  static engine::Routine<> Change(UserProfileUpdateApi::User call, Value VORN::UserInfo::* member);
  static engine::Routine<> SendIntroduction(engine::Handle<UserProfileContent> view, base::Text text);
  engine::Routine<> UpdatePlayerIcon(int64_t profileIconId, int64_t profileIconFrameId);
  void Update3DModel(int64_t uniqueCardId);
  engine::Routine<> ChangeProfileCard(int64_t uniqueCardId);
  void UpdateGender(VORN::UserGender gender);
  void UpdateActiveTime(base::DateTime start, base::DateTime end);
  engine::Routine<> ChooseHonor();
  void HonorSettings(const Honors& honors);
  engine::Routine<> Wear(int64_t honorId);
  static void CheckDialog();

  // Absent before SetDatum.
  User userInfo_;
  FriendInfos friends_, friendRequests_;
  // The introduction that the server has, or is being sent. The field differs from it while the player types.
  base::Text sentIntroduction_;
  // Until it has been answered. A header that comes meanwhile may be older.
  static inline std::optional<base::Text> introductionOnItsWay_;
  std::string modelLayer_;
  engine::Started<> loadingModel_;
  std::function<void(const User&)> onClickDMEvent_;
};

}
