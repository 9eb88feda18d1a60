// The order of the house, written down once. A file includes only what its own room holds or what stands
// below it.

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>
#include <vector>

#include <gtest/gtest.h>

namespace {

struct Floor {
  std::string_view name;
  // Only the layers named here may be included, as the list isn't followed further: client names
  // core but not native, so client files can't include native/ although core files can.
  std::vector<std::string_view> below;
  // The floor's rooms, lowest first; none for a floor that is one room.
  std::vector<std::string_view> rooms;
};

const std::vector<Floor> house = {
    {"base", {}, {}},
    {"native", {"base"}, {}},
    {"core",
     {"base", "native"},
     {"Beit", "QueltoSharp", "Tools", "VoskAudio", "Shared", "Master", "Cards", "Battle", "State", "Wire"}},
    {"engine", {"base"}, {}},
    {"client",
     {"base", "core", "engine"},
     {"Loader", "Sound", "Ui", "Frame", "Net", "Api", "Common", "Scenes", "App"}},
    {"server", {"base", "core"}, {}},
    {"tools", {"base", "core", "engine", "client"}, {"art", "sound", "pack", "battle", "look", "strip"}},
};

// The n-th folder of "core/Beit/Reader.h"; files have no folder name.
std::string_view Folder(std::string_view path, int n) {
  // Without a slash find() gives npos, and npos + 1 is 0, so a bare file name stays whole here and
  // yields an empty text below. Folder("core/Beit/Reader.h", 1) cuts to "Beit/Reader.h" and gives
  // "Beit"; with 2 it gives "".
  for (; n > 0; --n) path.remove_prefix(std::min(path.find('/') + 1, path.size()));
  auto end = path.find('/');
  return end == path.npos ? "" : path.substr(0, end);
}

const Floor* FloorOf(std::string_view path) {
  auto floor = std::ranges::find(house, Folder(path, 0), &Floor::name);
  return floor == house.end() ? nullptr : &*floor;
}

// Why `file` must not include `other`, or an empty text.
std::string Fault(std::string_view file, std::string_view other) {
  // `from` is used unchecked, so `file` has to begin with a floor of the house, as the paths of
  // the walk below do. `to` may be null, as it is for "Time.h".
  auto from = FloorOf(file), to = FloorOf(other);
  if (!to) return "includes are written from the root: floor/room/File.h";
  // FloorOf points into `house`, so equal pointers mean the same floor. Between two floors the
  // rooms play no part.
  if (from != to) {
    return std::ranges::count(from->below, to->name) ? "" : std::string(to->name) + "/ does not stand below";
  }
  if (from->rooms.empty()) return "";
  auto room = Folder(file, 1), otherRoom = Folder(other, 1);
  auto place = std::ranges::find(from->rooms, room), otherPlace = std::ranges::find(from->rooms, otherRoom);
  // This has to come before the comparison: an unlisted room is at end(), no place is greater than
  // that, and core/New/File.h could include anything in core.
  if (place == from->rooms.end()) return std::string(room) + " has no place in the order of tests/floors yet";
  // Master is at 5 and Beit at 0, so Master may include Beit but not the other way round. An
  // unlisted otherRoom is at end() and is refused here as well.
  if (otherPlace > place) return std::string(otherRoom) + " does not stand below " + std::string(room);
  bool isOtherFamily = room == "Scenes" && otherRoom == "Scenes" && Folder(file, 2) != Folder(other, 2);
  return isOtherFamily ? "scene families don't know one another" : "";
}

TEST(Floors, NobodyIncludesUpwardsOrSideways) {
  int files = 0;
  for (auto& floor : house) {
    if (!std::filesystem::exists(floor.name)) continue;
    for (auto& entry : std::filesystem::recursive_directory_iterator(floor.name)) {
      auto path = entry.path().generic_string();
      if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
      ++files;
      std::ifstream file(path);
      std::string line;
      for (int number = 1; std::getline(file, line); ++number) {
        constexpr std::string_view include = "#include \"";
        if (!line.starts_with(include)) continue;
        // The closing quote is searched from 10, just behind the opening one: in `#include
        // "base/Time.h"` it is found at 21, so 11 characters are taken.
        auto other = line.substr(include.size(), line.find('"', include.size()) - include.size());
        auto fault = Fault(path, other);
        if (!fault.empty())
          ADD_FAILURE() << path << ":" << number << ": includes " << other << ", but " << fault;
      }
    }
  }
  // Floors that don't exist are skipped, so without this the test would pass in a wrong folder
  // without reading a single file.
  EXPECT_GT(files, 0) << "run this from the root of the project";
}

TEST(Floors, FaultsAreFound) {
  struct {
    const char *file, *other;
    bool isFine;
  } cases[] = {
      {"client/Scenes/Home/Home.cpp", "client/Scenes/Home/Menu.h", true},
      {"client/Scenes/Home/Home.cpp", "client/Common/Icon.h", true},
      {"client/Scenes/Home/Home.cpp", "client/Scenes/Shop/Shop.h", false},
      {"client/Common/Icon.cpp", "client/Scenes/Home/Home.h", false},
      {"core/Master/Table.h", "core/Beit/Reader.h", true},
      {"core/Beit/Reader.h", "core/Master/Table.h", false},
      {"core/Battle/Unit.cpp", "engine/Core/Object.h", false},
      {"engine/Core/Object.cpp", "core/Beit/Reader.h", false},
      {"core/New/File.h", "core/Beit/Reader.h", false},
      {"base/Time.cpp", "Time.h", false},
  };
  for (auto& [file, other, isFine] : cases)
    EXPECT_EQ(Fault(file, other).empty(), isFine) << file << " " << other;
}

}
