#pragma once

#include <map>

#include "engine/Core/Object.h"

namespace engine {
class Template;
}

namespace Battle {

// Builds the backdrops before which figures are filmed, and switches between them.
class DomeController : public engine::Component {
public:
  MEMBER_ENUM(StageName, Appearance, Special)
  static constexpr int dome_max = 2;
  using Parents = std::vector<engine::Object*>;

  // One hidden dome of each kind under each parent.
  void Setup(const Parents& parents);
  void CreateDome(StageName stage, const Parents& parents, bool isActive);
  // Shows the domes of one kind only; with `isCreate`, builds them when there is none.
  void SwitchDome(StageName stage, const Parents& parents, bool isCreate);

private:
  std::map<StageName, std::shared_ptr<engine::Template>> domeNameDictionary;
  std::vector<std::pair<engine::Handle<engine::Object>, StageName>> domeObjectDictionary;
};

}
