/*
 * Moves a toast by its pivot. Open slides it in, lets it stand and then calls Close, which slides
 * it out and raises OnClose, upon which the manager destroys it.
 */
#include "client/Ui/Overlays/ToasterItem.h"

#include "client/Ui/Instantiate.h"
#include "engine/Motion/Tweens.h"
#include "engine/Ui/CanvasGroup.h"

namespace Vorn {

ToasterItem& ToasterItem::Create() { return Instantiate<ToasterItem>("ui/ToasterItem"); }

void ToasterItem::Open() {
  const ToasterSetting& setting = Setting ? *Setting : ToasterSetting::Default;
  if (auto* group = Owner().Get<engine::CanvasGroup>()) group->blocksTaps = receiver_ != nullptr;
  auto anchors = Owner().Anchors();
  anchors.pivot = setting.開始Anker;
  Owner().SetAnchors(anchors);
  moving_ = engine::Sequence(*this)
                .Append(engine::PivotTo(Owner(), setting.表示中Anker, setting.開く時間))
                .Wait(setting.表示時間)
                .OnEnd([this] { Close(false); });
}

void ToasterItem::Close(bool) {
  // The toast's own sequence and the manager can both ask for this; only the first call counts, so
  // the way out starts once.
  if (std::exchange(isClosing_, true)) return;
  moving_.Kill();
  const ToasterSetting& setting = Setting ? *Setting : ToasterSetting::Default;
  moving_ = engine::PivotTo(Owner(), setting.終了Anker, setting.閉じる時間).SetOwner(*this).OnEnd([this] {
    OnClose();
  });
}

}
