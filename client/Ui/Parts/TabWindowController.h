#pragma once

#include <vector>

#include "engine/Controls/Toggle.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"

namespace Vorn {

// Tabs over pages, one page a tab in the same order. The page whose tab is on fades in and takes taps, the
// others fade out. One tab is always on. The tabs share the ToggleGroup on this object.
class TabWindowController : public engine::Component {
public:
  // Holders of the tabs and of the pages, which are their children.
  engine::Handle<engine::Object> toggles, contents;
  // Seconds.
  float fadeTime = 0.15f;
  FIELDS(toggles, contents, fadeTime)

  // Throws when a tab has no page, or a page no tab.
  void OnStarted() override;

private:
  void UpdateContents();

  struct Page {
    engine::Handle<engine::Toggle> toggle;
    engine::Handle<engine::CanvasGroup> content;
    engine::Tween fade;
  };
  std::vector<Page> TabContentDic;
};

}
