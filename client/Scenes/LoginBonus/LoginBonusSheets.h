#pragma once

// The sheets of the login bonus: a picture above one cell a day. A sheet is set up invisible, fades in, has
// today's cell stamped, and hands today's rewards to its callback when the stamp's animation has ended.

#include "client/Common/Icons/MultiIcon.h"
#include "client/Sound/SoundManager.h"
#include "core/Shared/Services/LoginBonusService.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

using LoginBonusRewards = VORN::List<VORN::Ref<VORN::LoginBonusRewardInfo>>;

// On the stamp, whose animation calls EndEvent when it is over.
class StampAnimationEvent : public engine::Component {
public:
  void EndEvent() { callback_(); }
  OPERATIONS(EndEvent)

  void SetAction(std::function<void()> callback) { callback_ = std::move(callback); }

private:
  std::function<void()> callback_ = [] {};
};

// An item cell that keeps what its template shows.
class SetItem : public engine::Component {
public:
  engine::Handle<ItemIcon> itemIcon;
  FIELDS(itemIcon)

  void SetItemInfo(const LoginBonusRewards&) {}
};

// The cell of one day.
class LoginBonusDay : public engine::Component {
public:
  engine::Handle<MultiIcon> icon;
  engine::Handle<engine::Label> dayText;
  engine::Handle<engine::Object> todayMark;
  FIELDS(icon, dayText, todayMark)

  // Shows the first reward; a day without one stays empty.
  void SetUp(int32_t day, const LoginBonusRewards& rewards);
};

class LoginBonusBase : public engine::Component {
public:
  using Callback = std::function<void(const LoginBonusRewards&)>;

  engine::Handle<engine::Object> content;
  // The last day's cell is twice as wide where its row has room.
  engine::Handle<LoginBonusDay> dayPrefab, wideDayPrefab;
  engine::Handle<engine::Object> stampPrefab;
  engine::Handle<engine::CanvasGroup> canvasGroup;
  engine::Handle<engine::Image> bannerImage, titleImage;
  engine::Handle<engine::Label> periodText;
  FIELDS(content, dayPrefab, wideDayPrefab, stampPrefab, canvasGroup, bannerImage, titleImage, periodText)

  virtual void SetUp(const VORN::LoginBonusInfo& info, Callback callback);
  // Shows the sheet fully at once.
  virtual void PushButton() { sequence_.Kill(true); }
  virtual void StartAnimation() { sequence_.Resume(); }
  virtual void KillAnimation() { sequence_.Kill(); }
  OPERATIONS(PushButton)

  // Not before the cells are laid out.
  void StartStampAnimation();
  void CallAction() { callback_(rewardInfos_); }

  void SetNowReceived(const LoginBonusRewards& rewards, LoginBonusDay& cell);
  void SetReceived(LoginBonusDay& cell) { CreateStamp(cell.icon->Owner()); }
  void SetNotReceived() {}
  void SetExpired() {}

private:
  void CheckType(const VORN::LoginBonusRewardGroupInfo& group, LoginBonusDay& cell);
  engine::Object& CreateStamp(engine::Object& parent);

  Callback callback_;
  LoginBonusRewards rewardInfos_;
  engine::Handle<LoginBonusDay> toDayGetItem_;
  engine::Tween sequence_;
};

// The daily sheet, on which somebody says a word.
class NormalLoginBonusSetting : public LoginBonusBase {
public:
  engine::Handle<engine::Object> commentObject;
  engine::Handle<engine::Label> commentText;
  BASE(LoginBonusBase)
  FIELDS(commentObject, commentText)

  void SetUp(const VORN::LoginBonusInfo& info, Callback callback) override;
  void OnStarted() override;
  void OnDestroyed() override;

private:
  std::vector<VoiceName> voices_;
};

class BeginnerLoginBonusSetting : public LoginBonusBase {
public:
  BASE(LoginBonusBase)
};

class EventLoginBonusSetting : public LoginBonusBase {
public:
  BASE(LoginBonusBase)
};

class SpecialLoginBonusSetting : public LoginBonusBase {
public:
  BASE(LoginBonusBase)
};

}
