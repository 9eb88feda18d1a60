/*
 * Merges two independent reasons for the overlay: state_, set by OpenLoading and CloseLoading, and
 * loadings_, the number of living Loading objects. State lets an opened type win over the count,
 * and Show switches the parts to match. Both reasons end separately, so CloseLoading leaves the
 * small sign up while a Loading lives.
 */
#include "client/Frame/LoadingManager.h"

#include "base/Random.h"
#include "base/Utf.h"
#include "engine/Files/Assets.h"

namespace Vorn {

void LoadingManager::OnCreated() {
  instance_ = this;
  // Loading objects may have been counted before this instance existed; their sign appears now.
  Show();
  // Hidden directly, since Complete would fade it out visibly.
  ローディングバー->Owner().SetActive(false);
}

LoadingType LoadingManager::State() {
  auto opened = instance_ ? instance_->state_ : LoadingType::None;
  return opened == LoadingType::None && loadings_ ? LoadingType::LoadingAndBlocker : opened;
}

void LoadingManager::OpenLoading(LoadingType type) {
  if (!instance_) return;
  auto& self = *instance_;
  self.state_ = type;
  if (type == LoadingType::None) return;
  self.Show();
  if (type == LoadingType::LoadingBarOnly) {
    self.ローディングバー->Open();
  } else {
    // Fades out a bar left from an earlier type; a hidden bar ignores this.
    self.ローディングバー->Complete();
  }
  if (type == LoadingType::FullScreenAndObject) self.Loadingで遊ぶ();
}

void LoadingManager::CloseLoading() {
  if (!instance_) return;
  instance_->state_ = LoadingType::None;
  instance_->Show();
  instance_->ローディングバー->Complete();
}

void LoadingManager::SetLoadingBarProgress(float progress) {
  if (instance_) instance_->ローディングバー->SetProgress(progress);
}

void LoadingManager::Show() {
  auto type = State();
  bool isFull = type == LoadingType::FullScreen, hasPicture = type == LoadingType::FullScreenAndObject;
  // The count is tested on its own because an opened LoadingOnly or LoadingBarOnly hides it in
  // State, yet a living Loading must still keep taps away.
  タップ吸うオブジェクト->SetActive(isFull || hasPicture || type == LoadingType::LoadingAndBlocker ||
                                    loadings_);
  全画面ローディング->SetActive(isFull);
  全画面ローディングと表示物->SetActive(hasPicture);
  部分ローディング->SetActive(type == LoadingType::LoadingAndBlocker || type == LoadingType::LoadingOnly);
}

void Loading::Count(int change) {
  LoadingManager::loadings_ += change;
  // A Loading can live while there is no manager; then only the count changes.
  if (LoadingManager::instance_.Lives()) LoadingManager::instance_->Show();
}

void LoadingManager::Loadingで遊ぶ() {
  auto pictures = base::Split(loadingCharacters, " ");
  if (loadingCharacters.empty()) return;
  auto& name = pictures[std::size_t(base::Random::Between(0, pictures.size()))];
  auto* place = 全画面ローディングと表示物->FindBelow("表示物");
  // Without the place or its image, the picture is simply left as it was.
  auto* image = place ? place->Get<engine::Image>() : nullptr;
  if (image) image->SetSprite(engine::Bundle::BuiltIn().FindSprite(name));
}

}
