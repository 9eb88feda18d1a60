/*
 * Shows stamps as short-lived bubbles. Setup assigns the places, AddChatItem copies itemOrigin
 * into the sender's place, and CloseCoroutine lets the copy float away. Setup has to run first,
 * because a sender without an entry in parents is dropped.
 */
#include "client/Common/Stamps/ChatInfo.h"

#include <algorithm>

#include "client/Common/Stamps/ColorPalette.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "engine/Motion/UiTweens.h"

namespace Battle::UI {

using namespace engine;
using Vorn::BattleHubHandlerConverter;

void ChatItem::Setup(const VORN::RoomMember& member, int64_t stampId) {
  nameText->SetText(member.Name);
  stampImage->SetSprite(Vorn::ResourcesLoader::LoadStamp(std::to_string(stampId)));
  int32_t memberNo = BattleHubHandlerConverter::GetMemberNo(member.UserId);
  nameBg->SetColour(ColorPalette::GetPlayerColor(memberNo).WithAlpha(0.8f));
}

void ChatItem::Close() {
  constexpr float seconds = 0.3f;
  MoveBy(Owner(), {0, 30, 0}, seconds);
  // The bubble goes when the fade ends; the move takes equally long, so neither is cut short.
  FadeTo(*canvasGroup, 0, seconds).OnEnd([this] { Owner().Destroy(); });
}

void ChatInfo::Setup() {
  std::vector<int64_t> ids;
  for (auto& [id, member] : BattleHubHandlerConverter::RoomMembers()) ids.push_back(id);
  std::ranges::sort(ids);
  parents.clear();
  // Taken from the back, so left is filled before right. With ids 3, 5 and 9 and the player being
  // 5, 3 stands left, 5 in the centre and 9 right; a further member would get no place.
  std::vector<Handle<Object>> free{parentRight, parentLeft};
  for (int64_t id : ids) {
    if (id == BattleHubHandlerConverter::SelfId()) {
      parents[id] = parentCenter;
    } else if (!free.empty()) {
      parents[id] = free.back();
      free.pop_back();
    }
  }
}

void ChatInfo::AddChatItem(const VORN::Ref<VORN::RoomMember>& member, int64_t stampId) {
  // A null member is treated like one without a place.
  auto parent = member ? parents.find(member->UserId) : parents.end();
  if (parent == parents.end() || !IsActive()) return;
  Object& bubble = itemOrigin->Owner().Copy(parent->second.Get());
  auto* item = bubble.Get<ChatItem>();
  item->Setup(*member, stampId);
  bubble.SetOffset({0, 0});
  bubble.SetActive(true);
  bubble.SetLocalScale(Vec3(0.3f));
  ScaleTo(bubble, 1, 0.16f).SetEase(Ease::OutBack);
  Start(CloseCoroutine(item));
}

Routine<> ChatInfo::CloseCoroutine(Handle<ChatItem> item) {
  co_await Seconds(1);
  // The bubble may have been destroyed during the wait.
  if (item.Lives()) item->Close();
}

void ChatInfo::OnDisabled() {
  for (auto& parent : {parentCenter, parentLeft, parentRight}) {
    if (!parent.Lives()) continue;
    while (Object* bubble = parent->Child(0)) bubble->Destroy();
  }
}

}
