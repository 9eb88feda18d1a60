/*
 * Keeps the tree of objects: who lies below whom, who is awake, and where each one is. An object
 * frees its components and children in its destructor, while Destroy only detaches the tree, marks
 * it and hands its top to the Loop. Setters mark world matrices and sizes as stale on the way
 * down, and LocalToWorld and Size work them out again when asked. UpdateActive carries visibility
 * down the tree and wakes or stops components on its way.
 */
#include "engine/Core/Object.h"

#include <algorithm>
#include <cmath>

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/Core/Loop.h"

namespace engine {

uint64_t Object::changes_ = 0;

Object::Object(std::string_view name) : name_(name) {}

// Doesn't take itself out of its parent's list, so an object must be detached before it is deleted
// alone; Destroy sees to that.
Object::~Object() {
  for (Component* component : components_) delete component;
  for (Object* child : children_) delete child;
}

Object& Object::Create(std::string_view name, Object* parent) {
  Object& object = Prepare(name);
  object.WakeUp(parent);
  return object;
}

Object& Object::Prepare(std::string_view name) { return *new Object(name); }

void Object::WakeUp(Object* parent) {
  Attach(parent ? parent : &Loop::SceneRoot(), std::size_t(-1));
  UpdateActive();
}

Object& Object::Copy(Object* parent) const {
  std::unordered_map<const Entity*, Entity*> copies;
  // Two passes: the whole tree must stand before fields are copied, so that a reference to a part
  // that comes later finds its twin in the map. The copy sleeps until WakeUp, when its fields are
  // filled.
  Object& copy = CopyTree(copies);
  for (auto& [from, to] : copies) {
    auto* component = dynamic_cast<Component*>(to);
    if (!component) continue;
    for (auto& field : component->Type().fields)
      field.copy(static_cast<const Component&>(*from), *component, copies);
    // The map has no fixed order, so other components of the copy may not have their fields yet.
    component->OnFieldsWritten();
  }
  copy.name_ += "(Clone)";
  copy.WakeUp(parent);
  return copy;
}

Object& Object::CopyTree(std::unordered_map<const Entity*, Entity*>& copies) const {
  Object& copy = *new Object(name_);
  copies[this] = &copy;
  copy.tag = tag;
  copy.layer = layer;
  copy.position_ = position_;
  copy.rotation_ = rotation_;
  copy.scale_ = scale_;
  copy.activeSelf_ = activeSelf_;
  if (anchoring_) copy.anchoring_ = std::make_unique<Anchoring>(*anchoring_);
  for (Component* component : components_) {
    // One that was destroyed in this frame is still listed until the teardown, but gets no twin.
    if (component->IsDestroyed()) continue;
    Component& twin = copy.Add(component->Type());
    twin.enabled_ = component->enabled_;
    copies[component] = &twin;
  }
  for (Object* child : children_) child->CopyTree(copies).Attach(&copy, std::size_t(-1));
  return copy;
}

Component& Object::Add(const ComponentType& type) {
  Component* component = type.make();
  // Object and type must be set before Wake. On a sleeping object the component waits for
  // UpdateActive to wake it.
  component->object_ = this;
  component->type_ = &type;
  components_.push_back(component);
  if (active_) component->Wake();
  return *component;
}

void Object::Destroy() {
  if (IsDestroyed()) return;
  Detach();
  MarkTreeDestroyed();
  // Only the top is queued, since its destructor frees everything below. Queuing the children too
  // would free them twice.
  Loop::TearDownLater(*this);
  NoteChange();
}

void Object::MarkTreeDestroyed() {
  MarkDestroyed();
  // What is put below it from now on stays asleep.
  active_ = false;
  for (Component* component : components_) {
    if (component->IsDestroyed()) continue;
    component->MarkDestroyed();
    component->StopRoutines();
    // Leaves the rolls at once, so no OnFrame or OnLate reaches it in the rest of the frame.
    Loop::Unregister(*component);
  }
  for (Object* child : children_) child->MarkTreeDestroyed();
}

void Object::TearDown() {
  // Goes by index, because a last callback may lengthen the list and so invalidate iterators.
  for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->TearDown();
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->TearDown();
}

void Object::KeepOverScenes() {
  // An object with a real parent stays where it is, without an error.
  if (parent_ && !parent_->isRoot_) return;
  Detach();
  Attach(&Loop::LastingRoot(), std::size_t(-1));
  UpdateActive();
}

void Object::SetActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  UpdateActive();
}

// Callbacks may hide, destroy or move what is being shown, so every step asks whether it is still wanted.
void Object::UpdateActive() {
  bool active = activeSelf_ && !IsDestroyed() && (isRoot_ || (parent_ && parent_->active_));
  if (active == active_) return;
  active_ = active;
  NoteChange();
  // A callback that switches the object back runs a whole nested UpdateActive. The outer call then
  // stops, or it would wake or stop components against the newer state.
  for (std::size_t i = 0; i < components_.size() && active_ == active; ++i) {
    if (active) {
      components_[i]->Wake();
    } else if (!components_[i]->IsDestroyed()) {
      components_[i]->SetRunning(false);
    }
  }
  if (active_ != active) return;
  // A copy, since callbacks may add, move or remove children during the loop.
  auto children = children_;
  for (Object* child : children) child->UpdateActive();
}

