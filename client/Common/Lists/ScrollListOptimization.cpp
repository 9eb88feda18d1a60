/*
 * Spreads the building of a long scroll list over several frames and shows just the items in view.
 * Setup has to come first, with the template, the callbacks and the layout. SettingList then fills
 * the first entries at once and leaves the rest to the HiddenSetting routine. Each entry has a
 * holder that keeps its place in the layout, while Scroll shows, hides or creates the item inside
 * it. listCount_ is shared by all these steps and decides which holders are in use.
 */
#include "client/Common/Lists/ScrollListOptimization.h"

#include <algorithm>
#include <cmath>

#include "base/Log.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

using engine::Object;

void ScrollListBase::Setup(Object& createObject, Callback create, Callback reuse, Object* parent,
                           engine::GridLayout* grid) {
  createObject_ = createObject;
  createCallback_ = std::move(create), reuseCallback_ = std::move(reuse);
  if (grid) SetLayoutGroup(*grid);
  // Without both parts SettingList does nothing, and the scroll handler below isn't connected.
  isEnable_ = scrollRect && layoutGroup;
  if (!isEnable_) {
    return base::Log::Warn(
        "[" + Owner().Name() +
        "] 設定が不足しているため、ScrollListOptimizationを利用できません\nInspectorでの設定をしてください");
  }
  scrollRect->scrolled.AddOnce(this, Life(), [this](engine::Vec2 position) { Scroll(position); });
  contentParent_ = parent ? parent : scrollRect->content.Get();
}

void ScrollListBase::SetLayoutGroup(engine::LayoutGroup& group) {
  layoutGroup = group;
  // -1 marks a count as not yet measured; another layout may have other cell sizes.
  verticalCount_ = horizontalCount_ = -1;
}

// Counts the cells that fit along an axis, a partly visible one included. With cells of 100, a
// spacing of 10, a view of 500 and a padding of 10 on both sides, 480 / 110 is 4.36, which gives
// 5. The result is at least 1, even for a step of 0.
int32_t ScrollListBase::CellsInView(int axis) const {
  auto* grid = dynamic_cast<engine::GridLayout*>(layoutGroup.Get());
  float step = grid ? grid->cellSize[axis] + grid->spacing[axis] : layoutGroup->Wish(axis).least;
  float room = std::abs(scrollRect->Owner().Size()[axis]) - layoutGroup->padding[axis] -
               layoutGroup->padding[axis + 2];
  return step > 0 ? std::max(1, int32_t(std::ceil(room / step))) : 1;
}

int32_t ScrollListBase::VerticalCount() {
  // Measured along axis 0 on first use and kept until SetLayoutGroup resets it.
  return verticalCount_ < 0 ? verticalCount_ = CellsInView(0) : verticalCount_;
}

int32_t ScrollListBase::HorizontalCount() {
  return horizontalCount_ < 0 ? horizontalCount_ = CellsInView(1) : horizontalCount_;
}

Object& ScrollListBase::UICanvasTransform() {
  if (!uiCanvasTransform_) {
    // Climbs to the nearest object with a canvas, or to the root if there is none, and remembers
    // it.
    Object* frame = &Owner();
    while (frame->Parent() && !frame->Get<engine::Canvas>()) frame = frame->Parent();
    uiCanvasTransform_ = frame;
  }
  return *uiCanvasTransform_;
}

void ScrollListBase::SettingList(int32_t elementMax, int32_t interval) {
  if (!isEnable_) return;
  // Set before any entry is touched, because Reuse and the routine compare indexes with it.
  listCount_ = elementMax;
  scrollRect->SetHeight(1);
  // Holders past the first entries may show old content, so they stay hidden until the routine
  // gets to them.
  for (int32_t i = ElementCount(); i < HolderCount(); ++i) GetElementParent(i).SetActive(false);
  // A pass left over from the last call would otherwise go on creating entries beside the new one.
  hiddenCoroutine_.Stop();
  int32_t index = 0;
  for (; index < std::min(HolderCount(), ElementCount()); ++index) Reuse(index);
  for (; index < std::min(listCount_, ElementCount()); ++index) Create(index);
  // Goes on where the loops stopped. With 4 holders, an ElementCount() of 6 and 20 entries, 0 to 3
  // are reused, 4 and 5 created, and 6 to 19 left to the routine.
  hiddenCoroutine_ = Start(HiddenSetting(index, interval, interval));
}

