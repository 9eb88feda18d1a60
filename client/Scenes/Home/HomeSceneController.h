#pragma once

// The home screen: header and footer, the player's circles, notices, banners, badges and a figure of the last
// used deck. Three parts have components of their own on the same object: the menu and its account tasks
// (AccountTasks), the new player's tutorial (HomeTutorial) and the developers' page (DeveloperControls).

#include "client/Api/Home/HomeBridgeDatum.h"
#include "client/Api/Shop/ShopBridgeDatum.h"
#include "client/Common/Bars/Footer.h"
#include "client/Common/Bars/Header.h"
#include "client/Common/Circles/CircleList.h"
#include "client/Common/Gauges/Badge.h"
#include "client/Common/Parts/VipButton.h"
#include "client/Frame/SceneBase.h"
#include "client/Scenes/Home/AnnouncementBannerController.h"
#include "client/Scenes/Home/HomeCharacterContent.h"
#include "client/Scenes/Home/HomePlace.h"
#include "client/Scenes/Home/HomeTutorial.h"

namespace Vorn {

class HomeSceneController : public SceneBase {
public:
  engine::Handle<Vorn::Header> header;
  engine::Handle<Vorn::Footer> footer;
  engine::Handle<HomePlace> place;
  engine::Handle<AnnouncementBannerController> announcementBannerController;
  engine::Handle<HomeCharacterContent> homeCharacterContent;
  engine::Handle<engine::Object> modelRoot;
  engine::Handle<CircleList> circleList;
  engine::Handle<Vorn::VipButton> vipButton;
  engine::Handle<Badge> missionBadge, presentBadge, communicationBadge;
  engine::Handle<HomeTutorial> tutorial;
  FIELDS(tutorial, header, footer, place, announcementBannerController, homeCharacterContent, modelRoot,
         circleList, vipButton, missionBadge, presentBadge, communicationBadge)

  void OpenCommunication();
  void ToPresentBox();
  void ToItemBox();
  OPERATIONS(OpenCommunication, ToPresentBox, ToItemBox)

  void ListupPrefetchAsset(const Vorn::BridgeData& bridgeData) override;
  void OnStartBeforePrefetch(const Vorn::BridgeData& bridgeData) override;
  engine::Routine<> WaitBeforeStart() override;
  void OnStart() override;
  void OnLate() override;
  void CompleteRestorePurchaseDialogCloseAction() override;

  // The shop's pages for members, or an explanation of the membership for others.
  void CallVipAction();
  static void ToVipShop(VORN::ShopCategory shopCategory, ShopSubCategory subCategory);
  static void OpenVipHelpDialog(VORN::ShopCategory shopCategory, ShopSubCategory subCategory);

  // Whether home asks to download all files. Drive files switch it off.
  static inline bool OffersDownloads = true;

private:
  using Cards = std::vector<VORN::Ref<VORN::UserCardInfo>>;
  using Decks = std::vector<VORN::Ref<VORN::UserDeckInfo>>;

  // From the caches. When the login has left one of them empty, the server is asked; that reply comes too
  // late for this visit's figures and serves the next one.
  void GetUserCardinfo();
  void GetLastDeckInfo();
  engine::Routine<> FetchCards();
  engine::Routine<> FetchDecks();
  void SetLastDeckInfo(const Decks& deckInfo);
  // Chooses the figures: the owned cards among `deckInfo`, in random order.
  void SetCharacterIdList(const std::vector<int64_t>& deckInfo, const Cards& cardInfo);
  void ListupCharacters();
  // Pictures that only dialogs and the overlay show.
  void ListupDialogPictures();

  void StartSettings();
  void OpenReceiveSeasonReward();
  void CircleUIButtonSettings();
  void OpenInterstitialBanner();
  void SetVipButton();

  // Blocks the screen until the badges have been counted.
  engine::Routine<> StartFlow();
  void SetBadgeInfo();
  engine::Routine<> GetBadgeInfo();
  // Offers to download all missing files in the background.
  void CheckAssetsDownload();

  // Both are empty when the scene was loaded directly, without its preload.
  VORN::BannerInfo bannerInfo_;
  VORN::List<VORN::Ref<VORN::RewardInfo>> rewardInfos_;
  std::vector<int64_t> lastUseDeckIds_;
  Cards userCardInfos_, viewCardInfos_;
};

}
