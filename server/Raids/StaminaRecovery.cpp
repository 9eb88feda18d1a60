#include "server/Raids/StaminaRecovery.h"

#include "core/Master/MasterDataCollection.h"

namespace server {

using namespace VORN;

static Refusal BadPayment() { return Refusal(InvalidArgument, "回復に使うものが正しくありません。"); }

int64_t StaminaRecovery::Take(int64_t userId, const Ref<StaminaResourceInfo>& payment) {
  // The upper limit only keeps the sums small; the stamina's own limit comes first.
  if (!payment || payment->Amount < 1 || payment->Amount > 10'000) throw BadPayment();
  if (payment->Resource == StaminaResource::Gem) {
    if (payment->Amount % StoneCost) throw BadPayment();
    purse_.Take(userId, {RewardContentType::Gem, 0, payment->Amount});
    return payment->Amount / StoneCost * StoneEffect;
  }
  auto stack = FindBy(possessions_.Get(userId).Items, &UserItemInfo::Id, payment->UserItemId);
  auto* item = stack ? Vorn::MasterDataCollection::itemMaster.FindById(stack->ItemId) : nullptr;
  if (payment->Resource != StaminaResource::Item || !item || item->type != "Stamina") throw BadPayment();
  purse_.Take(userId, {RewardContentType::Item, item->id, payment->Amount});
  return payment->Amount * item->effectValue1;
}

CircleWithStaminaInfo StaminaRecovery::Recover(int64_t userId, int64_t circleId,
                                               const List<Ref<StaminaResourceInfo>>& payments) {
  if (payments.empty()) throw BadPayment();
  return database_.Change([&] {
    int64_t stamina = circles_.GetAsMember(circleId, userId).Self->Stamina();
    int64_t before = stamina;
    for (auto& payment : payments) {
      stamina += Take(userId, payment);
      if (stamina > CircleMember::MostStamina)
        throw Refusal(FailedPrecondition, "スタミナはこれ以上回復できません。");
    }
    auto info = circles_.Change(
        circleId, [&](Circle& circle) { circle.FindMember(userId)->AddStamina(int32_t(stamina - before)); });
    deeds_.Report(userId, Deed::RecoverStamina);
    return CircleWithStaminaInfo{info, int32_t(stamina)};
  });
}

}