Object* Object::Parent() const { return parent_ && !parent_->isRoot_ ? parent_ : nullptr; }

void Object::SetParent(Object* parent, bool keepWorldPlace) {
  // IsBelow also holds for the object itself, so this refuses both itself and its own descendants
  // as a parent, which would close the tree into a ring.
  if (IsDestroyed() || (parent && parent->IsBelow(*this))) return;
  // Read before Detach, while the old parents still count. The scale isn't kept: the object takes
  // on that of its new parents.
  Vec3 position = Position();
  Quat rotation = Rotation();
  Detach();
  Attach(parent ? parent : &Loop::SceneRoot(), std::size_t(-1));
  if (keepWorldPlace) {
    SetPosition(position);
    SetRotation(rotation);
  }
  UpdateActive();
}

void Object::Attach(Object* parent, std::size_t index) {
  parent_ = parent;
  auto& siblings = parent->children_;
  // Any index past the end means last, which is what the callers' std::size_t(-1) relies on. The
  // object must already be out of its former parent's list.
  siblings.insert(siblings.begin() + std::ptrdiff_t(std::min(index, siblings.size())), this);
  Resized();
}

void Object::Detach() {
  if (!parent_) return;
  std::erase(parent_->children_, this);
  parent_ = nullptr;
  Moved();
}

