/*
 * Fills the records of what the screen must show and empties them once they have been presented.
 * The record constructors take ids, zones and amounts from the pieces at the moment of the event,
 * so a piece that moves on later doesn't alter them. One private helper names the lists that the
 * constructor gives room and 使い終わった clears.
 */
#include "core/Battle/DisplayUpdates.h"

#include "core/Battle/Pieces/Unit.h"
#include "core/Battle/Skills/SkillCombo.h"

namespace Battle {

表示更新が必要な方々::コンボ情報::コンボ情報(const SkillComboLog& log)
    : 合計ダメージ(log.TotalDamage()), コンボ参加者(log.参加者Ids()) {}

表示更新が必要な方々::攻撃者情報::攻撃者情報(const Piece* attacker) {
  // Without an attacker the defaults stay, and Id 0 tells the reader so.
  if (!attacker) return;
  Id = attacker->Id;
  IsForce = attacker->IsForce;
  // The cast holds only for units, so PieceType must be tested first.
  if (attacker->PieceType == Piece::Type::Unit) WeaponType = static_cast<const Unit*>(attacker)->WeaponType;
}

表示更新が必要な方々::ダメージ情報::ダメージ情報(const Piece& victim, const Piece* attacker, int32_t damage)
    : VictimId(victim.Id), Attacker(attacker), Locale(victim.CurrentZoneCoord), ダメージ量(damage) {}

表示更新が必要な方々::防御者情報::防御者情報(const Piece& def) : Id(def.Id), IsForce(def.IsForce) {}

表示更新が必要な方々::回復情報::回復情報(const Piece& victim, const Piece* healer, int32_t heal)
    : VictimId(victim.Id), HealerId(healer ? healer->Id : 0), Locale(victim.CurrentZoneCoord), 回復量(heal) {}

表示更新が必要な方々::状態異常情報::状態異常情報(const Piece& victim, const Piece* attacker,
                                                 SkillEffectType type)
    : VictimId(victim.Id), Attacker(attacker), 状態異常の種類(type) {}

// A new list must be added here, or it is neither reserved nor cleared. 初召喚される方 is absent because
// its entries outlast the frame.
template <class Visit> void 表示更新が必要な方々::空にする対象(Visit&& visit) {
  auto each = [&](auto&... lists) { (visit(lists), ...); };
  each(もうすぐ入場, 入場された方, 移動した方, 方向転換した方, 死んだ方, 蘇った方, 撤退した方, 自爆した方,
       攻撃してない方, 戦術カード使用, パッシブスキルを発動した方, 防御した方, ダメージを受けた方,
       状態異常を受けた方, 状態異常を消す方, 回復した方, 使用スキル, 発動スキル, 連携参加する方);
}

表示更新が必要な方々::表示更新が必要な方々() {
  // More than the ticks of a frame write on a full field: a battle that runs takes no memory.
  空にする対象([](auto& list) { list.reserve(1024); });
}

void 表示更新が必要な方々::使い終わった() {
  コンボ.reset();
  マップ再生成 = 召喚リソースが回復した = false;
  空にする対象([](auto& list) { list.clear(); });
}

}
