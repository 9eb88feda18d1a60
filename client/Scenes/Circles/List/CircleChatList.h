#pragma once

// The overlay's first screen, with three pages: the player's circles with their unread messages, the search
// for another one, and the form to found one.

#include "client/Common/Overlay/CirclePrefabBase.h"
#include "client/Common/Overlay/CommunicationFooter.h"
#include "client/Scenes/Circles/List/CircleSearchContent.h"

namespace Vorn {

class CircleChatList : public CirclePrefabBase, public IBridgeDataReceiver {
public:
  engine::Handle<ChatListPrefab> CircleChatListPrefab;
  engine::Handle<engine::Object> ChatListParent;
  engine::Handle<engine::InputField> CircleNameInput;
  engine::Handle<CircleSearchContent> circleSearchContent;
  engine::Handle<CommunicationFooter> footer;
  engine::Handle<Badge> subscribedBadge;
  // Shown to a player without a circle.
  engine::Handle<engine::Object> noCircle;
  // A page is shown while the tab at the same place is on.
  std::vector<engine::Handle<engine::Toggle>> tabs;
  std::vector<engine::Handle<engine::Object>> pages;
  FIELDS(CircleChatListPrefab, ChatListParent, CircleNameInput, circleSearchContent, footer, subscribedBadge,
         noCircle, tabs, pages)

  void OnStart() override;
  // Marks the page of the own circles whenever the footer marks the circles.
  void OnLate() override;
  // The player comes back to the page that was shown, and to what a search has found there.
  void ReceiveBridgeData(const base::Any& bridgeData) override;
  base::Any DataForReturn() const override;
  void WebApiFailedAction() override;
  void SetVoice() override { voiceNameList = {"voice23", "voice24", "voice25", "voice26"}; }

  void OnClickOpenChat(const CircleRef& info);
  // Of the circle that is selected already.
  void OnClickCircleChat();
  void OnClickCreate();
  OPERATIONS(OnClickCircleChat, OnClickCreate)

  void SettingRecommendedCircleList() { circleSearchContent->Setup(CircleSearchState::Recommend); }
  void UpdateBadgeInfo();

private:
  struct Place {
    std::size_t Page = 0;
    CircleSearchState Search = CircleSearchState::Recommend;
    std::optional<CircleApi::Circles> Found;
  };

  engine::Routine<> Load() override;
  // The unread counts, then the circles and the header. False when one of them has failed.
  engine::Routine<bool> LoadCircles();
  void OnReceiveListCircle(const CircleApi::Circles& circles);
  engine::Routine<> Establish(base::Text name);
  void OnEstablished(const CircleRef& circle);
  engine::Routine<> SetDefaultProfile(CircleRef circle);

  std::vector<engine::Handle<engine::Object>> chatListPrefabs_;
  VORN::Ref<VORN::CircleChatList> chatList_;
  Place place_;
};

}
