#pragma once

// What a battle may drop, for the difficulty choice and the lobby.

#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class MultiIcon;
class RewardItemIcon;

using BattleRewardRows = std::vector<const BattleRewardObzekt::Obzekt*>;

class BattleRewardDialog : public DialogContent {
public:
  engine::Handle<engine::ScrollView> scrollRect;
  // The hidden icon of which the others are copies.
  engine::Handle<MultiIcon> icon;
  FIELDS(scrollRect, icon)

  // The rows of the battle's win reward group, in master order; none without a battle.
  static BattleRewardRows WinRewardsOf(const BattleObzekt::Obzekt* battle);
  // Opens the dialog.
  static void Show(const BattleRewardRows& rows);

  // Adds an icon for each row.
  void SetUp(const BattleRewardRows& rows);
};

// One reward with its name, for a list.
class BattleRewardItem : public engine::Component {
public:
  engine::Handle<RewardItemIcon> icon;
  engine::Handle<engine::Label> name;
  FIELDS(icon, name)

  void SetUp(const BattleRewardObzekt::Obzekt& row);
  static base::Text BattleRewardItemName(int64_t id, const base::Text& type);
};

}
