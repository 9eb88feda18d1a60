#include "tools/pack/folders/Commands.h"

#include <filesystem>
#include <map>
#include <sstream>

#include <gmock/gmock.h>

#include "base/Home.h"
#include "core/QueltoSharp/Archives/WaveFormWriter.h"
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"
#include "core/Tools/Assets/DownloadResource.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "tests/base/TestFolder.h"
#include "tools/pack/folders/Folder.h"

namespace {

using namespace QueltoSharp;
using testing::HasSubstr;
using Vorn::DownloadResourceKey;
using Files = std::map<std::string, std::string>;
namespace fs = std::filesystem;

class FoldersTest : public testing::Test {
protected:
  FoldersTest() {
    for (auto& [name, content] : files) base::ReplaceFile(root / "in" / name, content);
  }

  // The paths are below the test's own folder.
  int Run(std::vector<std::string> words, bool isWatched = false) {
    for (auto& path : std::span(words).subspan(1)) path = root / path;
    EXPECT_TRUE(pack::IsFolderCommand(words));
    std::ostringstream outStream, errorStream;
    int code = pack::RunFolderCommand(words, {outStream, errorStream, isWatched});
    out = outStream.str();
    errors = errorStream.str();
    return code;
  }
  Files Read(const std::string& folder) {
    Files found;
    for (auto& file : pack::FilesOf(root / folder)) found[file.name] = base::ReadFile(file.path);
    return found;
  }
  void Change(const std::string& name, auto&& change) {
    auto content = base::ReadFile(root / name);
    change(content);
    base::ReplaceFile(root / name, content);
  }
  // An archive from somebody else, with one record.
  void WriteArchive(const std::string& name, const Ck& key, bool keepsName) {
    WaveFormWriter writer(UltraQueltoStream::OpenWrite(root / "other.wav"));
    writer.SetCryptoKey(key, ENCODE::HALVORNE_CBC);
    writer.BeginTransaction();
    writer.WriteRecord(name, base::List<uint8_t>{'x'});
    if (keepsName) writer.SetID3Text(pack::NameTag, name);
    writer.CommitTransaction();
  }

  const TestFolder root;
  const Files files = {
      {".hidden", "h"}, {"empty", ""}, {"音/Long.name.txt", std::string(300'000, 'a')}, {"z.png", "picture"}};
  std::string out, errors;
};

TEST_F(FoldersTest, AFolderComesBackFromEachForm) {
  for (std::string form : {"archive", "seal", "containers"}) {
    ASSERT_EQ(Run({form, "in", form}), 0) << errors;
    EXPECT_EQ(Run({"check", form}), 0) << errors;
    EXPECT_EQ(Run({"list", form}), 0) << errors;
    EXPECT_THAT(out, HasSubstr("音/Long.name.txt"));
    EXPECT_EQ(Run({"unpack", form, form + "-back"}), 0) << errors;
    EXPECT_EQ(out, "4 files unpacked\n");
    EXPECT_EQ(Read(form + "-back"), files) << form;
  }
}

TEST_F(FoldersTest, ProgressIsShownToWhoLooksOn) {
  Run({"archive", "in", "a.wav"});
  EXPECT_EQ(errors, "");
  Run({"archive", "in", "a.wav"}, true);
  EXPECT_THAT(errors, HasSubstr("Packing: 43 %")) << "within the long file";
  EXPECT_THAT(errors, HasSubstr("Packing: 100 %"));
}

TEST_F(FoldersTest, WhatIsWrittenIntoTheFolderIsNotPackedAgain) {
  for (int round = 0; round < 2; ++round) {
    EXPECT_EQ(Run({"containers", "in", "in/packed/"}), 0) << errors;
    EXPECT_EQ(out, "4 files packed\n");
  }
  EXPECT_EQ(Run({"seal", "in", "in/"}), 1);
}

TEST_F(FoldersTest, TheListNamesEachContainerWithTheHashThatIsShown) {
  Run({"containers", "in", "c"});
  auto resources = Vorn::DownloadResource::Load(root / "c/download_resources.lzh");
  ASSERT_EQ(resources.size(), files.size());
  Run({"list", "c"});
  for (auto& resource : resources)
    EXPECT_THAT(out, HasSubstr(fmt::format("{:08x} {:12} container {}\n", resource.crc, resource.size,
                                           resource.path)));
}

TEST_F(FoldersTest, EveryFaultIsToldWithItsFile) {
  Run({"containers", "in", "c"});
  Run({"containers", "in", "again"});
  Run({"archive", "in", "c/cut.wav"});
  Run({"archive", "in", "c/damaged.wav"});
  WriteArchive("a", Ck(std::vector<uint8_t>(16, 1), std::vector<uint8_t>(16, 1)), true);
  fs::rename(root / "other.wav", root / "c/foreign.wav");
  Change("c/cut.wav", [](auto& content) { content.pop_back(); });
  Change("c/damaged.wav", [](auto& content) { content[50] ^= 1; });
  Change("c/z.png.lzh", [](auto& content) { content.back() ^= 1; });
  fs::rename(root / "again/empty.lzh", root / "c/empty.lzh");
  fs::rename(root / "c/.hidden.lzh", root / "c/音/.hidden.lzh");
  base::ReplaceFile(root / "c/notes.txt", "plain");

  EXPECT_EQ(Run({"check", "c"}), 1);
  for (auto fault :
       {"cut.wav: cut short", "damaged.wav: .hidden: damaged", "foreign.wav: sealed with another key",
        "z.png.lzh: damaged", "empty.lzh: not the file that the resource list means",
        " .hidden.lzh: listed, but missing", "音/.hidden.lzh: not in the resource list",
        "notes.txt: no archive"}) {
    EXPECT_THAT(errors, HasSubstr(fault));
  }
  EXPECT_EQ(Run({"unpack", "c/damaged.wav", "back"}), 1);
  auto rest = files;
  rest.erase(".hidden");
  EXPECT_EQ(Read("back"), rest) << "all that is whole, and nothing of what isn't";
}

TEST_F(FoldersTest, NoNameLeadsOutOfTheTarget) {
  for (auto name : {std::string("../escaped"), (root / "escaped").string()}) {
    WriteArchive(name, *DownloadResourceKey::Create(), true);
    EXPECT_EQ(Run({"unpack", "other.wav", "back"}), 1);
    EXPECT_FALSE(fs::exists(root / "escaped"));
  }
}

TEST_F(FoldersTest, RecordsWithoutKeptNamesGoByTheirHashes) {
  WriteArchive("a", *DownloadResourceKey::Create(), false);
  EXPECT_EQ(Run({"unpack", "other.wav", "back"}), 0) << errors;
  EXPECT_EQ(Read("back"), (Files{{fmt::format("{:016x}", WaveFormString("a").Hash), "x"}}));
}

TEST_F(FoldersTest, AFailedRunLeavesTheOldArchive) {
  Run({"archive", "in", "a/old.wav"});
  auto before = Read("a");
  // No record can have this name: its two cases differ in length.
  base::ReplaceFile(root / "in/ɐ", "");
  EXPECT_EQ(Run({"archive", "in", "a/old.wav"}), 1);
  EXPECT_THAT(errors, HasSubstr("ɐ: "));
  EXPECT_EQ(Read("a"), before);

  base::ReplaceFile(root / "in/Z.PNG", "");
  EXPECT_EQ(Run({"containers", "in", "c"}), 1);
  EXPECT_THAT(errors, HasSubstr("Z.PNG and z.png are one name"));
}

}
