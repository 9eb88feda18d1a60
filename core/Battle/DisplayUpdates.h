#pragma once

// 表示更新が必要な方々 (those whose display must change). The battle never calls the screen to show
// something: it writes down who came, went, struck and fell. Once a frame the scene presents all of it and
// calls 使い終わった (done with it). Lists hold piece ids unless they say more.

#include <deque>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "core/Battle/Field/Place.h"
#include "core/Battle/Skills/SkillEffectType.h"

namespace Battle {

class Enemy;
class EnemySquad;
class Piece;
class SkillComboLog;

class 表示更新が必要な方々 {
public:
  // A chain went off.
  struct コンボ情報 {
    int32_t 合計ダメージ;                  // all damage
    std::span<const int32_t> コンボ参加者; // who took part, in order; good until the next chain
    explicit コンボ情報(const SkillComboLog& log);
  };
  struct 攻撃者情報 {
    int32_t Id = 0; // 0 without an attacker
    bool IsForce = false;
    std::string_view WeaponType; // of a unit
    explicit 攻撃者情報(const Piece* attacker);
  };
  struct ダメージ情報 {
    int32_t VictimId;
    攻撃者情報 Attacker;
    Coord Locale; // the victim's zone
    int32_t ダメージ量;
    bool スキル = false;               // by a skill, or paid in hit points
    bool 致命傷 = false;               // the one that killed
    bool アクティブスキルかな = false; // by an active skill
    bool Dotダメージかな = false;      // by poison
    ダメージ情報(const Piece& victim, const Piece* attacker, int32_t damage);
  };
  struct 防御者情報 {
    int32_t Id;
    bool IsForce;
    explicit 防御者情報(const Piece& def);
  };
  struct 回復情報 {
    int32_t VictimId;
    int32_t HealerId; // 0 for none
    Coord Locale;
    int32_t 回復量;
    回復情報(const Piece& victim, const Piece* healer, int32_t heal);
  };
  struct 状態異常情報 {
    int32_t VictimId;
    攻撃者情報 Attacker;
    SkillEffectType 状態異常の種類;
    状態異常情報(const Piece& victim, const Piece* attacker, SkillEffectType type);
  };
  struct 使用スキル情報 {
    int64_t スキルId;
    int32_t 使用者Id;       // the unit
    int32_t 対象者Id;       // its target, or 0
    int64_t 使用ユーザーId; // the member who asked
  };
  struct 発動スキル情報 {
    int64_t スキルId;
    int32_t 使用者Id;
  };
  struct 連携参加情報 {
    int32_t 参加ユニットId;
    int64_t 参加者Id; // the member
  };

  表示更新が必要な方々();

  bool マップ再生成 = false;                   // the next wave's field is there
  bool 召喚リソースが回復した = false;         // resources have changed
  std::optional<コンボ情報> コンボ;            // a chain went off
  std::vector<const EnemySquad*> もうすぐ入場; // about to enter
  std::vector<const Enemy*> 入場された方;      // entered
  std::vector<int32_t> 移動した方;             // moved
  std::vector<int32_t> 方向転換した方;         // turned
  std::vector<int32_t> 死んだ方;               // died
  std::vector<int32_t> 蘇った方;               // summoned
  std::vector<int32_t> 撤退した方;             // retreated
  std::vector<int32_t> 自爆した方;             // blew up
  std::vector<int32_t> 攻撃してない方;         // ready, but without a target
  std::deque<int32_t> 初召喚される方;          // to be presented, one a frame; stays until taken
  std::vector<int32_t> 戦術カード使用;         // tactics cards played
  std::vector<防御者情報> 防御した方;          // whose defence held
  std::vector<ダメージ情報> ダメージを受けた方;
  std::vector<int32_t> パッシブスキルを発動した方;
  std::vector<状態異常情報> 状態異常を受けた方;
  std::vector<int32_t> 状態異常を消す方;
  std::vector<回復情報> 回復した方;
  std::vector<使用スキル情報> 使用スキル; // asked for
  std::vector<発動スキル情報> 発動スキル; // gone off
  std::vector<連携参加情報> 連携参加する方;

  void 使い終わった();

private:
  template <class Visit> void 空にする対象(Visit&& visit); // what is emptied then
};

}
