#pragma once

// The overlay that shows that the game is busy. Opening it again replaces what it shows, and one CloseLoading
// hides it however often it was opened.

#include "client/Frame/LoadingBarController.h"
#include "engine/Core/Object.h"
#include "engine/Ui/Image.h"

namespace Vorn {

// All but the last two keep taps away.
ENUM(LoadingType, None, FullScreen, FullScreenAndObject, LoadingAndBlocker, LoadingOnly, LoadingBarOnly)

class LoadingManager : public engine::Component {
public:
  static void OpenLoading(LoadingType type);
  static void CloseLoading();
  static LoadingType State() { return instance_ ? instance_->state_ : LoadingType::None; }
  // In percent; the bar is shown by LoadingBarOnly only.
  static void SetLoadingBarProgress(float progress);

  // Takes all taps.
  engine::Handle<engine::Object> タップ吸うオブジェクト;
  // The whole screen; the same with a picture; a small sign that leaves the screen visible.
  engine::Handle<engine::Object> 全画面ローディング, 全画面ローディングと表示物, 部分ローディング;
  engine::Handle<LoadingBarController> ローディングバー;
  // Names of the pictures of which one is shown, between blanks.
  std::string loadingCharacters;
  FIELDS(タップ吸うオブジェクト, 全画面ローディング, 全画面ローディングと表示物, 部分ローディング,
         ローディングバー, loadingCharacters)

  void OnCreated() override;

private:
  void Show(LoadingType type);
  // Puts another picture there.
  void Loadingで遊ぶ();

  static inline engine::Handle<LoadingManager> instance_;
  LoadingType state_ = LoadingType::None;
};

}
