#pragma once

// The screen to which the player returns from everywhere: who one is, what is new, and the way to all else.

#include "client/Api/Home/HomeBridgeDatum.h"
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
  void CompleteRestorePurchaseDialogCloseAction() override;

private:
  // Asks for the cards and decks that the login has not left. They show at the next visit.
  void FillEmptyCaches();
  void SetCharacterIdList();
  void ListupCharacters();
  // What the dialogs over this screen show.
  void ListupDialogPictures();
  void StartSettings();
  void OpenReceiveSeasonReward();
  void OpenInterstitialBanner();
  void SetVipButton();
  // Asks what is new, and marks it.
  engine::Routine<> StartFlow();
  engine::Routine<> GetBadgeInfo();
  void SetBadgeInfo();
  // Offers to fetch all files that are missing, while the player plays on.
  void CheckAssetsDownload();
  // To the shop for members, to an explanation for others.
  void CallVipAction();
  void OpenVipHelpDialog();

  // Both are empty when the scene was loaded without asking the server.
  VORN::BannerInfo bannerInfo_;
  VORN::List<VORN::Ref<VORN::RewardInfo>> rewardInfos_;
  // The cards of the last used deck that the player still owns, in any order.
  std::vector<VORN::Ref<VORN::UserCardInfo>> viewCardInfos_;
};

}
