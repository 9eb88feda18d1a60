#pragma once

// A long list of empty placeholders, one an entry, of which only those in view hold a real item. The
// controller sits on the object whose layout arranges them; its receiver lends the items:
//
//   void BecameVisibleEvent(ListItemCornerstone* place, int32_t index) override {
//     MultiIcon* icon = pool->GetObject<MultiIcon>();   // or a new one
//     place->AddItem(icon);
//   }
//   void BecameInvisibleEvent(ListItemCornerstone* place, int32_t) override {
//     pool->AddObject(place->GetItem<MultiIcon>());
//   }

#include <vector>

#include "engine/Ui/LayoutElement.h"
#include "engine/View/ViewWatcher.h"

namespace Vorn {

class BecameVisibleHandler;

class IBecameVisibleReceiver {
public:
  virtual ~IBecameVisibleReceiver() = default;
  virtual void BecameVisibleEvent(BecameVisibleHandler& handler, int32_t index) = 0;
  virtual void BecameInvisibleEvent(BecameVisibleHandler& handler, int32_t index) = 0;
};

// Passes on that its object has entered or left the view.
class BecameVisibleHandler : public engine::ViewWatcher {
public:
  void SetId(int32_t index) { index_ = index; }
  // The receiver outlives the handler.
  void SetReciever(IBecameVisibleReceiver* receiver) { receiver_ = receiver; }

  void OnEnterView() override;
  void OnLeaveView() override;
  void OnDestroyed() override { receiver_ = nullptr; }

private:
  int32_t index_ = -1;
  IBecameVisibleReceiver* receiver_ = nullptr;
};

// The placeholder of one entry.
class ListItemCornerstone : public engine::Component {
public:
  void SetElementSize(float width, float height);
  // Puts the item in the middle. Does nothing while the placeholder is hidden.
  void AddItem(engine::Component* component);

  // Null when it holds none, or the item has been moved elsewhere.
  template <class T> T* GetItem() const {
    bool isHere = component_.Lives() && component_->Owner().Parent() == &Owner();
    return isHere ? dynamic_cast<T*>(component_.Get()) : nullptr;
  }
  engine::LayoutElement& LayoutElement();

private:
  engine::Handle<engine::LayoutElement> layoutElement_;
  engine::Handle<engine::Component> component_;
};

class IListItemEventReceiver {
public:
  virtual ~IListItemEventReceiver() = default;
  // `cornerstone` is null for an index outside the list.
  virtual void BecameVisibleEvent(ListItemCornerstone* cornerstone, int32_t index) = 0;
  virtual void BecameInvisibleEvent(ListItemCornerstone* cornerstone, int32_t index) = 0;
};

class ListItemController : public engine::Component, public IBecameVisibleReceiver {
public:
  engine::Vec2 itemSize{100, 100};
  FIELDS(itemSize)

  // Replaces all placeholders. The receiver is a component.
  template <std::derived_from<IListItemEventReceiver> Receiver>
  void Setup(int32_t itemCount, Receiver& receiver) {
    receiver_ = &receiver, receiverLives_ = receiver;
    CreateChildren(itemCount);
  }
  void ClearChild();

  void BecameVisibleEvent(BecameVisibleHandler& handler, int32_t index) override;
  void BecameInvisibleEvent(BecameVisibleHandler& handler, int32_t index) override;

private:
  void CreateChildren(int32_t itemCount);
  ListItemCornerstone* Cornerstone(int32_t index) const;

  IListItemEventReceiver* receiver_ = nullptr;
  engine::Handle<engine::Component> receiverLives_;
  std::vector<engine::Handle<ListItemCornerstone>> createdChild_;
};

}
