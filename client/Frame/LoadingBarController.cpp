/*
 * Draws the progress as segments and a number on each frame, and fades the bar in and out. Open
 * and Complete share fading_ and kill the running fade first, so that two fades do not compete for
 * the same alpha.
 */
#include "client/Frame/LoadingBarController.h"

#include <algorithm>
#include <cmath>

namespace Vorn {

namespace {
constexpr uint32_t roundNumDigits = 1;
constexpr float FadeTime = 0.15f;
}

engine::Tween LoadingBarController::Fade(float alpha) {
  return engine::Tweens::Count(*this, group->GetAlpha(), alpha, FadeTime,
                               [this](float now) { group->SetAlpha(now); });
}

void LoadingBarController::SetProgress(float percent) { progress_ = std::clamp(percent, 0.f, 100.f); }

void LoadingBarController::Open() {
  fading_.Kill();
  Owner().SetActive(true);
  group->SetAlpha(0);
  fading_ = Fade(1);
  // Draws at once, so that the bar does not appear with the segments and number of its last use.
  OnFrame();
}

void LoadingBarController::Complete() {
  if (!Owner().ActiveSelf()) return;
  fading_.Kill();
  fading_ = Fade(0).OnEnd([this] { OnDisableAutomatically(); });
}

void LoadingBarController::OnDisableAutomatically() {
  if (DisableAutomatically) Owner().SetActive(false);
}

float LoadingBarController::RoundDown(float num, uint32_t digits) {
  // Cutting instead of rounding keeps 99.96 at 99.9, so 100.0% appears only when the progress is
  // complete.
  double factor = std::pow(10.0, digits);
  return float(std::floor(double(num) * factor) / factor);
}

void LoadingBarController::OnFrame() {
  numberRoot->SetActive(ShowNumber);
  auto& parts = barParts->Children();
  // Only full segments count: with 10 segments, 59 percent gives 5.9 and lights 5.
  auto full = std::size_t(progress_ * float(parts.size()) / 100);
  for (std::size_t i = 0; i < parts.size(); ++i) parts[i]->SetActive(i < full);
  number->SetText(fmt::format("{:.{}f}%", RoundDown(progress_, roundNumDigits), roundNumDigits));
}

}
