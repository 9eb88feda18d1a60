#pragma once

// The overlay that shows that the game is busy. A routine that works while the player has to wait holds a
// Loading; the overlay stays until the last one has gone, and closes on every path out of the routine:
//
//   Loading busy;
//   auto missions = co_await WebApi::Ask(VORN::IMissionService::GetMissionInfoListsAsync);
//
// Scene changes open it as a whole screen or a bar: opening it again replaces what it shows, and one
// CloseLoading hides it however often it was opened. Neither way ends the other.

#include "client/Frame/LoadingBarController.h"
#include "engine/Core/Object.h"
#include "engine/Ui/Image.h"

namespace Vorn {

// FullScreen, FullScreenAndObject and LoadingAndBlocker keep taps away.
ENUM(LoadingType, None, FullScreen, FullScreenAndObject, LoadingAndBlocker, LoadingOnly, LoadingBarOnly)

class LoadingManager : public engine::Component {
public:
  static void OpenLoading(LoadingType type);
  static void CloseLoading();
  // What is seen.
  static LoadingType State();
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
  friend class Loading;

  void Show();
  // Puts another picture there.
  void Loadingで遊ぶ();

  static inline engine::Handle<LoadingManager> instance_;
  static inline int loadings_ = 0;
  LoadingType state_ = LoadingType::None;
};

// Keeps taps away and shows that the game is busy, for as long as it lives.
class Loading {
public:
  Loading() { Count(1); }
  Loading(const Loading&) : Loading() {}
  Loading& operator=(const Loading&) = default;
  ~Loading() { Count(-1); }

private:
  static void Count(int change);
};

}
