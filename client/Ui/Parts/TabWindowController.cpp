/*
 * Pairs each tab with the page at the same index when the window starts, then lets the tabs drive
 * the pages. A tab that turns on makes UpdateContents go over all pages and set each by the state
 * of its own toggle.
 */
#include "client/Ui/Parts/TabWindowController.h"

#include <stdexcept>

#include <fmt/format.h>

#include "engine/Motion/UiTweens.h"

namespace Vorn {

void TabWindowController::OnStarted() {
  auto tabs = toggles->GetAllBelow<engine::Toggle>(true);
  std::vector<engine::CanvasGroup*> pages;
  for (auto* page : contents->Children()) {
    // A child without a CanvasGroup is no page and is left out of the count below.
    if (auto* group = page->Get<engine::CanvasGroup>()) pages.push_back(group);
  }
  if (tabs.size() != pages.size()) {
    throw std::runtime_error(
        fmt::format("タブと中身の数が揃っていません toggle:{} content:{}", tabs.size(), pages.size()));
  }
  if (tabs.empty()) return;
  auto* group = Owner().Get<engine::ToggleGroup>();
  if (!group) group = &Owner().Add<engine::ToggleGroup>();
  group->allowsNone = false;
  for (std::size_t i = 0; i < tabs.size(); ++i) {
    TabContentDic.push_back({tabs[i], pages[i], {}});
    tabs[i]->SetSilently(false);
    tabs[i]->SetGroup(group);
    tabs[i]->changed.Add(Life(), [this](bool isOn) {
      if (isOn) UpdateContents();
    });
    pages[i]->SetAlpha(0);
  }
  // Set silently, so the pages are brought up to date by the call that follows.
  tabs.front()->SetSilently(true);
  UpdateContents();
}

void TabWindowController::UpdateContents() {
  for (auto& [toggle, content, fade] : TabContentDic) {
    fade.Kill(true);
    bool isOn = toggle->IsOn();
    fade = engine::FadeTo(*content, isOn ? 1 : 0, fadeTime);
    // Taps switch over at once, while the fade still runs.
    content->blocksTaps = content->interactable = isOn;
  }
}

}
