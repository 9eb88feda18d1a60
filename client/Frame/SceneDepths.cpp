/*
 * Holds one depth for each scene name; registering a name again replaces its depth, and names must
 * match exactly.
 */
#include "client/Frame/SceneDepths.h"

#include <map>

namespace Vorn {

static std::map<std::string, int32_t> depths;

void SceneDepths::Register(const std::string& sceneName, int32_t depth) { depths[sceneName] = depth; }

std::optional<int32_t> SceneDepths::Of(const std::string& sceneName) {
  auto found = depths.find(sceneName);
  return found == depths.end() ? std::nullopt : std::optional(found->second);
}

}
