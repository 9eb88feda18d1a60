#include "client/Common/ShopPages/ShopSetSkinContent.h"

#include <algorithm>

#include "base/Format.h"
#include "base/Log.h"
#include "base/StableSort.h"
#include "client/Api/Shop/ShopUtility.h"
#include "client/Common/Buying/ShopPictures.h"
#include "client/Common/Buying/SkinDetail.h"
#include "client/Common/Models/ModelUtility.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "client/Ui/Instantiate.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/NamedRows.h"
#include "core/Wire/ServerClock.h"
#include "engine/Files/LayerNames.h"
#include "engine/Motion/UiTweens.h"

namespace Vorn {

namespace {

bool BeginsWithSkin(const ShopLineupItemDatum& row) {
  return !row.InnerItems.empty() && row.InnerItems.front().ContentType == VORN::ShopRewardType::Skin;
}

const SkinObzekt::Obzekt* FirstSkin(const ShopLineupItemDatum& row) {
  return BeginsWithSkin(row) ? MasterDataCollection::FindSkin(row.InnerItems.front().ContentId) : nullptr;
}

// A card that wears the set's dress; absent when it has none.
VORN::Ref<VORN::UserCardInfo> DressOf(const ShopLineupItemDatum& row) {
  if (!BeginsWithSkin(row)) return nullptr;
  for (int64_t id : row.SkinIds()) {
    if (SkinUtility::GetSkinCategory(VORN::SkinInfo{id}) == SkinCategory::Model)
      return VORN::UserCardInfo{.SkinIds = {id}};
  }
  return nullptr;
}

}

void ShopSetSkinModelRoot::Setup(const std::string& layerName) {
  camera->layers = engine::Layers::Only(engine::LayerNamed(layerName));
  Clear();
}

void ShopSetSkinModelRoot::Clear() {
  StopRoutines();
  while (auto* model = root->Child(0)) model->Destroy();
  camera->SetEnabled(false);
}

void ShopSetSkinModelRootController::Initialize(const std::string& layerName) {
  for (auto& root : modelRoots) root->Setup(layerName);
  queue_.assign(modelRoots.begin(), modelRoots.end());
}

ShopSetSkinModelRootController::Root ShopSetSkinModelRootController::GetModelRootQueue() {
  if (queue_.empty()) {
    base::Log::Error("modelroot not found");
    return nullptr;
  }
  auto root = queue_.front();
  queue_.pop_front();
  root->camera->SetEnabled(true);
  return root;
}

void ShopSetSkinModelRootController::ReleaseModelRoot(Root root) {
  if (std::ranges::count(GetAllUseRoot(), root)) queue_.push_back(root);
}

std::vector<ShopSetSkinModelRootController::Root> ShopSetSkinModelRootController::GetAllUseRoot() const {
  auto roots = modelRoots;
  std::erase_if(roots, [this](auto& root) { return std::ranges::count(queue_, root) > 0; });
  return roots;
}

void ShopSetSkinItem::OnClickSkinDetail() {
  auto& body = Instantiate<SkinDetailDialogContent>(skinDetailDialogContent);
  body.Setup(datum_);
  DialogManager::Instance()->OpenDialog(
      SimpleDialogSetting("スキン詳細", {{0, "戻る", ButtonType::Negative}}), body);
}

void ShopSetSkinItem::Setup(const ShopSetSkinItemDatum& itemDatum) {
  auto& row = itemDatum.Datum;
  Setup(row);
  skinDatum_ = itemDatum;
  ShowPicture(*bg, ResourcesLoader::LoadShopSkinSetBg(row.SkinBgAsset));
  ShowPicture(*lineupItemImage, ResourcesLoader::LoadShopSkinSetBanner(row.BannerAsset));
  timeText->SetText(base::Format("{0:MM/dd} {0:HH:mm}まで", row.EndAt));
  timeText->Owner().Parent()->SetActive(ShopUtility::IsEndNear(row.EndAt - ServerClock::Now()));
  if (auto* skin = FirstSkin(row); skin && skin->characterId != 0) {
    auto* character = MasterDataCollection::FindCharacter(skin->characterId);
    equippableText->SetText(character ? character->name : "");
  } else {
    equippableText->SetText("汎用スキン");
  }
  modelImage->Owner().SetActive(bool(itemDatum.Root));
  if (itemDatum.Root) modelImage->SetCamera(itemDatum.Root->camera);
}

engine::Object* ShopSetSkinSpinBoxReceiver::RequestContent(int32_t index) {
  if (currentIndex_ == -1) currentIndex_ = index;
  auto& item = Instantiate<ShopSetSkinItem>(entry);
  item.SetClickEvent([this](auto& row) { Events.onClick(row); });
  item.Setup(Events.onRequestContent(index));
  return &item.Owner();
}

void ShopSetSkinSpinBoxReceiver::BackContent(engine::Object* content) {
  if (!content || content->IsDestroyed()) return;
  Events.onBackContent(*content);
  content->Destroy();
}

void ShopSetSkinSpinBoxReceiver::SelectContent(int32_t index) {
  if (std::exchange(currentIndex_, index) != index) Events.onSelectContent(index);
}

void ShopSetSkinSpinBox::Setup(int32_t contentCount) {
  empty->SetActive(contentCount == 0);
  arrows->SetActive(contentCount > 1);
  spinBox->Owner().SetActive(contentCount > 0);
  if (contentCount > 0) spinBox->Setup(contentCount, *receiver, contentCount - 1);
}

int64_t ShopSetSkinContent::CardIdOf(const ShopLineupItemDatum& row) {
  auto* skin = FirstSkin(row);
  // Sets that fit everybody are shown on the first fighter.
  if (!skin || skin->characterId < 1) return NamedRows::FirstFighter;
  auto cards = MasterDataCollection::CharacterCardsByCharacterId(skin->characterId);
  return cards.empty() ? 0 : cards.front()->id;
}

void ShopSetSkinContent::SetModelSetting(engine::Handle<ShopSetSkinModelRootController> skinModelRoot,
                                         std::string layerName) {
  skinModelRoot_ = skinModelRoot;
  modelLayerName_ = std::move(layerName);
  skinModelRoot_->Initialize(modelLayerName_);
}

void ShopSetSkinContent::Initialize() {
  shopSetSkinSpinBox->Initialize(
      {.onRequestContent = [this](int32_t index) { return OnRequestContent(index); },
       .onBackContent = [this](auto& entry) { OnBackContent(entry); },
       .onClick = [this](auto& row) { OnClick(row); }});
}

void ShopSetSkinContent::SetDatum(const ShopDatum& datum) {
  datum_ = datum;
  base::StableSortBy(datum_->Items, [](auto& row) { return row.Order; });
  for (auto& root : skinModelRoot_->GetAllUseRoot()) DeleteModel(root);
  shopSetSkinSpinBox->Setup(int32_t(datum_->Items.size()));
}

ShopSetSkinItemDatum ShopSetSkinContent::OnRequestContent(int32_t index) {
  ShopSetSkinItemDatum item{datum_->Items.at(size_t(index)), skinModelRoot_->GetModelRootQueue()};
  if (item.Root) item.Root->Start(CreateModel(item.Datum, item.Root->root, modelLayerName_));
  return item;
}

void ShopSetSkinContent::OnBackContent(engine::Object& entry) {
  if (auto* item = entry.Get<ShopSetSkinItem>()) DeleteModel(item->TakeRoot());
}

engine::Routine<> ShopSetSkinContent::CreateModel(ShopLineupItemDatum row,
                                                  engine::Handle<engine::Object> root,
                                                  std::string layerName) {
  int64_t cardId = CardIdOf(row);
  if (cardId < 1) co_return;
  auto heldSkins = co_await ModelUtility::FetchSkins(row.SkinIds());
  auto model = co_await ModelUtility::CreateModel(cardId, root, DressOf(row), layerName);
  if (!model) co_return;
  ModelUtility::SetupSkin(model.Get(), row.SkinIds());
  engine::SetLayerOfTree(*model, layerName);
}

void ShopSetSkinContent::DeleteModel(engine::Handle<ShopSetSkinModelRoot> root) {
  if (!root.Lives()) return;
  root->Clear();
  skinModelRoot_->ReleaseModelRoot(root);
}

void ShopSetSkinContent::RunCameras(bool isRunning) {
  if (!skinModelRoot_.Lives()) return;
  for (auto& root : skinModelRoot_->GetAllUseRoot()) root->camera->SetEnabled(isRunning);
}

engine::Routine<> ShopSetSkinContent::Animate() {
  constexpr float Hold = 1, Fade = 0.5f;
  auto colour = animation->GetColour();
  colour.a = 1;
  animation->SetColour(colour);
  animation->Owner().SetActive(true);
  co_await engine::Seconds(Hold);
  engine::FadeTo(*animation, 0, Fade);
  co_await engine::Seconds(Fade);
  animation->Owner().SetActive(false);
}

}
