/*
 * Builds a placeholder for each list entry and reports to the list's owner when one enters or
 * leaves the view. The handler on a placeholder passes its index to the controller, which finds
 * the matching cornerstone and calls the receiver; the receiver then puts an item in or takes it
 * back.
 */
#include "client/Common/Lists/ListItemController.h"

namespace Vorn {

void BecameVisibleHandler::OnEnterView() {
  if (receiver_) receiver_->BecameVisibleEvent(*this, index_);
}

void BecameVisibleHandler::OnLeaveView() {
  if (receiver_) receiver_->BecameInvisibleEvent(*this, index_);
}

engine::LayoutElement& ListItemCornerstone::LayoutElement() {
  // Finds the element that CreateChildren has added already; one is added only if the object has
  // none.
  if (!layoutElement_) layoutElement_ = Owner().Get<engine::LayoutElement>();
  if (!layoutElement_) layoutElement_ = Owner().Add<engine::LayoutElement>();
  return *layoutElement_;
}

void ListItemCornerstone::SetElementSize(float width, float height) {
  LayoutElement().least = {width, height};
  LayoutElement().Changed();
}

void ListItemCornerstone::AddItem(engine::Component* component) {
  if (!component || !Owner().IsActive()) return;
  component_ = component;
  engine::Object& item = component->Owner();
  // Taken before the move and set again after it, so that the item keeps its own size in the
  // placeholder.
  engine::Vec2 size = item.Size();
  item.SetParent(&Owner());
  item.SetAnchors({.size = size});
}

void ListItemController::CreateChildren(int32_t itemCount) {
  ClearChild();
  for (int32_t i = 0; i < itemCount; ++i) {
    engine::Object& place = engine::Object::Create("Place", &Owner());
    place.SetAnchors({.size = itemSize});
    // First, since every layout searches each placeholder for it.
    place.Add<engine::LayoutElement>();
    auto& handler = place.Add<BecameVisibleHandler>();
    handler.SetId(i);
    // Until this is set, the handler drops view events.
    handler.SetReciever(this);
    auto& cornerstone = place.Add<ListItemCornerstone>();
    cornerstone.SetElementSize(itemSize.x, itemSize.y);
    // Pushed in order of creation, so the position in createdChild_ equals the handler's index.
    createdChild_.push_back(cornerstone);
  }
}

void ListItemController::ClearChild() {
  // From the end, so that no sibling has to move up.
  for (; !createdChild_.empty(); createdChild_.pop_back()) {
    if (createdChild_.back().Lives()) createdChild_.back()->Owner().Destroy();
  }
}

ListItemCornerstone* ListItemController::Cornerstone(int32_t index) const {
  // The cast turns a negative index into a huge number, so one comparison rejects both -1 and
  // indexes past the end.
  return std::size_t(index) < createdChild_.size() ? createdChild_[index].Get() : nullptr;
}

void ListItemController::BecameVisibleEvent(BecameVisibleHandler& handler, int32_t index) {
  // receiver_ is a plain pointer to an interface; receiverLives_ tells whether the component
  // behind it still exists.
  if (handler.Owner().IsActive() && receiverLives_.Lives())
    receiver_->BecameVisibleEvent(Cornerstone(index), index);
}

void ListItemController::BecameInvisibleEvent(BecameVisibleHandler& handler, int32_t index) {
  if (handler.Owner().IsActive() && receiverLives_.Lives())
    receiver_->BecameInvisibleEvent(Cornerstone(index), index);
}

}
