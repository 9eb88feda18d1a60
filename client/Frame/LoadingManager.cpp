#include "client/Frame/LoadingManager.h"

#include "base/Random.h"
#include "base/Utf.h"
#include "engine/Files/Assets.h"

namespace Vorn {

void LoadingManager::OnCreated() {
  instance_ = this;
  Show(LoadingType::None);
  ローディングバー->Owner().SetActive(false);
}

void LoadingManager::OpenLoading(LoadingType type) {
  if (!instance_) return;
  auto& self = *instance_;
  self.state_ = type;
  if (type == LoadingType::None) return;
  self.Show(type);
  if (type == LoadingType::LoadingBarOnly) {
    self.ローディングバー->Open();
  } else {
    self.ローディングバー->Complete();
  }
  if (type == LoadingType::FullScreenAndObject) self.Loadingで遊ぶ();
}

void LoadingManager::CloseLoading() {
  if (!instance_) return;
  instance_->state_ = LoadingType::None;
  instance_->Show(LoadingType::None);
  instance_->ローディングバー->Complete();
}

void LoadingManager::SetLoadingBarProgress(float progress) {
  if (instance_) instance_->ローディングバー->SetProgress(progress);
}

void LoadingManager::Show(LoadingType type) {
  bool isFull = type == LoadingType::FullScreen, hasPicture = type == LoadingType::FullScreenAndObject;
  タップ吸うオブジェクト->SetActive(isFull || hasPicture || type == LoadingType::LoadingAndBlocker);
  全画面ローディング->SetActive(isFull);
  全画面ローディングと表示物->SetActive(hasPicture);
  部分ローディング->SetActive(type == LoadingType::LoadingAndBlocker || type == LoadingType::LoadingOnly);
}

void LoadingManager::Loadingで遊ぶ() {
  auto pictures = base::Split(loadingCharacters, " ");
  if (loadingCharacters.empty()) return;
  auto& name = pictures[std::size_t(base::Random::Between(0, pictures.size()))];
  auto* place = 全画面ローディングと表示物->FindBelow("表示物");
  auto* image = place ? place->Get<engine::Image>() : nullptr;
  if (image) image->SetSprite(engine::Bundle::BuiltIn().FindSprite(name));
}

}
