/*
 * Places children in lines and grids. Arrange takes a snapshot of sizes and wishes and calls Place
 * only if it differs from the last one or isStale is set; Place works out starts and sizes and
 * hands them to Put, which writes the anchors. Items decides which children count, for wishes and
 * places alike. Widths must come before heights, since a grid's rows follow from its width.
 */
#include "engine/Ui/LayoutGroup.h"

#include <cmath>

#include "engine/Ui/LayoutElement.h"
#include "engine/View/Scenery.h"

namespace engine {

// By role and not with Object::Get, whose casts are too slow for every frame of a list of thousands.
static bool IsIgnored(const Object& child) {
  // The first layout element that isn't destroyed decides, even if it is disabled.
  for (Component* component : child.Components()) {
    if (RolesOf(*component) & IsLayoutElement && !component->IsDestroyed())
      return static_cast<LayoutElement*>(component)->ignored;
  }
  return false;
}

std::vector<Object*> LayoutGroup::Items() const {
  std::vector<Object*> items;
  for (Object* child : Owner().Children()) {
    if (!child->IsActive() || !child->HasFrame()) continue;
    if (!IsIgnored(*child)) items.push_back(child);
  }
  return items;
}

float LayoutGroup::Room(int axis) const {
  return Owner().Size()[axis] - (axis ? padding.y + padding.w : padding.x + padding.z);
}

// The alignment counts row by row, three to a row: value 5 is row 1, column 2, which gives 0.5 for
// the height and 1 for the width.
float LayoutGroup::Share(int axis) const {
  int place = axis ? int(align) / 3 : int(align) % 3;
  return float(place) / 2;
}

void LayoutGroup::Put(Object& child, int axis, float start, float size) {
  const Anchoring& now = child.Anchors();
  Anchoring frame = now;
  if (size < 0) size = child.Size()[axis];
  frame.anchorMin[axis] = frame.anchorMax[axis] = axis ? 1.0f : 0.0f;
  frame.size[axis] = size;
  // The offset leads to the pivot and grows upwards, so a start counted down from the upper edge
  // turns negative: start 10, size 40 and pivot 0.5 give x = 30, y = -30.
  frame.offset[axis] = axis ? -(start + size * (1 - frame.pivot.y)) : start + size * frame.pivot.x;
  if (now.anchorMin[axis] != frame.anchorMin[axis] || now.anchorMax[axis] != frame.anchorMax[axis] ||
      now.size[axis] != size) {
    child.SetAnchors(frame);
  } else if (now.offset[axis] != frame.offset[axis]) {
    child.SetOffset(frame.offset);
  }
}

void LayoutGroup::Arrange(int axis) {
  // A grid, which may hold thousands of items, gives them all one size whatever they wish.
  bool isGrid = dynamic_cast<GridLayout*>(this) != nullptr;
  auto look = [&] {
    // The width is noted for the heights as well, because a grid's rows depend on it.
    now_.assign({Owner().Size()[0], Owner().Size()[axis]});
    for (Object* item : Items()) {
      if (isGrid) {
        now_.push_back(float(item->Slot()));
        now_.push_back(item->Size()[axis]);
        continue;
      }
      LayoutWish wish = Layout::WishOf(*item, axis);
      now_.insert(now_.end(),
                  {float(item->Slot()), item->Size()[axis], wish.least, wish.preferred, wish.flexible});
    }
  };
  look();
  if (now_ == seen_[axis] && !isStale[axis]) return;
  isStale[axis] = false;
  Place(axis);
  // Placing may have changed sizes; that alone is no reason to place again.
  look();
  seen_[axis] = now_;
}

LayoutWish LineLayout::WishOfItem(const Object& item, int axis) const {
  bool sizes = axis ? sizesHeight : sizesWidth, stretches = axis ? stretchesHeight : stretchesWidth;
  LayoutWish wish;
  if (sizes) {
    wish = Layout::WishOf(item, axis);
  } else {
    wish.least = wish.preferred = item.Size()[axis];
  }
  if (stretches) wish.flexible = std::max(wish.flexible, 1.0f);
  return wish;
}

// Along the line wishes add up, gaps included: preferred 50 and 70, spacing 10 and two paddings of
// 5 make 140. Across it the largest counts.
LayoutWish LineLayout::Wish(int axis) {
  LayoutWish sum;
  auto items = Items();
  for (Object* item : items) {
    LayoutWish wish = WishOfItem(*item, axis);
    if (axis == along_) {
      sum = {sum.least + wish.least, sum.preferred + wish.preferred, sum.flexible + wish.flexible};
    } else {
      sum = LayoutWish::Largest(sum, wish);
    }
  }
  float around = axis ? padding.y + padding.w : padding.x + padding.z;
  if (axis == along_ && !items.empty()) around += spacing * float(items.size() - 1);
  sum.least += around, sum.preferred += around;
  return sum;
}

void LineLayout::Place(int axis) {
  bool sizes = axis ? sizesHeight : sizesWidth;
  auto items = Items();
  if (items.empty()) return;
  float before = axis ? padding.y : padding.x, share = Share(axis), room = Room(axis);
  if (axis != along_) {
    for (Object* item : items) {
      LayoutWish wish = WishOfItem(*item, axis);
      float size = item->Size()[axis];
      // The upper bound is kept from falling below least, as std::clamp requires. With too little
      // room the child keeps its least and juts out.
      if (sizes)
        size = std::clamp(room, wish.least, std::max(wish.least, wish.flexible > 0 ? room : wish.preferred));
      Put(*item, axis, before + (room - size) * share, sizes ? size : -1);
    }
    return;
  }
  LayoutWish sum;
  for (Object* item : items) {
    LayoutWish wish = WishOfItem(*item, axis);
    sum = {sum.least + wish.least, sum.preferred + wish.preferred, sum.flexible + wish.flexible};
  }
  // Two children with least 50 and preferred 100 each, and 150 of room after the gap: growth is
  // (150 - 100) / (200 - 100) = 0.5, so each seat is 75. With 260 of room, 60 is left for the
  // flexible ones.
  room -= spacing * float(items.size() - 1);
  // Between least and preferred all grow alike; what is left beyond goes to the flexible ones.
  float growth = sum.preferred > sum.least
                     ? std::clamp((room - sum.least) / (sum.preferred - sum.least), 0.0f, 1.0f)
                     : 0;
  float left = std::max(room - sum.preferred, 0.0f);
  float start = before;
  // With no flexible child the alignment shifts the line by its share of the unfilled room. That
  // is negative when the room is below the summed least, so the line may begin before the padding.
  if (sum.flexible <= 0) start += (room - std::min(std::max(room, sum.least), sum.preferred)) * share;
  for (Object* item : items) {
    LayoutWish wish = WishOfItem(*item, axis);
    float seat = wish.least + (wish.preferred - wish.least) * growth;
    if (sum.flexible > 0) seat += left * wish.flexible / sum.flexible;
    float size = sizes ? seat : item->Size()[axis];
    // Seat and size differ only when children keep their own size; the child then stands in its
    // seat by the alignment.
    Put(*item, axis, start + (seat - size) * share, sizes ? size : -1);
    start += seat + spacing;
  }
}

int GridLayout::Columns() const {
  if (columns > 0) return columns;
  // The last column has no gap after it, hence the added spacing: room 320, cells of 100 and gaps
  // of 10 give 330 / 110 = 3. The 0.01 absorbs rounding, and callers divide by the result, so it
  // is at least 1.
  return std::max(1, int((Room(0) + spacing.x + 0.01f) / (cellSize.x + spacing.x)));
}

LayoutWish GridLayout::Wish(int axis) {
  int count = int(Items().size());
  // Without a fixed number the width asked for is one column, as the real number depends on the
  // width that the grid gets.
  int lines = columns > 0 ? std::min(columns, count) : 1;
  if (axis) lines = (count + Columns() - 1) / Columns();
  float size = float(lines) * (cellSize[axis] + spacing[axis]) - (lines ? spacing[axis] : 0);
  size += axis ? padding.y + padding.w : padding.x + padding.z;
  return {size, size, 0};
}

void GridLayout::Place(int axis) {
  auto items = Items();
  int count = int(items.size()), across = Columns();
  int lines = axis ? (count + across - 1) / across : std::min(across, count);
  float step = cellSize[axis] + spacing[axis];
  float start =
      (axis ? padding.y : padding.x) + (Room(axis) - (float(lines) * step - spacing[axis])) * Share(axis);
  for (int i = 0; i < count; ++i) {
    Put(*items[std::size_t(i)], axis, start + float(axis ? i / across : i % across) * step, cellSize[axis]);
  }
}

}
