#pragma once

#include "engine/Draw/TextLayout.h"
#include "engine/Ui/Layout.h"

namespace engine {

// Places the shown children of its object, in their order. Children with an ignored LayoutElement stay where
// they are.
class LayoutGroup : public Arranger {
public:
  // Left, upper, right and lower edge.
  Vec4 padding{0, 0, 0, 0};
  TextAnchor align = TextAnchor::UpperLeft;
  FIELDS(padding, align)

  void Arrange(int axis) final;

protected:
  virtual void Place(int axis) = 0;
  std::vector<Object*> Items() const;
  // The room between the paddings.
  float Room(int axis) const;
  // How much of the room that is left lies before the content: 0, 0.5 or 1.
  float Share(int axis) const;
  // `start` counts from the left or the upper edge; a size below 0 keeps the child's own.
  static void Put(Object& child, int axis, float start, float size);

private:
  std::vector<float> seen_[2], now_;
};

// A row or a column.
class LineLayout : public LayoutGroup {
public:
  float spacing = 0;
  // Children get the sizes that they wish for; else they keep their own.
  bool sizesWidth = false, sizesHeight = false;
  // What room is left is shared among the children, whether they are flexible or not.
  bool stretchesWidth = false, stretchesHeight = false;
  BASE(LayoutGroup)
  FIELDS(spacing, sizesWidth, sizesHeight, stretchesWidth, stretchesHeight)

  LayoutWish Wish(int axis) override;

protected:
  explicit LineLayout(int along) : along_(along) {}
  void Place(int axis) override;

private:
  LayoutWish WishOfItem(const Object& item, int axis) const;
  int along_;
};

class HorizontalLayout : public LineLayout {
public:
  HorizontalLayout() : LineLayout(0) {}
  BASE(LineLayout)
};

class VerticalLayout : public LineLayout {
public:
  VerticalLayout() : LineLayout(1) {}
  BASE(LineLayout)
};

// Cells of one size, row after row.
class GridLayout : public LayoutGroup {
public:
  Vec2 cellSize{100, 100}, spacing{0, 0};
  // 0 for as many as fit.
  int columns = 0;
  BASE(LayoutGroup)
  FIELDS(cellSize, spacing, columns)

  LayoutWish Wish(int axis) override;
  int Columns() const;

protected:
  void Place(int axis) override;
};

}
