/*
 * Fills the rows of a chat, both the players' and the game's own. A row is made from the prefab of
 * its type and then filled by separate calls for speaker, time and text or stamp. A system row
 * must be given its design before its text, because the design decides which label the text goes
 * to.
 */
#include "client/Scenes/Chat/Rows/ChatItem.h"

#include "base/Format.h"
#include "client/Api/People/PeopleTexts.h"
#include "client/Common/Overlay/CommunicationSceneController.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/NamedRows.h"

namespace Vorn {

namespace {

constexpr const char* TimeFormat = "MM/dd HH:mm";

void ShowStamp(engine::Image& image, int64_t id) {
  image.SetSprite(ResourcesLoader::LoadStamp(std::to_string(id)));
  // Without a sprite for the id the image is switched off, so no blank picture is drawn.
  image.SetEnabled(image.GetSprite() != nullptr);
}

}

// Whatever is neither Self nor Other gets the system prefab. SystemChatItem::Create relies on this
// when it casts the result.
ChatItem& ChatItem::CreateItem(Type type, engine::Object& parent) {
  return Instantiate<ChatItem>(type == Type::Self    ? pathSelf
                               : type == Type::Other ? pathOther
                                                     : pathSystem,
                               &parent);
}

void ChatItem::OpenUserProfile() {
  if (callback_) callback_(userName_, type_);
}

void ChatItem::ShowSpeaker(PlayerIcon& icon, const VORN::ChatUserInfo& speaker) {
  if (speaker.ProfileIconId) icon.SetImage(speaker.ProfileIconId);
  if (speaker.ProfileIconFrameId) icon.SetFrame(speaker.ProfileIconFrameId);
}

// The time is ignored here; an ordinary row gets it from SetTime. Without a speaker the row stays
// as it is, and a null name leaves the label alone.
void ChatItem::SetDatum(const VORN::Ref<VORN::ChatUserInfo>& info, base::DateTimeOffset) {
  if (!info) return;
  userName_ = info->Name;
  if (!userName_.IsNull()) name->SetText(userName_);
  ShowSpeaker(*playerIcon, *info);
  playerIcon->SetOfficialMark(info->UserKind == VORN::UserKind::Official);
  playerIcon->SetAction([this] { OpenUserProfile(); });
}

// Month and day come first: 3 February, 14:05 reads "02/03 14:05".
void ChatItem::SetTime(base::DateTimeOffset value) { time->SetText(base::ToText(value, TimeFormat)); }

// A stamp takes the place of the text, so the label and its background are hidden. Nothing here
// shows them again.
void ChatItem::SetStamp(int64_t id) {
  ShowStamp(*stamp, id);
  stamp->Owner().SetActive(true);
  text->Owner().SetActive(false);
  textBg->SetActive(false);
}

void ChatItem::SetName(const base::Text& value) {
  playerIcon->Owner().SetActive(false);
  name->SetText(value);
}

void SystemChatItem::ToRoomList() {
  CommunicationSceneController::Instance()->ChangePrefab({"CircleRaid", 4});
}

void SystemChatItem::SetDesignType(VORN::SystemMessageDesignType designType) {
  using enum VORN::SystemMessageDesignType;
  auto panel = designType == ShareAppeal  ? shareAppeal
               : designType == HelpAppeal ? helpAppeal
               : designType == LikeAppeal ? likeAppeal
                                          : userAppeal;
  // Every panel is set, not just the chosen one, so a row that changes its design does not keep
  // the old panel open.
  for (auto& other : {userAppeal, shareAppeal, helpAppeal, likeAppeal}) other->SetActive(other == panel);
  // Points the inherited `text` at the chosen panel's label. A SetText made before this call
  // writes to the former label.
  text = panel->Child("Text")->Get<engine::Label>();
  // Only ShareAppeal can show a speaker's icon.
  if (designType != ShareAppeal) playerIcon->Owner().SetActive(false);
  if (designType == HelpAppeal) ShowStamp(*helpStamp, NamedRows::HelpStamp);
  if (designType == LikeAppeal) ShowStamp(*likeStamp, NamedRows::LikeStamp);
}

void SystemChatItem::SetDatum(const VORN::Ref<VORN::ChatUserInfo>& info,
                              base::DateTimeOffset dateTimeOffset) {
  if (userAppealTime) userAppealTime->SetText(base::ToText(dateTimeOffset, TimeFormat));
  // Exactly one of the two time labels is in use: with userAppealTime present the ordinary one is
  // hidden, otherwise it is shown.
  SetTimeActive(!userAppealTime);
  // A speaker with a UserId of 0 counts as none, and the icon is hidden. This branch only sets the
  // pictures; it does not show an icon that SetDesignType has hidden.
  if (info && info->UserId) return ShowSpeaker(*playerIcon, *info);
  playerIcon->Owner().SetActive(false);
}

void SystemChatItem::SetText(const base::Text& value) { ChatItem::SetText(WithNoBreakSpaces(value)); }

}
