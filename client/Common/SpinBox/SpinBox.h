#pragma once

// A carousel. One page stands in the middle of the frame; the player swipes, taps arrows or dots to bring
// another one there, or it turns by itself. It doesn't know what it shows: its receiver makes a page when it
// is needed, takes it back when it has gone, and hears which one is selected.
//
//   spinBox->Setup(banners.size(), *this, 0);
//
// Templates place the frame, whose middle is the middle of the holder of the pages.

#include "engine/Controls/Button.h"
#include "engine/Motion/Tween.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/Image.h"

namespace Vorn {

class ISpinBoxEventReceiver {
public:
  virtual ~ISpinBoxEventReceiver() = default;
  virtual engine::Object* RequestContent(int32_t index) = 0;
  // May get none, and one that it has been given before.
  virtual void BackContent(engine::Object* content) = 0;
  virtual void SelectContent(int32_t index) = 0;
};

class SpinBox : public engine::Component, public engine::TakesPresses, public engine::TakesDrags {
public:
  // Takes no taps while the pages move.
  engine::Handle<engine::CanvasGroup> canvasGroup;
  engine::Handle<engine::Object> contentParent;
  // The first child of the dots' holder, of which the dots are copies.
  engine::Handle<engine::Button> shortCutButton;
  engine::Handle<engine::Object> shortCutParent;
  bool IsHorizontal = true;
  // The first page follows the last one.
  bool IsLoop = true;
  bool IsAutoRotate = false;
  engine::Vec2 ContentSize{0, 0}, Space{0, 0};
  // Seconds for one step, and between two steps that it makes by itself.
  float SpinTime = 1, SpinInterval = 1;
  bool offShortcut = false, offDrag = false;
  std::shared_ptr<engine::Sprite> noActiveButtonSprite, activeButtonSprite;
  FIELDS(canvasGroup, contentParent, shortCutButton, shortCutParent, IsHorizontal, IsLoop, IsAutoRotate,
         ContentSize, Space, SpinTime, SpinInterval, offShortcut, offDrag, noActiveButtonSprite,
         activeButtonSprite)

  // Builds everything anew, that page in the middle.
  template <class Receiver>
    requires std::derived_from<Receiver, engine::Component> &&
             std::derived_from<Receiver, ISpinBoxEventReceiver>
  void Setup(int32_t contentCount, Receiver& receiver, int32_t indexNum) {
    receiver_ = &receiver, receiverLives_ = receiver;
    Build(contentCount, indexNum);
  }

  int32_t PrevIndex(int32_t index) const { return Step(index, -1); }
  int32_t NextIndex(int32_t index) const { return Step(index, 1); }
  void SelectPrevButton() { Spin(PrevIndex(currentIndex_), false); }
  void SelectNextButton() { Spin(NextIndex(currentIndex_), true); }
  void SelectShortcut(int32_t index) { Spin(index, true); }
  OPERATIONS(SelectPrevButton, SelectNextButton)
  void StartAutoRotate();
  void StopAutoRotate() { autoRotateSequence_.Kill(); }

  void OnClick(const engine::Touch&) override;
  void OnDragBegin(const engine::Touch&) override;
  void OnDrag(const engine::Touch& touch) override;
  void OnDragEnd(const engine::Touch&) override;

private:
  using Page = engine::Handle<engine::Object>;

  void Build(int32_t contentCount, int32_t indexNum);
  void CreateShortcuts();
  int32_t Step(int32_t index, int32_t by) const;
  // From one page to the next.
  float Distance() const;
  engine::Vec3 Along(float way) const;
  Page Request(int32_t index, float place);
  void Back(Page& page);
  void Spin(int32_t index, bool isNext);
  // Brings `arriving` to the middle in that time; `leaving` and the third one are handed back then.
  void Arrive(float way, float seconds, Page arriving, Page leaving, Page other);
  void SpringBack();
  void BoxSelect();
  void MarkShortcut();
  void BlockTaps(bool isBlocked);
  // Where the drag holds the pages; nothing follows it beyond the ends.
  float DragWay() const;

  ISpinBoxEventReceiver* receiver_ = nullptr;
  engine::Handle<engine::Component> receiverLives_;
  int32_t contentCount_ = 0, currentIndex_ = 0;
  Page currentContent_, nextContent_, prevContent_;
  engine::Tween autoRotateSequence_;
  engine::Handle<engine::Object> activeShortCutButton_;
  bool isMoving_ = false, isDragged_ = false;
  float dragDistance_ = 0;
};

}
