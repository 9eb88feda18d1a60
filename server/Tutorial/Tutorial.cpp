#include "server/Tutorial/Tutorial.h"

#include "base/Random.h"
#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;

namespace {

// The steps that a device may report, each with the one before it.
constexpr std::pair<int32_t, int32_t> ReportedSteps[] = {{0, 1},   {10, 20}, {40, 50},
                                                         {50, 60}, {60, 70}, {70, 80}};
constexpr int32_t Costume = 1;

Refusal OutOfOrder() { return Refusal(FailedPrecondition, "チュートリアルの進み方が正しくありません。"); }

// A skin that the player lacks, for a character whom they own; a costume if there is one, since it shows
// most.
std::vector<Gift> ChooseSkin(const Owned& owned) {
  std::vector<int64_t> costumes, others;
  for (auto& skin : Vorn::MasterDataCollection::skinMaster.All()) {
    if (!owned.HasSkin(skin.id) && FindBy(owned.Cards, &UserCardInfo::CharacterId, skin.characterId))
      (skin.skinCategory == Costume ? costumes : others).push_back(skin.id);
  }
  auto& choice = costumes.empty() ? others : costumes;
  if (choice.empty()) return {};
  return {{RewardContentType::Skin, choice[base::Random::Between(0, choice.size())]}};
}

}

void Tutorial::Begin(int64_t userId, int32_t progress) {
  players_.Change(userId, [&](Player& player) {
    player.Info->UserKind = UserKind::Tutee;
    player.Info->UserPropertyInfo->TutorialProgress = progress;
  });
}

int32_t Tutorial::ProgressOf(int64_t userId) const {
  return players_.Get(userId).Info->UserPropertyInfo->TutorialProgress;
}

int32_t Tutorial::TuteeProgress(int64_t userId) const {
  if (players_.Get(userId).Info->UserKind != UserKind::Tutee)
    throw Refusal(PermissionDenied, "チュートリアルは終了しています。");
  return ProgressOf(userId);
}

void Tutorial::Advance(int64_t userId, int32_t progress) {
  database_.Change([&] {
    auto now = TuteeProgress(userId);
    if (progress == now) return;
    if (!std::ranges::count(ReportedSteps, std::pair(now, progress))) throw OutOfOrder();
    Begin(userId, progress);
  });
}

TutorialSkinRewardInfo Tutorial::DrawSkin(int64_t userId) {
  return database_.Change([&] {
    auto now = TuteeProgress(userId);
    if (now < BattleFought) throw OutOfOrder();
    if (now == BattleFought) {
      skins_.Put(userId, possessions_.Give(userId, ChooseSkin(possessions_.Get(userId))));
      Begin(userId, SkinReceived);
    }
    auto owned = possessions_.Get(userId);
    return TutorialSkinRewardInfo{
        DrawnSkin(userId), ItemBoxInfo{.UserItemInfoList = owned.Items, .UserSkinInfoList = owned.Skins}};
  });
}

List<Ref<RewardInfo>> Tutorial::DrawnSkin(int64_t userId) const {
  return skins_.Find(userId).value_or(List<Ref<RewardInfo>>::Empty());
}

Ref<UserInfo> Tutorial::Finish(int64_t userId) {
  return database_.Change([&] {
    auto before = players_.Get(userId).Info;
    if (before->UserKind != UserKind::Tutee) return before;
    if (before->UserPropertyInfo->TutorialProgress < Finished) throw OutOfOrder();
    presents_.BeginDays(userId);
    return players_.Change(userId, [](Player& player) { player.Info->UserKind = UserKind::Player; });
  });
}

}
