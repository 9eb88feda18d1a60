#include <gmock/gmock.h>

#include "base/Home.h"
#include "tests/base/TestFolder.h"
#include "tools/pack/Stories.h"

namespace {

namespace fs = std::filesystem;

TEST(StoryBundles, TellFileAndLineOfWhatAScriptLacks) {
  TestFolder folder;
  auto& content = folder.Path();
  fs::copy("content/stories", content / "stories");
  fs::create_directory_symlink(fs::absolute("content/scores"), content / "scores");
  fs::remove(content / "stories/yuki-01.txt");
  base::ReplaceFile(content / "stories/x.txt", "\nShout\tx");
  base::ReplaceFile(content / "stories/y.txt",
                    "PlayBgm\t17401005\nPlaySe\t17409999\nAddChara\tnobody\tcard\t01\t0\n"
                    "AddChara\tren\tsitting\t01\t0\nAddChara\tren\taim\t01\t0\nChangFace\tren\tsmug\n"
                    "ChangBg\tmoon\nWait\tlong\nTextOnly\tひとつ\\nふたつ\\nみっつ\\nよっつ\n"
                    "TextOnly\t" +
                        std::string(43, 'w'));
  base::ReplaceFile(content / "stories/z.txt", "Speaker\tnobody\nSpeaker\tmio");
  pack::Problems problems;
  auto world = pack::World::Read("content/tables", base::DateTime(2024, 5, 1), problems);
  pack::StoryBundles(content, world, pack::Studio("content/pictures"), problems);

  std::vector<std::string> told;
  for (auto& [file, line, reason] : problems)
    told.push_back(fs::path(file).stem().string() + ":" + std::to_string(line) + " " + reason);
  EXPECT_THAT(told, testing::UnorderedElementsAre(
                        "x:2 2行目 不明なコマンド: Shout", "y:1 there is no music 17401005",
                        "y:2 there is no sound effect 17409999", "y:3 there is no speaker nobody",
                        "y:4 there is no stance sitting", "y:6 ren has no face smug",
                        "y:7 there is no place moon", "y:8 数値として読めない: long",
                        "y:9 4 lines don't fit into a box of 3", "y:10 a word is longer than a line",
                        "z:2 mio isn't on the stage", testing::HasSubstr("there is no story yuki-01")));
}

}
