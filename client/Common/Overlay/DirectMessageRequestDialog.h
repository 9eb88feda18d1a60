#pragma once

#include <functional>

#include "base/Text.h"
#include "engine/Core/Entity.h"

namespace Vorn {

// Asks what to do with a player's request for direct messages, in the list of requests and on the profile.
struct DirectMessageRequestDialog {
  static constexpr const char* Title = "DMリクエスト";

  // The actions run only while `owner` lives.
  static void Open(engine::Entity& owner, const base::Text& askerName, std::function<void()> refuse,
                   std::function<void()> accept);
  static void ShowRefused(const base::Text& askerName);
};

}
