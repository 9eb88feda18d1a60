#pragma once

#include "engine/Core/Object.h"
#include "engine/Core/RecordText.h"

namespace Vorn {

// How a toast moves: its pivot travels from the first place to the second, stays, and goes on to the third.
struct ToasterSetting {
  // Seconds: how long it stands, how long it takes to come and to go.
  float 表示時間 = 2, 開く時間 = 0.5f, 閉じる時間 = 0.5f;
  engine::Vec2 開始Anker{0.5f, 0}, 表示中Anker{0.5f, 1}, 終了Anker{0.5f, 0};
  FIELDS(表示時間, 開く時間, 閉じる時間, 開始Anker, 表示中Anker, 終了Anker)

  // For toasts when neither they nor their manager have a setting.
  static const ToasterSetting Default;
};

inline constexpr ToasterSetting ToasterSetting::Default{};

}
