#include "client/Scenes/Circles/List/CircleRows.h"

#include "base/Format.h"
#include "client/Api/Circles/CircleUtility.h"
#include "client/Common/Circles/CircleParts.h"

namespace Vorn {

void ChatListPrefab::SetData(CircleRef info, CircleAction onClickChat,
                             const VORN::Ref<VORN::CircleChatInfo>& chatInfo) {
  info_ = std::move(info);
  onClickChat_ = std::move(onClickChat);
  name->SetText(info_->Name);
  officialMark->SetActive(info_->CircleType == VORN::CircleType::Official);
  talk->SetText(CircleUtility::Shortened(info_->Message, 22));
  ShowCircleIcon(*icon, info_->IconId);
  if (!chatInfo) return;
  unreadChatCountObject->SetActive(chatInfo->UnreadCount >= 1);
  talkCount->SetText(std::to_string(chatInfo->UnreadCount));
  activeUserCount->SetText(std::to_string(chatInfo->ActiveUserNum));
}

void CircleRecommendPrefab::SetData(CircleRef info) {
  info_ = std::move(info);
  circleName->SetText(info_->Name);
  officialMark->SetActive(info_->CircleType == VORN::CircleType::Official);
  Lv->SetText(base::Format("LV {0}", info_->Level));
  comment->SetText(CircleUtility::Shortened(info_->Message, 26));
  menberNum->SetText(base::Format("{0} / {1}", info_->CurrentMemberNum, info_->MaxMemberNum));
  hashTagGroup->SetHashTags(info_->CircleHashTags);
  ShowCircleIcon(*circleIcon, info_->IconId);
}

}