Object* Object::Child(std::string_view path) const {
  auto slash = path.find('/');
  auto name = path.substr(0, slash);
  for (Object* child : children_) {
    if (child->name_ != name) continue;
    if (slash == std::string_view::npos) return child;
    // If several children share the name, the next one is tried when the rest of the path isn't
    // found below this one.
    if (Object* found = child->Child(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

Object* Object::FindBelow(std::string_view name) const {
  for (Object* child : children_) {
    if (child->name_ == name) return child;
    // Depth comes first: a match deep below the first child wins over the second child itself.
    if (Object* found = child->FindBelow(name)) return found;
  }
  return nullptr;
}

std::size_t Object::SiblingIndex() const {
  if (!parent_) return 0;
  return std::size_t(std::find(parent_->children_.begin(), parent_->children_.end(), this) -
                     parent_->children_.begin());
}

void Object::SetSiblingIndex(std::size_t index) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  std::erase(siblings, this);
  // The index counts without the object: moving A to 1 in A, B, C gives B, A, C.
  siblings.insert(siblings.begin() + std::ptrdiff_t(std::min(index, siblings.size())), this);
  NoteChange();
}

bool Object::IsBelow(const Object& other) const {
  for (const Object* object = this; object; object = object->parent_) {
    if (object == &other) return true;
  }
  return false;
}

// Places. A stale world matrix means that all matrices below are stale too, and the same holds for sizes.

void Object::Moved() {
  NoteChange();
  // Can stop here because LocalToWorld refreshes the parents before the child, so nothing below a
  // stale matrix is fresh.
  if (worldStale_) return;
  worldStale_ = true;
  for (Object* child : children_) child->Moved();
}

void Object::Resized() {
  NoteChange();
  sizeStale_ = true;
  worldStale_ = true;
  for (Object* child : children_) {
    // Both flags are needed to skip a child. After a mere move its matrix is stale while its size
    // still counts as fresh, and that size must go stale too.
    if (child->sizeStale_ && child->worldStale_) continue;
    child->Resized();
  }
}

Vec3 Object::LocalPosition() const {
  // With a frame, x and y come from the anchors and the offset; only z is taken from position_.
  return anchoring_ ? Vec3(AnchorPoint() + anchoring_->offset, position_.z) : position_;
}

void Object::SetLocalPosition(Vec3 position) {
  if (anchoring_) anchoring_->offset = Vec2(position) - AnchorPoint();
  position_ = position;
  Moved();
}

void Object::SetLocalRotation(Quat rotation) {
  rotation_ = rotation;
  Moved();
}

Vec3 Object::LocalAngles() const {
  glm::mat3 turn(rotation_);
  // Undoes the order of SetLocalAngles. The matrix entry [2][1] is minus the sine of x, and
  // rounding can push it slightly past 1, where asin would give NaN; hence the clamp.
  return glm::degrees(Vec3(std::asin(std::clamp(-turn[2][1], -1.f, 1.f)), std::atan2(turn[2][0], turn[2][2]),
                           std::atan2(turn[0][1], turn[1][1])));
}

void Object::SetLocalAngles(Vec3 degrees) {
  // Turns about z first, then x, then y, as the rightmost factor acts first. LocalAngles depends
  // on this order.
  Vec3 angles = glm::radians(degrees);
  SetLocalRotation(glm::angleAxis(angles.y, Vec3(0, 1, 0)) * glm::angleAxis(angles.x, Vec3(1, 0, 0)) *
                   glm::angleAxis(angles.z, Vec3(0, 0, 1)));
}

void Object::SetLocalScale(Vec3 scale) {
  scale_ = scale;
  Moved();
}

Vec3 Object::Position() const { return Vec3(LocalToWorld()[3]); }

void Object::SetPosition(Vec3 position) { SetLocalPosition(parent_ ? parent_->ToLocal(position) : position); }

Quat Object::Rotation() const { return parent_ ? parent_->Rotation() * rotation_ : rotation_; }

void Object::SetRotation(Quat rotation) {
  SetLocalRotation(parent_ ? glm::inverse(parent_->Rotation()) * rotation : rotation);
}

const Mat4& Object::LocalToWorld() const {
  if (worldStale_) {
    Mat4 local = glm::translate(Mat4(1), LocalPosition()) * glm::mat4_cast(rotation_);
    local = glm::scale(local, scale_);
    // Asking the parent first also clears its stale flag, which keeps the rule that Moved relies
    // on.
    world_ = parent_ ? parent_->LocalToWorld() * local : local;
    worldStale_ = false;
  }
  return world_;
}

Vec3 Object::ToWorld(Vec3 local) const { return Vec3(LocalToWorld() * Vec4(local, 1)); }

Vec3 Object::ToLocal(Vec3 world) const {
  // Undoes LocalToWorld step by step from the topmost parent down: place, turn, then scale. An
  // inverted matrix would fail for a scale of 0, where this gives 0 on that axis.
  Vec3 point = (parent_ ? parent_->ToLocal(world) : world) - LocalPosition();
  point = glm::inverse(rotation_) * point;
  auto divide = [](float value, float scale) { return scale == 0 ? 0 : value / scale; };
  return {divide(point.x, scale_.x), divide(point.y, scale_.y), divide(point.z, scale_.z)};
}

const Anchoring& Object::Anchors() const {
  static const Anchoring none;
  return anchoring_ ? *anchoring_ : none;
}

void Object::SetAnchors(const Anchoring& anchoring) {
  if (anchoring_) {
    *anchoring_ = anchoring;
  } else {
    anchoring_ = std::make_unique<Anchoring>(anchoring);
  }
  Resized();
}

void Object::SetOffset(Vec2 offset) {
  if (!anchoring_) anchoring_ = std::make_unique<Anchoring>();
  anchoring_->offset = offset;
  Moved();
}

Vec2 Object::Size() const {
  if (!anchoring_) return {0, 0};
  if (sizeStale_) {
    Vec2 around = parent_ ? parent_->Size() : Vec2(0);
    // In a parent 400 wide, anchors from 0 to 1 and a size of -20 give 380. With both anchors at
    // one point the parent's size drops out.
    size_ = (anchoring_->anchorMax - anchoring_->anchorMin) * around + anchoring_->size;
    sizeStale_ = false;
  }
  return size_;
}

void Object::SetSize(Vec2 size) {
  if (!anchoring_) anchoring_ = std::make_unique<Anchoring>();
  if (size == Size()) return;
  // Only the difference is added, because the anchors' span has its share. Spanning a parent 400
  // wide with a size of 0, a wanted width of 300 stores -100.
  anchoring_->size += size - Size();
  Resized();
}

Rect Object::LocalRect() const {
  // The pivot is the origin: at 0.5 a width of 100 reaches from -50 to 50.
  Vec2 low = -Anchors().pivot * Size();
  return {low, low + Size()};
}

Rect Object::Insets() const {
  const Anchoring& frame = Anchors();
  // Needs no parent size. With offset 0, pivot 0.5 and size -20, the low edge is at 10 and the
  // high one at -10, so the frame lies 10 inside its anchors on both sides.
  Vec2 low = frame.offset - frame.size * frame.pivot;
  return {low, low + frame.size};
}

void Object::SetInsets(Rect insets) {
  Anchoring frame = Anchors();
  frame.size = insets.Size();
  // Solves the sum in Insets for the offset: a low edge of 10 and a size of -20 with pivot 0.5
  // give 0 again.
  frame.offset = insets.low + frame.size * frame.pivot;
  SetAnchors(frame);
}

std::array<Vec3, 4> Object::Corners() const {
  auto [low, high] = LocalRect();
  return {ToWorld({low, 0}), ToWorld({low.x, high.y, 0}), ToWorld({high, 0}), ToWorld({high.x, low.y, 0})};
}

// Where an offset of 0 puts the pivot, in the parent's local units.
Vec2 Object::AnchorPoint() const {
  // Callers make sure that this object has anchors. Below a parent without a frame there is
  // nothing to tie them to, and the offset counts from the parent's origin.
  if (!parent_ || !parent_->anchoring_) return {0, 0};
  Vec2 reference =
      anchoring_->anchorMin + (anchoring_->anchorMax - anchoring_->anchorMin) * anchoring_->pivot;
  // Measured from the parent's pivot, its local origin: an anchor at 1 in a parent 400 wide with
  // pivot 0.5 gives 200, the right edge.
  return (reference - parent_->anchoring_->pivot) * parent_->Size();
}

}
