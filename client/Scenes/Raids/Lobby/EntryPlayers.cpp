#include "client/Scenes/Raids/Lobby/EntryPlayers.h"

#include "client/Api/Circles/Delivery.h"
#include "client/Common/CardViews/PartyView.h"
#include "client/Common/Honors/Honor.h"
#include "client/Common/Icons/EntryPlayerIcon.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Common/Stamps/ColorPalette.h"
#include "client/Net/BattleHubHandlerConverter.h"
#include "client/Ui/ShownEntry.h"
#include "core/Master/NamedRows.h"
#include "core/State/UserData.h"

namespace Vorn {

using namespace VORN;

namespace {

constexpr float ModelScale = 0.6f;

Ref<UserCardInfo> FavouriteOf(const RoomMember& member) {
  for (auto& card : member.UserCharacterCardInfo) {
    if (member.FavoriteCaracterCardId && card->CharacterCardId == member.FavoriteCaracterCardId) return card;
  }
  return nullptr;
}

Ref<UserDeckInfo> DeckAt(int32_t index) {
  auto& decks = UserData::Instance().UserDecks();
  return index >= 0 && std::size_t(index) < decks.size() ? std::next(decks.begin(), index)->second : nullptr;
}

}

void EntryPlayerStateView::SetState(EntryPlayerState state) {
  // In the order of EntryPlayerState.
  static constexpr const char* texts[] = {"", "招待中", "準備中…", "準備完了!!", "キック投票中", "キック"};
  if (std::size_t(state) >= std::size(texts)) return;
  stateText->SetText(texts[std::size_t(state)]);
  background->SetColour(engine::Colour::FromHex(state == EntryPlayerState::Stanby ? 0xE09911 : 0x2A2A2A));
}

void EntryPlayerCell::Initialize() {
  icon->onClickInvite = [this] { OnClickInvite(); };
  icon->onClickKick = [this] { OnClickKick(); };
}

void EntryPlayerCell::Setup(const Vorn::EntryPlayerDatum& datum, const Vorn::EntryPlayerDatum& selfDatum,
                            int32_t index) {
  // A guest who comes in is no longer disinvited by the same button, but thrown out.
  ShownEntry::Set(Owner(), fmt::format("{} {}", datum.id, base::EnumName(datum.EntryPlayerState)));
  _datum = datum;
  nameText->SetText(datum.name);
  SetHonor();
  icon->ChangeState(datum, selfDatum);
  stateView->SetState(datum.EntryPlayerState);
  masterMark->SetActive(datum.isMaster);
  auto colour = Battle::ColorPalette::GetPlayerColor(index);
  for (auto& part : colourParts) part->SetColour(colour.WithAlpha(part->GetColour().a));
}

void EntryPlayerCell::SetHonor() {
  const Honor::Row* row = nullptr;
  for (auto& member : Delivery::Circle::CircleMembers()) {
    if (member->UserInfo->Id == std::to_string(_datum.id))
      row = MasterDataCollection::CheckHonorInfo(member->UserInfo->HonorId);
  }
  honor->Owner().SetActive(row);
  if (row) honor->SetUp(row);
}

void EntryPlayerCell::OnExternalMatching(const Vorn::EntryPlayerDatum& selfDatum) {
  icon->UpdateExternalMatching(true, _datum, selfDatum);
}

void EntryPlayerContent::OnEnabled() {
  if (std::exchange(isChangeDisable, false)) SetupModel(false);
}

void EntryPlayerContent::OnDisabled() {
  DestoryModels();
  isChangeDisable = true;
}

void EntryPlayerContent::SetupModel(bool isForceCreateModel) {
  if (!IsActive()) {
    isChangeDisable = true;
    return;
  }
  for (int32_t index = 0; index < SeatCount; ++index) {
    auto& seat = CellList()[index]->EntryPlayerDatum();
    bool isSeated =
        seat.EntryPlayerState != EntryPlayerState::Empty && seat.EntryPlayerState != EntryPlayerState::Invite;
    auto* member = isSeated ? BattleHubHandlerConverter::RoomMembers().Find(seat.id) : nullptr;
    if (!member) {
      DeleteModel(index);
    } else if (isForceCreateModel || (!_models[index] && !creating_[index].IsRunning())) {
      creating_[index].Stop();
      creating_[index] = Start(CreateModel(index, FavouriteOf(**member)));
    }
  }
}

engine::Routine<> EntryPlayerContent::CreateModel(int32_t index, Ref<UserCardInfo> card) {
  auto model = co_await ModelUtility::CreateModel(card ? card->CharacterCardId : NamedRows::FirstFighter,
                                                  ModelPositons.at(index), card);
  if (_models[index].Lives()) _models[index]->Destroy();
  _models[index] = model;
  if (!model) co_return;
  model->SetLocalScale(model->LocalScale() * ModelScale);
  if (card) ModelUtility::SetupSkin(model.Get(), card->SkinIds);
}

void EntryPlayerContent::DeleteModel(int32_t index) {
  creating_.at(index).Stop();
  if (auto model = std::exchange(_models[index], nullptr); model.Lives()) model->Destroy();
}

void EntryPlayerContent::DestoryModels() {
  for (int32_t index = 0; index < SeatCount; ++index) DeleteModel(index);
}

void PartyEditFooter::Initialize() {
  partyView->Initialize();
  partyView->onRequestContentEvent = [this](int32_t index, engine::Object& page) {
    OnRequestContent(index, page);
  };
  partyView->onSelectContentEvent = [this](int32_t index) { OnSelectContent(index); };
  isOpen = false;
}

void PartyEditFooter::SetPartyView() { partyView->Setup(int32_t(UserData::Instance().UserDecks().size())); }

void PartyEditFooter::OnRequestContent(int32_t index, engine::Object& page) {
  auto deck = DeckAt(index);
  if (!deck) return;
  currentDeck_ = deck;
  currentContent = page.Get<PartyViewContent>();
  currentContent->SetDatum(*deck);
  deckNameText->SetText(deck->Name);
}

void PartyEditFooter::OnSelectContent(int32_t index) {
  if (auto deck = DeckAt(index)) currentDeck_ = deck;
}

void PartyEditFooter::SetOpen(bool open) {
  isOpen = open;
  Owner().SetOffset({Owner().Offset().x, open ? PullDownLengthPosY : PullUpLengthPosY});
  arrows.at(0)->SetActive(!open);
  arrows.at(1)->SetActive(open);
}

}
