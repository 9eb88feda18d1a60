/*
 * Builds small screens from text, lets one frame lay them out and compares the resulting boxes. A
 * table of cases covers how the groups place and size their children; the other tests change a
 * finished layout and check what is placed again and how a frame follows its contents.
 */
#include <fmt/format.h>

#include "engine/Ui/Label.h"
#include "engine/Ui/LayoutGroup.h"
#include "tests/engine/UiFixture.h"

using namespace engine;

namespace {

struct LayoutTest : UiFixture {
  Object& Lay(std::string_view text) {
    Object& built = Build(text);
    Loop::SetDrawing(false);
    Loop::RunFrame();
    return built;
  }
  // Left, upper edge, width and height of each child, counted from the parent's upper left corner.
  static std::string Boxes(const Object& parent) {
    std::string text;
    for (Object* child : parent.Children()) {
      if (!child->IsActive()) continue;
      Rect inside = child->LocalRect(), around = parent.LocalRect();
      Vec2 place(child->LocalPosition());
      // The local position is the pivot's, so adding the rectangle's low corner makes the result
      // independent of the pivot. Y is then turned round: a child 50 high whose lower edge is at
      // 130 in a parent of 200 gives 200 - 130 - 50 = 20.
      Vec2 low = place + inside.low - around.low;
      text += fmt::format("{:g},{:g},{:g},{:g} ", low.x, around.Size().y - low.y - inside.Size().y,
                          inside.Size().x, inside.Size().y);
    }
    return text;
  }
};

struct Case {
  std::string_view group, children, boxes;
};

TEST_F(LayoutTest, GroupsPlaceTheirChildren) {
  // Indented by four spaces, so that both become children of Group. With padding 10 and spacing 5,
  // B starts at 10 + 100 + 5 = 115; aligned right with spacing 20, the row takes 180 and starts at
  // 400 - 180 = 220.
  constexpr std::string_view two = "    A box=7,7,100,50\n    B box=0,0,60,30 pivot=0,1\n";
  // Where the preferred 500 and 300 don't fit into 400, each child gets its least 100, and the
  // other 200 are shared by what is still wanted, 400 to 200: 233.333 and 166.667. Stretching
  // without sizing shares out the room but not the height: the 120 left over give each child 60,
  // so B starts at 50 + 60 = 110 and stays 30 high.
  for (auto& [group, children, boxes] : {
           Case{"HorizontalLayout padding=10,20,0,0 spacing=5", two, "10,20,100,50 115,20,60,30 "},
           Case{"HorizontalLayout align=MiddleRight spacing=20", two, "220,75,100,50 340,85,60,30 "},
           Case{"VerticalLayout align=LowerCenter", two, "150,120,100,50 170,170,60,30 "},
           // Sized by wishes: least 50 each, 300 preferred for one; the rest goes to the flexible one.
           Case{"HorizontalLayout sizesWidth=true",
                "    A box=0,0,9,50\n      + LayoutElement least=50,0 preferred=100,0\n"
                "    B box=0,0,9,50\n      + LayoutElement least=50,0 preferred=100,0 flexible=1,0\n",
                "0,0,100,50 100,0,300,50 "},
           Case{"HorizontalLayout sizesWidth=true",
                "    A box=0,0,9,50\n      + LayoutElement least=100,0 preferred=500,0\n"
                "    B box=0,0,9,50\n      + LayoutElement least=100,0 preferred=300,0\n",
                "0,0,233.333,50 233.333,0,166.667,50 "},
           Case{"VerticalLayout sizesWidth=true stretchesWidth=true stretchesHeight=true", two,
                "0,0,400,50 0,110,400,30 "},
           Case{"HorizontalLayout spacing=10",
                "    A box=0,0,100,50\n    Free box=3,4,5,6\n      + LayoutElement ignored=true\n    Off "
                "box=0,0,9,9 "
                "off\n    B box=0,0,60,30\n",
                "0,0,100,50 3,4,5,6 110,0,60,30 "},
           Case{"GridLayout cellSize=150,40 spacing=10,20",
                "    A hold=fill\n    B hold=fill\n    C hold=fill\n    D hold=fill\n",
                "0,0,150,40 160,0,150,40 0,60,150,40 160,60,150,40 "},
           Case{"GridLayout cellSize=50,40 columns=2 align=MiddleCenter",
                "    A hold=fill\n    B hold=fill\n    C hold=fill\n",
                "150,60,50,40 200,60,50,40 150,100,50,40 "},
       }) {
    Object& screen = Lay(fmt::format(
        "Screen\n  + Canvas scaling=Pixels\n  Group box=0,0,400,200\n    + {}\n{}", group, children));
    EXPECT_EQ(Boxes(*screen.Child("Group")), boxes) << group;
    screen.Destroy();
  }
}

TEST_F(LayoutTest, OnlyChangesPlaceAgain) {
  Object& screen = Lay(R"(
Screen
  + Canvas scaling=Pixels
  List box=0,0,400,200
    + VerticalLayout
    + ContentFitter height=Preferred
    A box=0,0,100,50
    B box=0,0,100,50
)");
  Object& list = *screen.Child("List");
  EXPECT_EQ(list.Size().y, 100);
  // A row may be moved while it arrives.
  Object& row = *list.Child("A");
  row.SetOffset(row.Offset() + Vec2(60, 0));
  Loop::RunFrame();
  // Nothing that the layout depends on has changed, so the frame leaves A where it was moved.
  EXPECT_EQ(Boxes(list), "60,0,100,50 0,50,100,50 ");
  list.Child("B")->SetSize({100, 70});
  Loop::RunFrame();
  // B's new size makes List grow to 50 + 70 = 120, yet A, whose place in the layout is the same,
  // keeps its shift.
  EXPECT_EQ(Boxes(list), "60,0,100,50 0,50,100,70 ");
  EXPECT_EQ(list.Size().y, 120);
  list.Get<VerticalLayout>()->spacing = 10;
  // Tells the group that its settings have changed; the rebuild then places every row afresh, even
  // the shifted A, and needs no frame.
  list.Get<VerticalLayout>()->Changed();
  Layout::Rebuild(list);
  EXPECT_EQ(Boxes(list), "0,0,100,50 0,60,100,70 ");
}

TEST_F(LayoutTest, FramesGrowAroundTheirText) {
  Object& screen = Lay(R"(
Screen
  + Canvas scaling=Pixels
  Bubble box=0,0,200,10 pivot=0,1
    + VerticalLayout padding=10,10,10,10 sizesWidth=true sizesHeight=true
    + ContentFitter height=Preferred
    Words
      + Label text=夜の見回りを終えて詰所に戻る size=20 lineHeight=1.5
)");
  Object& bubble = *screen.Child("Bubble");
  bubble.Child("Words")->SetAnchors({});
  Loop::RunFrame();
  auto& label = *bubble.Child("Words")->Get<Label>();
  // The padding leaves 180 of the width, too little for one line. Two lines of 20 * 1.5 = 30 and
  // the padding of 20 make the bubble 80 high, one line makes it 50.
  EXPECT_EQ(label.Layout().Lines().size(), 2);
  EXPECT_EQ(bubble.Size(), Vec2(200, 80));
  label.SetText("短い");
  Loop::RunFrame();
  EXPECT_EQ(bubble.Size(), Vec2(200, 50));
  label.leastSize = 10;
  label.SetText("とても長いので小さくなる言葉がここに立つ");
  label.Owner().SetSize({180, 30});
  // Asked without a frame in between: the text has shrunk from 20 to fit the height of 30, with
  // half a unit of tolerance.
  EXPECT_LT(label.FontSize(), 20);
  EXPECT_LE(label.Layout().Size().y, 30.5f);
}

}
