#include "client/Api/Start/MasterDataLoad.h"

#include <filesystem>
#include <thread>

#include <gmock/gmock.h>

#include "base/Home.h"
#include "base/Log.h"
#include "core/Beit/BeitConvert.h"
#include "core/Master/MasterArchive.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/MuastingMasterHolder.h"
#include "engine/Core/Loop.h"

using namespace Vorn;
using BeitLeader::BeitConvert;
namespace fs = std::filesystem;

namespace {

struct MasterDataLoadTest : testing::Test {
  // Filled tables stay for the whole program, so each test gets a program of its own.
  template <class Test> void Alone(Test test) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto run = [&] {
      test();
      fs::remove_all(folder);
      auto& result = *testing::UnitTest::GetInstance()->current_test_info()->result();
      for (int i = 0; i < result.total_part_count(); ++i) std::cerr << result.GetTestPartResult(i);
      std::quick_exit(result.Failed());
    };
    EXPECT_EXIT(run(), testing::ExitedWithCode(0), "");
  }

  // With one character and one item of that name; the characters are filled first.
  std::string Archive(const std::string& name, bool hasBadItems = false) const {
    auto characters =
        BeitConvert::SerializeObzekt(base::List<CharacterObzekt::Obzekt>{{.id = 1, .name = name}});
    auto items = hasBadItems
                     ? BeitConvert::SerializeObzekt(base::List<BadItem>{{}})
                     : BeitConvert::SerializeObzekt(base::List<ItemObzekt::Obzekt>{{.id = 1, .name = name}});
    auto archive = MasterArchive::Write({{"CharacterObzekt", characters}, {"ItemObzekt", items}});
    base::ReplaceFile(folder / name, std::span<const uint8_t>(archive));
    return folder / name;
  }
  static bool Outcome() {
    auto waiting = engine::StartRoutine(Keep(MasterDataLoad::Wait()));
    while (waiting.IsRunning()) {
      engine::Loop::RunFrame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return isFilled;
  }

  fs::path folder = fs::temp_directory_path() / ("vorn-load-" + std::to_string(getpid()));

private:
  struct BadItem {
    base::Text id = "no number";
    FIELDS(id)
    BEITABLE()
  };
  static engine::Routine<> Keep(engine::Routine<bool> outcome) { isFilled = co_await std::move(outcome); }
  static inline bool isFilled = false;
};

TEST_F(MasterDataLoadTest, OneLoadWaitsForTheOther) {
  Alone([&] {
    // The first one is held where it complains of a table that these archives lack.
    base::ManualResetEvent isHeld, mayGoOn;
    std::atomic<bool> isFirst = true;
    base::Log::SetListener([&](auto, std::string_view line) {
      if (line.find("NOT FOUND") == line.npos || !isFirst.exchange(false)) return;
      isHeld.Set();
      mayGoOn.Wait();
    });
    MasterDataLoad::Begin(Archive("first"));
    isHeld.Wait();
    MasterDataLoad::Begin(Archive("second"));
    // Time for a load that doesn't wait to overtake; one that does passes however long this takes.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_TRUE(MasterDataLoad::IsRunning());
    mayGoOn.Set();
    EXPECT_TRUE(Outcome());
    EXPECT_FALSE(MasterDataLoad::IsRunning());
    EXPECT_EQ(MasterDataCollection::FindItem(1)->name, "first");
    base::Log::SetListener(nullptr);
  });
}

TEST_F(MasterDataLoadTest, ABadArchiveIsDeletedAndLeavesNoRows) {
  Alone([&] {
    base::ReplaceFile(folder / "noise", "no archive");
    for (std::string bad : {(folder / "noise").string(), Archive("bad", true), Archive("bad again", true)}) {
      MasterDataLoad::Begin(bad);
      EXPECT_FALSE(Outcome()) << bad;
      EXPECT_FALSE(fs::exists(bad)) << bad;
    }
    MasterDataLoad::Begin(Archive("good"));
    EXPECT_TRUE(Outcome());
    EXPECT_EQ(MasterDataCollection::FindCharacter(1)->name, "good");
    EXPECT_EQ(MasterDataCollection::FindItem(1)->name, "good");

    // After a missed row all is read anew, and a bad table keeps the rows that it had.
    MasterDataCollection::FindItem(2);
    MasterDataLoad::Begin(Archive("newer", true));
    EXPECT_TRUE(Outcome());
    EXPECT_EQ(MasterDataCollection::FindCharacter(1)->name, "newer");
    EXPECT_EQ(MasterDataCollection::FindItem(1)->name, "good");
  });
}

}
