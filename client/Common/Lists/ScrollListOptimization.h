#pragma once

// A grid of real items in a scroll view, each in a holder of its own. It makes at once only what fills the
// view and the rest a row a frame, and hides the items that are scrolled out of sight. ScrollListBase does
// the work on plain objects; ScrollListOptimization<T> gives it the type of the items.

#include <functional>

#include "engine/Controls/ScrollView.h"
#include "engine/Ui/LayoutGroup.h"

namespace Vorn {

class ScrollListBase : public engine::Component {
public:
  engine::Handle<engine::ScrollView> scrollRect;
  engine::Handle<engine::LayoutGroup> layoutGroup;
  FIELDS(scrollRect, layoutGroup)

  // Shows that many entries from the top. With an interval of 0 the rest comes an item a frame, else a row.
  void SettingList(int32_t elementMax, int32_t interval);
  void Clear();
  void SetLayoutGroup(engine::LayoutGroup& group);
  void SetUICanvasTransform(engine::Object& frame) { uiCanvasTransform_ = frame; }

  void Reuse(int32_t index);
  void Create(int32_t index);
  engine::Object& CreateParent(int32_t index);
  void Scroll(engine::Vec2 position);
  engine::Routine<> HiddenSetting(int32_t index, int32_t reuseFrameInterval, int32_t createFrameInterval);
  engine::Routine<> HiddenCreateParent(int32_t index, int32_t interval);

  // Throws std::out_of_range.
  engine::Object& GetElementParent(int32_t index) const { return *contentParent_->Children().at(index); }
  engine::Object& UICanvasTransform();
  // Columns, rows in view, and the cells that fill the view and one more row.
  int32_t VerticalCount();
  int32_t HorizontalCount();
  int32_t ElementCount() { return VerticalCount() * (HorizontalCount() + 1); }
  static engine::Rect GetBounds(const engine::Object& frame);

protected:
  using Callback = std::function<void(engine::Object& item, int32_t index)>;

  void Setup(engine::Object& createObject, Callback create, Callback reuse, engine::Object* parent,
             engine::GridLayout* grid);
  // `holder` and `source` may be null: a new holder, and the template.
  engine::Object& AddItem(int32_t index, engine::Object* holder, engine::Object* source, bool isListAdd);
  int32_t HolderCount() const { return contentParent_ ? int32_t(contentParent_->Children().size()) : 0; }

  engine::Handle<engine::Object> createObject_;

private:
  int32_t CellsInView(int axis) const;
  bool EndsStep(int32_t index, int32_t interval) { return interval == 0 || index % VerticalCount() == 0; }

  engine::Handle<engine::Object> uiCanvasTransform_, contentParent_;
  int32_t verticalCount_ = -1, horizontalCount_ = -1, listCount_ = -1;
  bool isEnable_ = false;
  Callback createCallback_, reuseCallback_;
  engine::Started<> hiddenCoroutine_;
};

template <class T> class ScrollListOptimization : public ScrollListBase {
public:
  using ItemCallback = std::function<void(T& item, int32_t index)>;
  BASE(ScrollListBase)

  // Without `parent` the holders go into the scroll view's content.
  void Setup(T& createObject, ItemCallback createCallback, ItemCallback reuseCallback,
             engine::Object* parent = nullptr, engine::GridLayout* grid = nullptr) {
    ScrollListBase::Setup(createObject.Owner(), Untyped(std::move(createCallback)),
                          Untyped(std::move(reuseCallback)), parent, grid);
  }
  T& AddElement(T& addObject) { return AddElement(HolderCount(), nullptr, &addObject, true); }
  T& AddElement(int32_t index, engine::Object* parent, T* obj, bool isListAdd) {
    return *AddItem(index, parent, obj ? &obj->Owner() : nullptr, isListAdd).template Get<T>();
  }
  void ChangeCreateObject(T& newObject) { createObject_ = newObject.Owner(); }

  T* GetElement(int32_t index) const { return GetElementParent(index).template GetBelow<T>(true); }
  using ScrollListBase::GetElementParent;
  engine::Object& GetElementParent(const T& obj) const {
    for (int32_t i = 0; i < HolderCount(); ++i) {
      if (GetElement(i) == &obj) return GetElementParent(i);
    }
    throw std::out_of_range("the list doesn't hold this item");
  }

private:
  static Callback Untyped(ItemCallback callback) {
    return [callback = std::move(callback)](engine::Object& item, int32_t index) {
      if (callback) callback(*item.Get<T>(), index);
    };
  }
};

}
