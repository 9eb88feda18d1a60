#include "client/Common/SpinBox/SpinBox.h"

#include <algorithm>

#include "engine/Motion/Tweens.h"
#include "engine/Ui/Canvas.h"

namespace Vorn {

using namespace engine;

void SpinBox::Build(int32_t contentCount, int32_t indexNum) {
  KillTweens(*this);
  KillTweens(*contentParent);
  while (Object* child = contentParent->Child(0)) child->Destroy();
  contentParent->SetLocalPosition({0, 0, 0});
  contentCount_ = contentCount, currentIndex_ = indexNum;
  isMoving_ = isDragged_ = false;
  BlockTaps(false);
  currentContent_ = Request(currentIndex_, 0);
  CreateShortcuts();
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
  if (IsLoop) return contentCount_ ? (index + by + contentCount_) % contentCount_ : 0;
  return std::clamp(index + by, 0, std::max(contentCount_ - 1, 0));
}

float SpinBox::Distance() const {
  Vec2 distance = ContentSize + Space;
  return IsHorizontal ? distance.x : distance.y;
}

Vec3 SpinBox::Along(float way) const { return IsHorizontal ? Vec3(way, 0, 0) : Vec3(0, way, 0); }

SpinBox::Page SpinBox::Request(int32_t index, float place) {
  Object* page = receiverLives_.Lives() ? receiver_->RequestContent(index) : nullptr;
  if (!page) return nullptr;
  page->SetParent(contentParent.Get());
  page->SetLocalPosition(Along(place));
  return page;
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
  if (index < 0 || index >= contentCount_ || index == currentIndex_ || isMoving_ || isDragged_) return;
  currentIndex_ = index;
  float way = isNext ? Distance() : -Distance();
  Arrive(way, SpinTime, Request(index, way), currentContent_, nullptr);
}

void SpinBox::Arrive(float way, float seconds, Page arriving, Page leaving, Page other) {
  isMoving_ = true;
  BlockTaps(true);
  MoveTo(*contentParent, Along(-way), seconds).SetOwner(*this).OnEnd([this, arriving, leaving, other] {
    for (Page page : {leaving, other}) Back(page);
    currentContent_ = arriving;
    nextContent_ = prevContent_ = nullptr;
    if (arriving) arriving->SetLocalPosition({0, 0, 0});
    contentParent->SetLocalPosition({0, 0, 0});
    isMoving_ = false;
    BlockTaps(false);
    if (IsAutoRotate && !autoRotateSequence_.IsActive()) StartAutoRotate();
    BoxSelect();
  });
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
  if (!offDrag && !touch.isDragging) BoxSelect();
}

void SpinBox::OnDragBegin(const Touch&) {
  if (offDrag || isMoving_ || isDragged_ || !contentCount_) return;
  isDragged_ = true;
  dragDistance_ = 0;
  if (IsLoop || currentIndex_ > 0) prevContent_ = Request(PrevIndex(currentIndex_), -Distance());
  if (IsLoop || currentIndex_ < contentCount_ - 1) {
    nextContent_ = Request(NextIndex(currentIndex_), Distance());
  }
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
  if (std::abs(way) < distance / 2) return SpringBack();
  bool isNext = way < 0;
  currentIndex_ = isNext ? NextIndex(currentIndex_) : PrevIndex(currentIndex_);
  Arrive(isNext ? distance : -distance, (distance - std::abs(way)) * SpinTime / distance,
         isNext ? nextContent_ : prevContent_, currentContent_, isNext ? prevContent_ : nextContent_);
}

void SpinBox::SpringBack() { Arrive(0, SpinTime, currentContent_, nextContent_, prevContent_); }

}
