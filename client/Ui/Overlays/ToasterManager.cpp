/*
 * Keeps waiting toasts under one object and moves each to another when its turn comes. The close
 * event of a toast takes it off the list, destroys it and lets the next one open.
 */
#include "client/Ui/Overlays/ToasterManager.h"

#include <algorithm>

namespace Vorn {

void ToasterManager::AddToaster(ToasterItemBase& item, bool isForce) {
  待機中.push_back(&item);
  item.Owner().SetParent(待機所.Get());
  item.Owner().SetOffset({0, 0});
  item.OnCloseEvent.Add(Life(), [this](ToasterItemBase& closed) { OnCloseToaster(closed); });
  if (!item.Setting) item.Setting = 動作設定;
  if (表示中.empty() || isForce) OpenToaster();
}

void ToasterManager::OpenToaster() {
  // Needs a waiting toast. A forced one has just been pushed last, so it is the one taken.
  auto item = 待機中.back();
  待機中.pop_back();
  item->Owner().SetParent(表示場所.Get());
  表示中.push_back(item);
  item->Open();
}

bool ToasterManager::IsShowing(ToasterItemBase& item) const {
  return std::ranges::find(表示中, engine::Handle<ToasterItemBase>(item)) != 表示中.end();
}

void ToasterManager::CloseToaster(ToasterItemBase& item, bool isForce) {
  if (IsShowing(item)) item.Close(isForce);
}

void ToasterManager::OnCloseToaster(ToasterItemBase& item) {
  if (!IsShowing(item)) return;
  std::erase(表示中, engine::Handle<ToasterItemBase>(item));
  item.Owner().Destroy();
  // After a forced toast several may be showing; the next one waits until all of them are gone.
  if (表示中.empty() && !待機中.empty()) OpenToaster();
}

}
