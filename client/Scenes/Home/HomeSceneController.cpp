#include "client/Scenes/Home/HomeSceneController.h"

#include <charconv>

#include "base/Clock.h"
#include "base/Random.h"
#include "client/Api/BadgeApi.h"
#include "client/Api/Delivery.h"
#include "client/Api/DirectMessageApi.h"
#include "client/Common/Account/VipHelpDialog.h"
#include "client/Common/Bars/ToSceneController.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Frame/LoadingManager.h"
#include "client/Loader/BackgroundDownloader.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/State/Account.h"
#include "core/State/LastUseDeck.h"

namespace Vorn {

void HomeSceneController::ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) {
  SceneBase::ListupPrefetchAsset(bridgeData);
  bridgeDatum_ = bridgeData.As<HomeBridgeDatum>();
  AddPrefetchRequest("sound/BGM/" + SoundUtility::FindNameById(SoundId::Home));
  for (auto* bundle :
       {"sprite/card/icon", "sprite/banner", "sprite/item", "sprite/stamp/icon", "sprite/shop/character",
        "sprite/interstitial", "sprite/playericon", "sprite/frame", "sprite/circleicon"}) {
    AddPrefetchRequest(bundle);
  }
  SetCharacterIdList();
  for (auto& card : viewCardInfos_) {
    auto unit = Battle::Unit::Read(card->CharacterCardId, &*card);
    if (unit) ListupPrefetchModelAsset(*unit);
    ListupPrefetchVoice(card->CharacterId, homeCharacterContent->TapVoices);
  }
  // Heard in the list of circle chats.
  ListupPrefetchVoice(1038, {"voice23", "voice24", "voice25", "voice26"});
}

void HomeSceneController::SetCharacterIdList() {
  auto deck = LastUseDeck();
  if (!deck) return;
  for (auto* ids : {&deck->ShortRangeCardIds, &deck->LongRangeCardIds}) {
    for (int64_t id : *ids) {
      auto* card = UserData::Instance().UserCards().Find(id);
      if (!card) continue;
      auto place = base::Random::Between(0, viewCardInfos_.size() + 1);
      viewCardInfos_.insert(viewCardInfos_.begin() + place, *card);
    }
  }
}

void HomeSceneController::OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) {
  SceneBase::OnStartBeforePrefetch(bridgeData);
  footer->SetSceneIcon(SceneType::Home);
}

engine::Routine<> HomeSceneController::WaitBeforeStart() {
  co_await place->Load();
  // Whoever stands there first is unpacked while nobody sees the screen yet.
  if (!viewCardInfos_.empty()) {
    auto& card = *viewCardInfos_.front();
    if (auto unit = Battle::Unit::Read(card.CharacterCardId, &card)) {
      firstLook_ = co_await ModelUtility::LoadLook(unit->ModelName);
    }
  }
  co_await SceneBase::WaitBeforeStart();
}

void HomeSceneController::OnStart() {
  SceneBase::OnStart();
  PlayBgm(SoundId::Home);
  StartSettings();
  if (FrameHooks::Get().Purchases.HasPendingProduct()) {
    RestorePurchaseFlow();
  } else {
    CheckAssetsDownload();
  }
}

void HomeSceneController::CompleteRestorePurchaseDialogCloseAction() {
  SceneBase::CompleteRestorePurchaseDialogCloseAction();
  CheckAssetsDownload();
}

void HomeSceneController::CheckAssetsDownload() {
  if (!DownloadResourceManager::IsDownloadResource() || BackgroundDownloader::Instance()->IsDownloading()) {
    return;
  }
  DialogManager::Instance()->OpenMessage(
      "アセットダウンロード",
      "更新データがあります\n\n\nダウンロードサイズ：" + DownloadResourceManager::GetDownloadSizeString() +
          "\n（ダウンロード中もゲームをプレイすることができます）",
      [](Dialog&) { DownloadResourceManager::DownloadResourceFull([] {}); });
}

