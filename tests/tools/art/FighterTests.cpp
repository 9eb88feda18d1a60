/*
 * Checks fighters from their text to their pictures. Short texts are read into looks, and faults
 * must name the line they stand on. A look then becomes a puppet of jointed bones, whose weapon
 * must keep its angle, and a cutout of separate parts, which are laid back on their joints and
 * compared with the figure drawn whole.
 */
#include <cmath>

#include <gmock/gmock.h>

#include "tools/art/Cutout.h"
#include "tools/art/Puppet.h"

using namespace art;

namespace {

std::string FaultOf(std::string_view text) {
  try {
    ReadFighters(text);
  } catch (const std::invalid_argument& error) {
    return error.what();
  }
  return "none";
}

}

TEST(Fighters, AreReadFromShortTexts) {
  auto fighters = ReadFighters("# the crew\n"
                               "ren\n  side law  hair pony  gloves #102030  scarf yes\n"
                               "\n"
                               "kai like ren\n  gloves none  width 1.2 # broad\n");
  // Kai starts with all that ren has, then changes it line by line: hair and scarf remain, width
  // becomes 1.2, and "none" takes the gloves away.
  ASSERT_EQ(fighters.size(), 2u);
  const FighterLook& kai = fighters.At("kai");
  EXPECT_EQ(std::tuple(kai.side, kai.hair, kai.scarf, kai.width),
            std::tuple(Side::Law, Hair::Pony, true, 1.2));
  EXPECT_EQ(fighters.At("ren").gloves, Colour("#102030"));
  EXPECT_FALSE(kai.gloves);
}

TEST(Fighters, FaultsNameTheirLine) {
  EXPECT_EQ(FaultOf("ren\n  side lew"), "fighters.txt:2: \"lew\" is none of the choices");
  EXPECT_EQ(FaultOf("ren\n  hat red"), "fighters.txt:2: a look has no \"hat\"");
  EXPECT_EQ(FaultOf("ren\n\nren"), "fighters.txt:3: ren stands here twice");
  EXPECT_EQ(FaultOf("ren like kai"), "fighters.txt:1: nobody above is called kai");
  EXPECT_EQ(FaultOf("ren\n  main"), "fighters.txt:2: \"main\" has no value");
}

TEST(Fighters, HoldTheirWeaponStillWhateverTheArmDoes) {
  Brush brush;
  FighterLook look{.weapon = Weapon::Katana};
  Puppet puppet = BuildFighter(brush, look);
  for (double elbow : {-80., 0., 65.}) {
    // Level lets the weapon's angle hold against the ground instead of the forearm. If the angles
    // merely added up, an elbow of -80 would leave the weapon at 12 - 40 - 80 + 30 = -78.
    Pose pose = Level(puppet, {{"torso", 12}, {"arm_near", -40}, {"fore_near", elbow}, {"weapon", 30}});
    EXPECT_NEAR(Locate(puppet, pose, "weapon").angle, 30, 1e-9);
  }
}

// The game sees parts only: put together they must be the figure that was drawn.
TEST(Fighters, CutIntoPartsLookTheSame) {
  FighterLook look{.hair = Hair::Tails, .outfit = Outfit::Coat, .scarf = true, .weapon = Weapon::None};
  Cutout cutout = CutFighter(look, {}, 1);
  Brush brush;
  Image whole = RasteriseTight(Assemble(BuildFighter(brush, look, {}, HomePose(look.weapon)), {}), 1);

  // Three colours a pixel on black, with no alpha.
  std::vector<int> sheet(size_t(whole.width) * whole.height * 3);
  Puppet bones{.bones = cutout.bones};
  for (auto& part : cutout.parts) {
    Joint joint = Locate(bones, {}, part.bone);
    // A part's left counts from its joint, and the whole's left from the common origin. With a
    // joint at 12, a part at -5 and the whole at -20, the part begins in column 27.
    int left = int(std::lround(joint.x)) + part.picture.left - whole.left;
    int top = int(std::lround(joint.y)) + part.picture.top - whole.top;
    for (int y = 0; y < part.picture.height; ++y) {
      for (int x = 0; x < part.picture.width; ++x) {
        if (left + x < 0 || top + y < 0 || left + x >= whole.width || top + y >= whole.height) continue;
        const uint8_t* from = &part.picture.pixels[(size_t(y) * part.picture.width + x) * 4];
        int* to = &sheet[(size_t(top + y) * whole.width + left + x) * 3];
        // Lays the part over what is there by its alpha: 200 over 100 with alpha 51 gives 120.
        // Later parts cover earlier ones, so their order counts.
        for (int i = 0; i < 3; ++i) to[i] += (from[i] - to[i]) * from[3] / 255;
      }
    }
  }
  int different = 0;
  for (size_t i = 0; i < sheet.size() / 3; ++i) {
    int alpha = whole.pixels[i * 4 + 3], distance = 0;
    // The whole is put on black too, by its alpha, to be comparable with the sheet.
    for (int c = 0; c < 3; ++c)
      distance += std::abs(sheet[i * 3 + c] - whole.pixels[i * 4 + c] * alpha / 255);
    // The distance adds up three colours and reaches 765 at most. One pixel in fifty may be over
    // 150.
    different += distance > 150;
  }
  // Joints lie between pixels, so only thin edges may differ.
  EXPECT_LT(different, int(sheet.size() / 3 / 50));
}
