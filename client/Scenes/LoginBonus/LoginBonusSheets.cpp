#include "client/Scenes/LoginBonus/LoginBonusSheets.h"

#include "base/Format.h"
#include "client/Loader/ResourcesLoader.h"
#include "engine/Motion/Animator.h"
#include "engine/Motion/Tweens.h"
#include "engine/Ui/LayoutGroup.h"

namespace Vorn {

namespace {
constexpr float FadeSeconds = 0.5f;
}

void LoginBonusDay::SetUp(int32_t day, const LoginBonusRewards& rewards) {
  dayText->SetText(base::Format("{0}日目", day));
  if (rewards.empty() || !rewards.front()) return;
  icon->SetDatum(rewards.front()->ContentType, rewards.front()->ContentId);
  icon->SetQuantity(rewards.front()->ContentQuantity);
}

void LoginBonusBase::SetUp(const VORN::LoginBonusInfo& info, Callback callback) {
  callback_ = std::move(callback);
  canvasGroup->SetAlpha(0);
  auto fade = engine::FadeTo(*canvasGroup, 1, FadeSeconds).SetEase(engine::Ease::OutSine);
  sequence_ = engine::Sequence(*this).Append(fade).Pause();

  auto days = int32_t(info.RewardGroups.size());
  bool lastRowHasRoom = days % content->Get<engine::GridLayout>()->columns != 0;
  for (int32_t day = 0; auto& group : info.RewardGroups) {
    auto& prefab = ++day == days && lastRowHasRoom ? wideDayPrefab : dayPrefab;
    auto& cell = *prefab->Owner().Copy(&*content).Get<LoginBonusDay>();
    cell.Owner().SetActive(true);
    cell.SetUp(day, group ? group->Rewards : nullptr);
    if (group) CheckType(*group, cell);
  }
  if (toDayGetItem_.Lives()) toDayGetItem_->todayMark->SetActive(true);

  bannerImage->SetSprite(ResourcesLoader::LoadLoginBonusAsset(info.BannerAsset));
  titleImage->SetSprite(ResourcesLoader::LoadLoginBonusAsset(info.TitleAsset));
  // A bonus without an end has no dates.
  bool hasPeriod = info.EndAt != base::DateTimeOffset();
  periodText->Owner().Parent()->SetActive(hasPeriod);
  periodText->SetText(base::Format("{0:G} ～ {1:G}", info.StartAt, info.EndAt));
}

void LoginBonusBase::CheckType(const VORN::LoginBonusRewardGroupInfo& group, LoginBonusDay& cell) {
  using enum VORN::LoginBonusRewardStatus;
  switch (group.Status) {
  case NotReceived: return SetNotReceived();
  case NowReceived: return SetNowReceived(group.Rewards, cell);
  case Received: return SetReceived(cell);
  case Expired: return SetExpired();
  }
}

void LoginBonusBase::SetNowReceived(const LoginBonusRewards& rewards, LoginBonusDay& cell) {
  rewardInfos_ = rewards;
  toDayGetItem_ = &cell;
}

engine::Object& LoginBonusBase::CreateStamp(engine::Object& parent) {
  auto& stamp = stampPrefab->Copy(&parent);
  stamp.SetActive(true);
  return stamp;
}

void LoginBonusBase::StartStampAnimation() {
  auto& stamp = CreateStamp(*content);
  stamp.Get<StampAnimationEvent>()->SetAction(engine::Bound(*this, [this] { CallAction(); }));
  stamp.SetPosition(toDayGetItem_->icon->Owner().Position());
  stamp.Get<engine::Animator>()->SetTrigger("stamp");
}

void NormalLoginBonusSetting::SetUp(const VORN::LoginBonusInfo& info, Callback callback) {
  LoginBonusBase::SetUp(info, std::move(callback));
  commentObject->SetActive(!info.Comment.empty());
  commentText->SetText(info.Comment);
  if (info.CharacterId < 1 || info.VoiceName.empty()) return;
  voices_ = {{info.CharacterId, info.VoiceName}};
  SoundManager::Instance().LoadVoice(voices_, nullptr);
}

void NormalLoginBonusSetting::OnStarted() {
  if (!voices_.empty()) SoundManager::Instance().PlayVoice(voices_[0].first, voices_[0].second, 1, 0, false);
}

void NormalLoginBonusSetting::OnDestroyed() {
  if (!voices_.empty()) SoundManager::Instance().UnLoadVoice(voices_);
}

}
