#pragma once

// Short notices that ask for nothing. One is seen at a time; when it has gone the newest of those that wait
// comes next.
//
//   auto& toast = ToasterItem::Create();
//   toast.SetText("ログインしています");
//   ToasterManager::Instance()->AddToaster(toast, false);

#include "client/Ui/Overlays/ToasterItem.h"

namespace Vorn {

class ToasterManager : public engine::Component {
public:
  static engine::Handle<ToasterManager> Instance() { return instance_; }

  // Forced, it is shown at once, over those that are seen.
  void AddToaster(ToasterItemBase& item, bool isForce);
  // Does nothing for one that waits or has gone.
  void CloseToaster(ToasterItemBase& item, bool isForce);

  // Where toasts show, and where they wait.
  engine::Handle<engine::Object> 表示場所, 待機所;
  // For toasts without a setting of their own.
  std::optional<ToasterSetting> 動作設定;
  FIELDS(表示場所, 待機所, 動作設定)

  void OnCreated() override { instance_ = this; }

private:
  void OpenToaster();
  void OnCloseToaster(ToasterItemBase& item);
  bool IsShowing(ToasterItemBase& item) const;

  static inline engine::Handle<ToasterManager> instance_;
  // The newest last.
  std::vector<engine::Handle<ToasterItemBase>> 待機中;
  std::vector<engine::Handle<ToasterItemBase>> 表示中;
};

}
