// The steps of the login that fill the device's caches and open the ways by which the server reaches the
// player.

#include <charconv>

#include "base/Log.h"
#include "client/Api/DeckApi.h"
#include "client/Api/HonorApi.h"
#include "client/Api/ItemBoxApi.h"
#include "client/Api/LoginBonusApi.h"
#include "client/Api/Purchase/PurchaseManager.h"
#include "client/Api/Start/AccountSaving.h"
#include "client/Api/Start/MasterDataLoad.h"
#include "client/Api/TutorialApi.h"
#include "client/Common/Platform/PushNotificationManager.h"
#include "client/Frame/FrameHooks.h"
#include "client/Frame/SceneManager.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Net/ChatHubHandler.h"
#include "client/Net/CircleRaidHubHandler.h"
#include "client/Net/MultiBattleHubHandler.h"
#include "client/Net/ReconnectHubManager.h"
#include "client/Net/TutorialBattleHubHandler.h"
#include "client/Net/WebApi.h"
#include "client/Scenes/Title/LoginChain.h"
#include "client/Ui/Dialogs/TextDialogContent.h"
#include "core/Master/MasterDataCollection.h"
#include "core/State/Account.h"
#include "core/State/SaveDataUtility.h"
#include "engine/Files/Assets.h"

namespace Vorn {

namespace {

// The last lesson of the tutorial, after which the server only has to be told.
constexpr int32_t LastTutorialProgress = 80;

bool IsTutee() { return Account::headerInfo->UserInfo->UserKind == VORN::UserKind::Tutee; }

int64_t SelfId() {
  int64_t id = 0;
  auto& text = Account::headerInfo->UserInfo->Id;
  std::from_chars(text.data(), text.data() + text.size(), id);
  return id;
}

template <class Owner> void CreateOwner() {
  if (!Owner::Instance) Owner::Instance = std::make_unique<Owner>();
}

}

engine::Routine<> LoginChain::ResourceListDownload() {
  state_ = State::ResourceListDownload;
  auto isThere = std::make_shared<bool>(false);
  Outcome outcome;
  try {
    DownloadResourceManager::LoadDownloadResourceList([isThere] { *isThere = true; }, outcome);
  } catch (const std::invalid_argument&) {
    base::Log::CurrentException("fetching the resource list");
    outcome.Fail();
  }
  co_await engine::Until([&] { return *isThere || outcome.HasFailed(); });
  if (outcome.HasFailed())
    throw FailedWith{"情報", "リソースリストの取得に失敗しました。\nアプリを再起動します。"};
}

engine::Routine<> LoginChain::GetUserData() {
  state_ = State::UserDataSync;
  Outcome outcome;
  co_await DeckApi::GetCardInfo(nullptr, outcome);
  outcome.Check();
  co_await DeckApi::GetDeckInfo(nullptr, outcome);
  outcome.Check();
  co_await ItemBoxApi::GetItemBoxInfo(nullptr, outcome);
  outcome.Check();
  co_await HonorApi::GetHonorInfo(nullptr, outcome);
  outcome.Check();
}

engine::Routine<> LoginChain::FillTables() {
  if (!co_await MasterDataLoad::Wait()) {
    throw FailedWith{"失敗しました",
                     "データの取得に失敗しました。\n通信環境の良い場所でやりなおしてください。"};
  }
  // Whose voice may greet the player at the next start.
  auto ids = base::List<int64_t>::Empty();
  for (auto& character : MasterDataCollection::GetAllCharacterList()) ids.push_back(character.id);
  SaveDataUtility::SaveVoiceIdList(std::move(ids));
}

engine::Routine<> LoginChain::SetupPurchase() {
  state_ = State::SetupPurchase;
  PlatformProducts products;
  for (auto* row : MasterDataCollection::GetPlatformProducts()) {
    products.platform_products.push_back({row->productId, row->price, row->name});
  }
  auto isDone = std::make_shared<bool>(false);
  auto refusal = std::make_shared<std::optional<InitializationFailureReason>>();
  PurchaseManager::Setup(
      products, [=] { *isDone = true; }, [=](InitializationFailureReason reason) { *refusal = reason; });
  co_await engine::Until([=] { return *isDone || *refusal; });
  if (*refusal) {
    throw FailedWith{"失敗しました", PurchaseManager::InitializeFailureReasonString(**refusal) +
                                         "\n通信環境の良い場所でやりなおしてください。"};
  }
}

engine::Routine<> LoginChain::PushNotificationRegister(bool isNewcomer, base::Text nickname) {
  // Whoever once said no is not asked again.
  if (!isNewcomer && Account::PushToken().empty()) co_return;
  if (Account::PushToken().empty()) {
    auto isClosed = std::make_shared<bool>(false);
    auto& text = SimpleTextDialogContent::Create("プッシュ通知をオンにすると、お知らせや他ユーザーからのメッ"
                                                 "セージをいち早く受け取ることができます。\n\n"
                                                 "プッシュ通知をオンにすることがオススメです。\n");
    text.SetTextSize(36);
    DialogManager::Instance()->OpenDialog(
        SimpleDialogSetting("情報", {{0, "OK"}}, nullptr, [=](Dialog&) { *isClosed = true; }), text);
    co_await engine::Until([=] { return *isClosed || !DialogManager::Instance()->IsOpen(); });
  }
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

engine::Routine<> LoginChain::ChatAccess() {
  CreateOwner<MultiBattleHubHandler>();
  CreateOwner<CircleRaidHubHandler>();
  CreateOwner<TutorialBattleHubHandler>();
  auto& watch = ReconnectHubManager::Instance();
  if (watch.IsChatHubMonitored()) co_return;
  co_await engine::NextFrame();
  CreateOwner<ChatHubHandler>();
  auto& chat = *ChatHubHandler::Instance;
  Outcome closed;
  if (!co_await chat.Create(SelfId(), closed)) {
    co_await engine::Until([&] { return closed.HasFailed() || !DialogManager::Instance()->IsOpen(); });
    throw Failed();
  }
  watch.MonitorChatHub();
  auto joined = co_await WebApi::CallHub(chat.ChatHub()->Call(VORN::IChatHub::JoinChatAsync));
  if (!joined.IsSuccess && !joined.IsProcessed) WebApi::OpenDialog("通信に失敗しました。");
}

engine::Routine<> LoginChain::CheckFinishTutorial() {
  if (!IsTutee() || Account::headerInfo->UserInfo->UserPropertyInfo->TutorialProgress != LastTutorialProgress)
    co_return;
  Outcome outcome;
  co_await TutorialApi::FinishTutorial(nullptr, outcome);
  outcome.Check();
}

engine::Routine<> LoginChain::ToHome() {
  FrameHooks::Get().Communication.DefaultPrefabSetting();
  SceneInfo next{"Home", 0, TransitionType::Fade, {}};
  if (!IsTutee()) {
    auto bonuses = std::make_shared<LoginBonusApi::Bonuses>();
    Outcome outcome;
    co_await LoginBonusApi::GetLoginBonusInfo([=](auto& received) { *bonuses = received; }, outcome);
    outcome.Check();
    bool isBuilt = engine::Bundle::BuiltIn().ReadFile("scenes/LoginBonus.txt").has_value();
    if (isBuilt && LoginBonusUtility::CheckLoginBonusInfos(*bonuses)) {
      next = {"LoginBonus", 0, TransitionType::Fade, *bonuses};
    }
  }
  SceneManager::NextScene(std::move(next));
}

}
