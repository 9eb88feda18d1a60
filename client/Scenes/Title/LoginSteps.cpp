// The steps of the login that fill the device's caches and open the ways by which the server reaches the
// player.

#include "base/Log.h"
#include "client/Api/Boxes/ItemBoxApi.h"
#include "client/Api/Cards/DeckApi.h"
#include "client/Api/Home/LoginBonusBridgeDatum.h"
#include "client/Api/Home/TutorialApi.h"
#include "client/Api/People/HonorApi.h"
#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Api/Raids/RaidManager.h"
#include "client/Api/Start/AccountSaving.h"
#include "client/Api/Start/ChatAccess.h"
#include "client/Api/Start/StartSceneApi.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Common/Platform/PushNotificationManager.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/SceneManager.h"
#include "client/Scenes/Title/LoginChain.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "client/Ui/Tutorial/TutorialStep.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/State/SaveDataUtility.h"

namespace Vorn {

namespace {

engine::Routine<> ExplainPushNotifications() {
  auto& text = SimpleTextDialogContent::Create("プッシュ通知をオンにすると、お知らせや他ユーザーからの"
                                               "メッセージをいち早く受け取ることができます。\n\n"
                                               "プッシュ通知をオンにすることがオススメです。\n");
  // The size at which the last sentence fits into one line.
  text.SetTextSize(36);
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("情報", {{0, "OK"}}), text);
  co_await engine::Until([dialog = DialogManager::Instance()->CurrentDialog] { return !dialog.Lives(); });
}

}

engine::Routine<> LoginChain::GetUserData() {
  // The facades keep what comes; nobody else has to hear of it.
  Need(co_await DeckApi::GetCardInfo());
  Need(co_await DeckApi::GetDeckInfo());
  Need(co_await ItemBoxApi::GetItemBoxInfo());
  Need(co_await HonorApi::GetHonorInfo());
}

// Whose voice may greet the player at the next start.
void LoginChain::SaveTitleVoices() {
  auto ids = base::List<int64_t>::Empty();
  for (auto& character : MasterDataCollection::GetAllCharacterList()) ids.push_back(character.id);
  SaveDataUtility::SaveVoiceIdList(std::move(ids));
}

engine::Routine<> LoginChain::SetupPurchase() {
  PlatformProducts products;
  for (auto* row : MasterDataCollection::GetPlatformProducts()) {
    products.platform_products.push_back({row->productId, row->price, row->name});
  }
  auto isDone = std::make_shared<bool>(false);
  auto refusal = std::make_shared<std::optional<InitializationFailureReason>>();
  PurchaseManager::Setup(
      products, [=] { *isDone = true; }, [=](InitializationFailureReason reason) { *refusal = reason; });
  co_await engine::Until([=] { return *isDone || *refusal; });
  if (*refusal) throw LoginFailure::TryElsewhere(PurchaseManager::InitializeFailureReasonString(**refusal));
}

engine::Routine<> LoginChain::PushNotificationRegister(bool isNewcomer, base::Text nickname) {
  // Only a new player is asked.
  if (!isNewcomer && Account::PushToken().empty()) co_return;
  if (Account::PushToken().empty()) co_await ExplainPushNotifications();
  auto isRegistered = std::make_shared<bool>(false);
  PushNotificationManager::NotificationRegister([=] { *isRegistered = true; });
  co_await engine::Until([=] { return *isRegistered; });
  co_await engine::NextFrame();

  base::Text token;
  try {
    token = co_await PushNotificationManager::GetTokenAsync();
  } catch (...) {
    // The game can be played without messages.
    base::Log::CurrentException("asking for the push token");
    co_return;
  }
  bool isSaved = SaveAccount(
      [&] { Account::OverwriteSaveInheritedUser(Account::Guid(), Account::Code(), token, "", nickname); });
  if (!isSaved) throw Failed();
  co_await StartSceneApi::SendRegistrationToken(token);
}

// Only the chat connects here; the others do when the player goes to a raid.
engine::Routine<> LoginChain::OpenHubs() {
  RaidManager::CreateHubOwners();
  if (ChatAccess::IsNeeded() && !co_await ChatAccess::Connect()) throw Failed();
}

engine::Routine<> LoginChain::CheckFinishTutorial() {
  int32_t progress = Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress;
  // After the last lesson the server only has to be told.
  if (!Account::IsTutee() || progress != int32_t(TutorialStep::Finish)) co_return;
  Need(co_await TutorialApi::FinishTutorial());
}

engine::Routine<> LoginChain::ToHome() {
  FrameHooks::Get().Communication.DefaultPrefabSetting();
  auto due = std::make_shared<LoginBonusBridgeDatum>();
  if (!Account::IsTutee()) {
    due->LoginBonuses = *Need(co_await LoginBonusApi::GetLoginBonusInfo());
  }
  if (LoginBonusUtility::CheckLoginBonusInfos(due->LoginBonuses)) {
    SceneManager::NextScene({"LoginBonus", 0, TransitionType::Fade, due});
  } else {
    SceneManager::NextScene({"Home", 0, TransitionType::Fade, {}});
  }
}

}
