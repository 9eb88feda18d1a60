/*
 * Checks that a picture's size can be read from its file and that broken files give no sprite.
 */
#include "engine/Files/Page.h"

#include <gmock/gmock.h>

#include "engine/Files/Assets.h"

namespace {

using namespace engine;

std::string Png() {
  auto png = Pixels::Plain(30, 20, 0xFF0000FF).ToPng();
  return {png.begin(), png.end()};
}

TEST(Page, IsMeasuredBeforeItIsDecoded) {
  auto page = Page::Open(Png(), "page");
  EXPECT_EQ(page->Width(), 30);
  EXPECT_EQ(page->Height(), 20);
}

TEST(Page, ABrokenPictureIsNoSprite) {
  auto huge = Png();
  // Byte 16 is the highest of the four that hold a PNG's width, so 30 becomes 16,777,246. The cut
  // at 20 bytes ends just before the height.
  huge[16] = 1;
  auto source = std::make_shared<MemorySource>();
  source->Put("text.png", "no picture at all, but long enough");
  source->Put("cut.png", Png().substr(0, 20));
  source->Put("huge.png", huge);
  source->Put("whole.png", Png());
  Bundle bundle(source);
  for (auto name : {"text", "cut", "huge"}) EXPECT_FALSE(bundle.FindOwnSprite(name)) << name;
  EXPECT_TRUE(bundle.FindOwnSprite("whole"));
}

}