engine::Routine<> ScrollListBase::HiddenSetting(int32_t index, int32_t reuseFrameInterval,
                                                int32_t createFrameInterval) {
  // Goes past listCount_ on purpose, so that Reuse also switches off the holders that a shorter
  // list doesn't need.
  for (int32_t holders = HolderCount(); index < holders; ++index) {
    Reuse(index);
    if (EndsStep(index, reuseFrameInterval)) co_await engine::NextFrame();
  }
  for (; index < listCount_; ++index) {
    Create(index);
    // Hides the item but not its holder, which goes on taking up its space; Scroll shows the item
    // when it comes into view.
    for (Object* item : GetElementParent(index).Children()) item->SetActive(false);
    if (EndsStep(index, createFrameInterval)) co_await engine::NextFrame();
  }
}

engine::Routine<> ScrollListBase::HiddenCreateParent(int32_t index, int32_t interval) {
  for (; index < listCount_; ++index) {
    // Makes an empty holder; Scroll adds the item when the holder is first seen.
    CreateParent(index);
    if (EndsStep(index, interval)) co_await engine::NextFrame();
  }
}

void ScrollListBase::Reuse(int32_t index) {
  if (index >= HolderCount()) return;
  Object& holder = GetElementParent(index);
  // Surplus holders are switched off and kept, ready for a longer list.
  holder.SetActive(index < listCount_);
  Object* item = holder.Child(0);
  if (!item) return;
  holder.SetSize(item->Size());
  if (index < listCount_) reuseCallback_(*item, index);
}

void ScrollListBase::Create(int32_t index) {
  // Passes false since SettingList has already counted this entry in listCount_.
  if (index >= HolderCount()) createCallback_(AddItem(index, nullptr, nullptr, false), index);
}

Object& ScrollListBase::CreateParent(int32_t index) {
  Object& holder = Object::Create(index < 0 ? "contentRoot" : "contentRoot_" + std::to_string(index),
                                  contentParent_.Get());
  holder.SetAnchors({});
  return holder;
}

Object& ScrollListBase::AddItem(int32_t index, Object* holder, Object* source, bool isListAdd) {
  if (!holder) holder = &CreateParent(index);
  if (!source) source = &*createObject_;
  Object& item = source->Copy(holder);
  item.SetAnchors({.size = source->Size()});
  // The template may itself be hidden, and its copy with it.
  item.SetActive(true);
  holder->SetSize(item.Size());
  // A negative count is taken as an empty list, so the first item added makes it 1.
  if (isListAdd) listCount_ = std::max(listCount_, 0) + 1;
  return item;
}

engine::Rect ScrollListBase::GetBounds(const Object& frame) {
  auto corners = frame.Corners();
  // Starts from a real corner; starting from zero would stretch the bounds of a distant frame to
  // the origin.
  engine::Rect bounds{corners[0], corners[0]};
  for (engine::Vec2 corner : corners) bounds = {glm::min(bounds.low, corner), glm::max(bounds.high, corner)};
  return bounds;
}

void ScrollListBase::Scroll(engine::Vec2) {
  engine::Rect view = GetBounds(scrollRect->Owner());
  for (int32_t index = 0; index < std::min(HolderCount(), listCount_); ++index) {
    Object& holder = GetElementParent(index);
    engine::Rect bounds = GetBounds(holder);
    // Compares heights only, and counts a holder that just touches the edge as seen.
    bool isSeen = bounds.low.y <= view.high.y && bounds.high.y >= view.low.y;
    if (isSeen) {
      if (!holder.Child(0)) createCallback_(AddItem(index, &holder, nullptr, false), index);
      // Runs on each scroll event for the entries in view, so the reuse callback must bear being
      // called repeatedly with the same index.
      Reuse(index);
    }
    for (Object* item : holder.Children()) item->SetActive(isSeen);
  }
}

void ScrollListBase::Clear() {
  // The zero also ends a waiting HiddenSetting, whose creating loop checks listCount_ when it
  // resumes.
  if (HolderCount() > 0) listCount_ = 0;
  while (HolderCount() > 0) contentParent_->Children().back()->Destroy();
}

}