void HomeSceneController::CallVipAction() {
  auto& limit = Account::headerInfo->UserInfo->VipLimit;
  if (limit && *limit >= base::Clock::OffsetNow()) return ToSceneController::GoTo("Shop", 1);
  auto& body = Instantiate<VipHelpDialog>("account/VipHelp");
  body.Initialize();
  DialogButtonSetting toShop{1, "購入へ"};
  toShop.IsActive = ToSceneController::Exists("Shop");
  DialogManager::Instance()->OpenDialog(SimpleDialogSetting("VIPヘルプ",
                                                            {{0, "戻る", ButtonType::Negative}, toShop},
                                                            [](int32_t id) {
                                                              if (id == 1) ToSceneController::GoTo("Shop", 1);
                                                            }),
                                        body);
}

void HomeSceneController::StartSettings() {
  auto& user = Account::headerInfo->UserInfo;
  header->Setup(user);
  if (bridgeDatum_ && bridgeDatum_->BannerInfo && !bridgeDatum_->BannerInfo->AnnouncementBannerList.empty()) {
    announcementBannerController->Owner().SetActive(true);
    announcementBannerController->SetSpinBox(bridgeDatum_->BannerInfo->AnnouncementBannerList);
  }
  Start(StartFlow());
  circleList->SetStaminaInfo(*Account::headerInfo);
  circleList->SetupList();
  if (!viewCardInfos_.empty()) homeCharacterContent->SetDatum(viewCardInfos_);
  vipButton->SetUp(*user, [this] { CallVipAction(); });
}

engine::Routine<> HomeSceneController::StartFlow() {
  LoadingManager::OpenLoading(LoadingType::LoadingAndBlocker);
  co_await GetBadgeInfo();
  SetBadgeInfo();
  LoadingManager::CloseLoading();
}

engine::Routine<> HomeSceneController::GetBadgeInfo() {
  auto circles = std::make_shared<VORN::ReadTimes>(VORN::ReadTimes::Empty());
  auto partners = std::make_shared<VORN::ReadTimes>(VORN::ReadTimes::Empty());
  auto readAt = [](int64_t seconds) {
    return base::DateTimeOffset(base::DateTime::FromUnixSeconds(seconds), 0);
  };
  for (auto& circle : Delivery::Circle::SubscribedCircles()) {
    circles->Add(circle->Id, readAt(SaveDataUtility::GetTimeToReadCircleChat(circle->Id)));
  }
  co_await DirectMessageApi::GetDirectMessageRelationAsync(
      [=](auto& relations) {
        for (auto& relation : relations) {
          if (relation->Relation != VORN::UserDirectMessageRelation::Accept) continue;
          auto& name = relation->UserInfo->Id;
          int64_t id = 0;
          auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), id);
          if (error != std::errc() || end != name.data() + name.size()) continue;
          partners->Add(id, readAt(SaveDataUtility::GetTimeToReadDM(name)));
        }
      },
      [this] { WebApiFailed(); });
  co_await BadgeApi::GetAllBadgeInfo(*partners, *circles, nullptr, [this] { WebApiFailed(); });
}

void HomeSceneController::SetBadgeInfo() {
  // Before the first answer nothing is new.
  auto& known = UserData::Instance().BadgeInfo();
  auto badges = known ? *known : VORN::BadgeInfo{};
  missionBadge->SetBadgeCount(badges.ClearedMissionCount);
  presentBadge->SetBadgeCount(badges.NewPresentCount);
  communicationBadge->SetBadgeChcek(
      badges.UnreadCircleChatMessageCount > 0 || badges.UnreadDirectMessageCount > 0 ||
      badges.NewApplicationForCircleCount > 0 || badges.DirectMessageRequestCount > 0 ||
      badges.NewContributionRewardCount > 0 || badges.NewFriendRequestCount > 0);
}

}
