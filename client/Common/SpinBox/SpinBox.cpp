#include "client/Common/SpinBox/SpinBox.h"

#include <algorithm>
#include <utility>

#include "base/Log.h"
#include "engine/Motion/Tweens.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

using namespace engine;

void SpinBox::Build(int32_t contentCount, int32_t indexNum) {
  KillTweens(*this);
  KillTweens(*contentParent);
  if (!canvasGroup) canvasGroup = Owner().GetInParents<CanvasGroup>();
  if (!canvasGroup) base::Log::Mistake("No canvas group holds the carousel " + Owner().Name());
  while (Object* child = contentParent->Child(0)) child->Destroy();
  contentParent->SetLocalPosition({0, 0, 0});
  contentCount_ = contentCount, currentIndex_ = indexNum;
  isMoving_ = isDragged_ = false;
  BlockTaps(false);
  pages_.clear();
  CreateShortcuts();
  if (contentCount_ <= 0) return;
  Request(currentIndex_, 0);
  if (advanceCreateCheck) RequestNeighbour(-1), RequestNeighbour(1);
  if (IsAutoRotate) StartAutoRotate();
}

void SpinBox::CreateShortcuts() {
  if (offShortcut || !shortCutParent || !shortCutButton || !shortCutParent->IsActive()) return;
  while (Object* dot = shortCutParent->Child(1)) dot->Destroy();
  for (int32_t i = 0; i < contentCount_; ++i) {
    Object& dot = shortCutButton->Owner().Copy(shortCutParent.Get());
    dot.SetActive(true);
    dot.Get<Button>()->clicked.Add(Life(), [this, i] { SelectShortcut(i); });
  }
  activeShortCutButton_ = nullptr;
  MarkShortcut();
}

int32_t SpinBox::Step(int32_t index, int32_t by) const {
  if (IsLoop) return contentCount_ ? (index + by + 2 * contentCount_) % contentCount_ : 0;
  return std::clamp(index + by, 0, std::max(contentCount_ - 1, 0));
}

float SpinBox::Distance() const {
  Vec2 distance = ContentSize + Space;
  return IsHorizontal ? distance.x : distance.y;
}

Vec3 SpinBox::Along(float way) const { return IsHorizontal ? Vec3(way, 0, 0) : Vec3(0, way, 0); }

bool SpinBox::SetIndex(int32_t index) {
  if (index < 0 || index >= contentCount_ || (index == currentIndex_ && !advanceCreateCheck)) return false;
  currentIndex_ = index;
  return true;
}

void SpinBox::Request(int32_t index, int32_t slot) {
  Object* page = receiverLives_.Lives() ? receiver_->RequestContent(index) : nullptr;
  if (!page) return;
  page->SetParent(contentParent.Get());
  page->SetLocalPosition(Along(float(slot) * Distance()));
  pages_[slot] = page;
}

void SpinBox::RequestNeighbour(int32_t slot) {
  int32_t index = currentIndex_ + slot;
  if (IsLoop || (index >= 0 && index < contentCount_)) Request(Step(currentIndex_, slot), slot);
}

void SpinBox::Back(Page& page) {
  if (receiverLives_.Lives()) receiver_->BackContent(page.Lives() ? page.Get() : nullptr);
  page = nullptr;
}

void SpinBox::BlockTaps(bool isBlocked) {
  if (canvasGroup) canvasGroup->blocksTaps = !isBlocked;
}

void SpinBox::BoxSelect() {
  if (receiverLives_.Lives()) receiver_->SelectContent(currentIndex_);
  MarkShortcut();
}

void SpinBox::MarkShortcut() {
  if (offShortcut || !shortCutParent) return;
  auto paint = [](Object* dot, const std::shared_ptr<Sprite>& sprite) {
    if (dot && dot->Get<Image>()) dot->Get<Image>()->SetSprite(sprite);
  };
  paint(activeShortCutButton_.Get(), noActiveButtonSprite);
  activeShortCutButton_ = shortCutParent->Child(std::size_t(currentIndex_) + 1);
  paint(activeShortCutButton_.Get(), activeButtonSprite);
}

void SpinBox::Spin(int32_t index, bool isNext) {
  if (isMoving_ || isDragged_ || (!IsLoop && index == currentIndex_)) return;
  int32_t steps = isNext ? 1 : -1;
  bool isNeighbour = index == Step(currentIndex_, steps);
  if (!SetIndex(index)) return;
  if (!advanceCreateCheck || !isNeighbour) {
    if (advanceCreateCheck) Back(pages_[steps]);
    Request(index, steps);
  }
  if (advanceCreateCheck && (IsLoop || Step(index, steps) != index)) Request(Step(index, steps), 2 * steps);
  Arrive(steps, SpinTime);
}

void SpinBox::Arrive(int32_t steps, float seconds) {
  isMoving_ = true;
  BlockTaps(true);
  MoveTo(*contentParent, Along(-float(steps) * Distance()), seconds).SetOwner(*this).OnEnd([this, steps] {
    Settle(steps);
    isMoving_ = false;
    BlockTaps(false);
    if (IsAutoRotate && !autoRotateSequence_.IsActive()) StartAutoRotate();
    BoxSelect();
  });
}

void SpinBox::Settle(int32_t steps) {
  for (auto [slot, page] : std::exchange(pages_, {})) {
    int32_t place = slot - steps;
    if (std::abs(place) > (advanceCreateCheck ? 1 : 0)) {
      Back(page);
    } else if (page.Lives()) {
      page->SetLocalPosition(Along(float(place) * Distance()));
      pages_[place] = page;
    }
  }
  contentParent->SetLocalPosition({0, 0, 0});
}

void SpinBox::StartAutoRotate() {
  StopAutoRotate();
  autoRotateSequence_ = Sequence(*this)
                            .Wait(SpinInterval)
                            .Call([this] { SelectNextButton(); })
                            .Wait(SpinTime)
                            .SetLoops(Endless);
}

void SpinBox::OnClick(const Touch& touch) {
  if (!offDrag && !touch.isDragging && contentCount_ > 0) BoxSelect();
}

void SpinBox::OnDragBegin(const Touch&) {
  if (offDrag || isMoving_ || isDragged_ || !contentCount_) return;
  isDragged_ = true;
  dragDistance_ = 0;
  // Another finger may be about to press what acts on the selected page.
  BlockTaps(true);
  int32_t reach = advanceCreateCheck ? 2 : 1;
  RequestNeighbour(-reach);
  RequestNeighbour(reach);
  StopAutoRotate();
}

float SpinBox::DragWay() const {
  bool isAtEnd = dragDistance_ >= 0 ? currentIndex_ == 0 : currentIndex_ == contentCount_ - 1;
  if (!IsLoop && isAtEnd) return 0;
  return std::clamp(dragDistance_, -Distance(), Distance());
}

void SpinBox::OnDrag(const Touch& touch) {
  if (!isDragged_) return;
  Vec2 moved = touch.moved / Canvas::Of(Owner())->PixelsPerUnit();
  dragDistance_ += IsHorizontal ? moved.x : moved.y;
  contentParent->SetLocalPosition(Along(DragWay()));
}

void SpinBox::OnDragEnd(const Touch&) {
  if (!isDragged_) return;
  isDragged_ = false;
  float way = DragWay(), distance = Distance();
  if (std::abs(way) < distance / 2) return Arrive(0, SpinTime);
  bool isNext = way < 0;
  currentIndex_ = isNext ? NextIndex(currentIndex_) : PrevIndex(currentIndex_);
  Arrive(isNext ? 1 : -1, (distance - std::abs(way)) * SpinTime / distance);
}

}
