#include "client/Common/Gauges/StaminaGauge.h"

#include "base/Clock.h"
#include "base/Format.h"
#include "client/Common/Gauges/ColorCode.h"
#include "core/State/Account.h"

namespace Vorn {

const VORN::CircleStaminaInfo* StaminaGauge::Find(int64_t circleId) {
  if (!Account::headerInfo) return nullptr;
  for (auto& info : Account::headerInfo->CircleStaminaInfoList) {
    if (info && info->CircleId == circleId) return &*info;
  }
  return nullptr;
}

void StaminaGauge::OnFrame() {
  auto* info = circleId_ ? Find(circleId_) : nullptr;
  if (info && IsNew(*info)) StartTimer(circleId_);
}

void StaminaGauge::StartTimer(int64_t circleId) {
  timerText->Owner().SetActive(true);
  auto* info = Find(circleId);
  if (info && (circleId != circleId_ || IsNew(*info))) {
    sentStamina_ = keepStamina_ = info->Stamina;
    time_ = info->FullRecoverAt;
  }
  circleId_ = circleId;
  SetGauge(keepStamina_);
  SetStaminaNum(keepStamina_);
  if (IsActive() && !timer_.IsRunning()) timer_ = Start(CountDown());
}

void StaminaGauge::SetGauge(int32_t stamina) {
  using Kind = ColorCode::ColorKind;
  auto& segments = gauges->Children();
  for (int32_t i = 0; i < int32_t(segments.size()); ++i) {
    auto kind = stamina >= maxStamina ? Kind::stamina_Purple
                : i < stamina         ? Kind::stamina_Pink
                                      : Kind::stamina_Black;
    segments[std::size_t(i)]->Get<engine::Image>()->SetColour(ColorCode::GetColor(kind));
  }
}

void StaminaGauge::SetStaminaNum(int32_t stamina) {
  staminaText->SetText(stamina > drawMax ? std::to_string(drawMax) + "+" : std::to_string(stamina));
}

void StaminaGauge::AddPoint() {
  ++keepStamina_;
  SetGauge(keepStamina_);
  SetStaminaNum(keepStamina_);
}

engine::Routine<> StaminaGauge::CountDown() {
  while (true) {
    co_await engine::Seconds(1);
    auto remaining = time_ - base::Clock::OffsetNow();
    if (remaining.ticks <= 0) {
      if (keepStamina_ < MostPoints()) AddPoint();
      timerText->SetText("");
      co_return;
    }
    auto later = base::TimeSpan::FromSeconds(double(MostPoints() - 1 - keepStamina_) * oneTime);
    auto untilNext = remaining - later;
    if (untilNext.ticks <= 0) AddPoint();
    timerText->SetText(base::Format("{0:hh\\:mm\\:ss}", untilNext));
  }
}

}
