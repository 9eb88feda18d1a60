/*
 * Clears the player's data, first in the caches and last in the saved record.
 */
#include "client/Api/Start/ForgetPlayer.h"

#include "client/Api/Circles/Delivery.h"
#include "client/Api/People/ChatDrafts.h"
#include "client/Api/Quests/Quest.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Net/HoldingsFetch.h"
#include "core/State/Account.h"
#include "core/State/SaveDataUtility.h"
#include "core/State/UserData.h"

namespace Vorn {

void ForgetPlayer() {
  // Comes first, since a fetch still running could fill the emptied caches again.
  HoldingsFetch::Cancel();
  Account::headerInfo = nullptr;
  Account::billingLimitationInfo = nullptr;
  UserData::Dispose();
  Delivery::Circle::Forget();
  ChatDrafts::Forget();
  Quest::Forget();
  RaidManager::Forget();
  SaveDataUtility::GameSaveDatum = {};
  // Commits the blank record, so that the old one doesn't remain stored.
  SaveDataUtility::CommitGameSaveDatum();
}

}
