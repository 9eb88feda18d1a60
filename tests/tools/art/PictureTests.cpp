/*
 * Checks the drawings from their markup to their pixels, first with small texts and then with all
 * that the gallery lists. The small ones go through Picture, which gives them a frame of 10 by 10
 * and a main colour, and are read into a drawing and then rasterised. The gallery's pictures are
 * drawn in tasks that return their fault as text, so one bad picture doesn't hide the next. Beasts
 * are compared bone by bone with the one whose clips they use.
 */
#include <set>

#include <gmock/gmock.h>

#include "base/Task.h"
#include "tools/art/Gallery.h"
#include "tools/art/Image.h"
#include "tools/art/Markup.h"

using namespace art;

namespace {

std::string Picture(std::string_view inner) {
  // The frame's opening tag is 40 characters long, so inner begins at character 41. The places in
  // the fault tests rest on this and change with the tag.
  return fmt::format(R"(<svg viewBox="0 0 10 10" main="#204060">{}</svg>)", inner);
}

std::array<int, 4> Pixel(const Image& image, int x, int y) {
  const uint8_t* pixel = &image.pixels[(size_t(y) * image.width + x) * 4];
  return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

std::array<int, 4> ColourOf(std::string_view fill, const Palette& palette = {}) {
  auto text = Picture(fmt::format(R"(<path d="M0 0H10V10H0Z" fill="{}"/>)", fill));
  // The square fills the frame, so the pixel in the middle is clear of soft edges.
  return Pixel(Rasterise(ReadDrawing(text, palette)), 5, 5);
}

std::string DrawingFault(std::string_view inner) {
  try {
    ReadDrawing(Picture(inner));
  } catch (const std::runtime_error& error) {
    return error.what();
  }
  return "none";
}

}

TEST(Pictures, NameTheirColours) {
  using Rgba = std::array<int, 4>;
  EXPECT_EQ(ColourOf("$main"), (Rgba{0x20, 0x40, 0x60, 255}));
  // A colour from the palette goes before the one that the drawing itself names.
  EXPECT_EQ(ColourOf("$main", {{"main", Colour("#FF0000")}}), (Rgba{255, 0, 0, 255}));
  // Half of the way to white: 0x20 is 32, and 32 + 223 / 2 rounds to 144, which is 0x90.
  EXPECT_EQ(ColourOf("$main+.5"), (Rgba{0x90, 0xA0, 0xB0, 255}));
  // No plain product, which would make 12 of the red 32. The darker colour keeps more of its blue.
  EXPECT_EQ(ColourOf("$main*.38"), (Rgba{22, 35, 81, 255}));
}

TEST(Pictures, TellWhereAFaultStands) {
  EXPECT_THAT(DrawingFault("<cel d=\"M0 0H9\" fill=\"$mian\"/>"),
              testing::HasSubstr("<cel> at character 41"));
  EXPECT_THAT(DrawingFault("<g><blob/></g>"), testing::HasSubstr("<blob> at character 44: no such element"));
  EXPECT_THAT(DrawingFault("<path fill=\"$main*x\"/>"), testing::HasSubstr("is no colour"));
  EXPECT_THAT(DrawingFault("<path"), testing::HasSubstr("character"));
  // A shape that puts itself would never come to an end, so reading has to refuse it.
  EXPECT_THAT(DrawingFault(R"(<shape name="a"><put shape="a"/></shape><put shape="a"/>)"),
              testing::HasSubstr("within"));
}

TEST(Pictures, KeepTheirColourAtSoftEdges) {
  auto half = Rasterise(ReadDrawing(Picture(R"(<path d="M2 0H5V10H2Z" fill="#FF8000" opacity=".5"/>)")));
  // Colours aren't multiplied by alpha: red stays 255 at half opacity.
  EXPECT_THAT(Pixel(half, 3, 5), testing::ElementsAre(255, testing::Ge(126), 0, testing::Ge(127)));
  // Beside the picture, so that scaling finds no black there.
  EXPECT_THAT(Pixel(half, 5, 5), testing::ElementsAre(255, testing::Ge(126), 0, 0));
}

TEST(Pictures, AreCutToWhatTheyHold) {
  auto image = RasteriseTight(R"(<path d="M-30-20H10V40H-30Z" fill="#FFF"/>)", .5);
  // The path is 40 by 60 from (-30, -20), and the scale halves all of it. Left and top keep where
  // the cut picture lies.
  EXPECT_EQ(std::tuple(image.left, image.top, image.width, image.height), std::tuple(-15, -10, 20, 30));
  EXPECT_TRUE(RasteriseTight("", 1).IsEmpty());
}

// A fault in any text of content/pictures shows here, with the picture's name.
TEST(Pictures, OfTheGameCanAllBeDrawn) {
  Gallery gallery;
  std::vector<base::Task<std::string>> tasks;
  for (auto& folder : gallery.Folders()) {
    for (auto& name : gallery.List(folder)) {
      // The name is copied because the loop moves on before the task is done, while the gallery
      // outlives the tasks.
      tasks.push_back(base::Run([&gallery, name]() -> std::string {
        try {
          Drawing drawing = gallery.Draw(name);
          auto& [left, top, right, bottom] = drawing.borders;
          // Borders of 8 and 8 need a width of at least 17.
          if (drawing.width <= left + right || drawing.height <= top + bottom)
            return name + ": borders without a middle";
          return Trim(Rasterise(drawing, .25)).IsEmpty() ? name + ": nothing to be seen" : "";
        } catch (const std::exception& error) {
          return error.what();
        }
      }));
    }
  }
  // Without this, a gallery that finds no pictures would pass.
  EXPECT_GT(tasks.size(), 400u);
  for (auto& task : tasks) EXPECT_EQ(task.Result(), "");
}

// Clips move bones by name, so a beast that borrows clips must have the lender's bones.
TEST(Beasts, HaveTheBonesOfTheirClips) {
  Gallery gallery;
  Brush brush;
  auto bonesOf = [](const Beast& beast) {
    std::set<std::string> names;
    for (auto& bone : beast.bones) {
      // No clip moves the writing.
      if (bone.name != "writing") names.insert(bone.name + " on " + bone.parent);
    }
    return names;
  };
  for (auto& name : gallery.List("beasts")) {
    // Cuts off the 7 characters of "beasts/", as ReadBeast wants the bare name.
    Beast beast = gallery.ReadBeast(brush, name.substr(7)), lender = gallery.ReadBeast(brush, beast.clips);
    EXPECT_EQ(bonesOf(beast), bonesOf(lender)) << name;
    // The lender must use its own clips, so borrowing goes one step and no further.
    EXPECT_EQ(beast.clips, lender.clips) << name;
  }
}
