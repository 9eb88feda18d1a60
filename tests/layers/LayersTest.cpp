
// The order of the layers, written down once. A file includes only what its own module holds or what stands
// below it, and the modules of client/Common include one another without a cycle.

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include <gtest/gtest.h>

namespace {

struct Layer {
  std::string_view name;
  // Every permitted layer must be named, even one that another named layer already stands on.
  std::vector<std::string_view> below;
  // The layer's modules, lowest first; none for a layer that is one module.
  std::vector<std::string_view> modules;
};

// The place in `modules` is the rank that Fault compares, so a new module goes behind everything
// it includes and before everything that includes it.
const std::vector<Layer> layers = {
    {"base", {}, {}},
    {"native", {"base"}, {}},
    {"core",
     {"base", "native"},
     {"Beit", "Bytecode", "Script", "QueltoSharp", "Tools", "VoskAudio", "Shared", "Master", "Cards",
      "Battle", "State", "Wire"}},
    {"engine", {"base"}, {}},
    {"client",
     {"base", "core", "engine"},
     {"Loader", "Sound", "Ui", "Frame", "Net", "Api", "Common", "Scenes", "App"}},
    {"server", {"base", "core"}, {}},
    {"tools", {"base", "core", "engine", "client"}, {"art", "sound", "pack", "battle", "look", "strip"}},
};

// The n-th folder of "core/Beit/Reader.h"; files have no folder name.
std::string_view Folder(std::string_view path, int n) {
  // Each round drops one leading folder. Once no slash is left, find() + 1 wraps to 0 and nothing
  // more is dropped, so asking too deep gives an empty text, not an error.
  for (; n > 0; --n) path.remove_prefix(std::min(path.find('/') + 1, path.size()));
  auto end = path.find('/');
  return end == path.npos ? "" : path.substr(0, end);
}

// The result points into `layers`, which never changes, so it stays valid and can be compared by
// address. A path without a known first folder gives null.
const Layer* LayerOf(std::string_view path) {
  auto layer = std::ranges::find(layers, Folder(path, 0), &Layer::name);
  return layer == layers.end() ? nullptr : &*layer;
}

// Why `file` must not include `other`, or an empty text.
std::string Fault(std::string_view file, std::string_view other) {
  // The including file must belong to a known layer, because `from` is dereferenced without a
  // check; only the included path may be unknown.
  auto from = LayerOf(file), to = LayerOf(other);
  if (!to) return "includes are written from the root: layer/module/File.h";
  if (from != to) {
    return std::ranges::count(from->below, to->name) ? "" : std::string(to->name) + "/ does not stand below";
  }
  if (from->modules.empty()) return "";
  auto own = Folder(file, 1), otherModule = Folder(other, 1);
  auto place = std::ranges::find(from->modules, own),
       otherPlace = std::ranges::find(from->modules, otherModule);
  // A file that lies directly in the layer's folder has an empty module name and ends here too, if
  // the layer lists modules. Checked later, end() would count as the highest rank and let every
  // include within the layer pass.
  if (place == from->modules.end())
    return std::string(own) + " has no place in the order of tests/layers yet";
  if (otherPlace > place) return std::string(otherModule) + " does not stand below " + std::string(own);
  // Both are in the same module here, which the ranks allow, so families are told apart by the
  // third folder: Home may not include Shop.
  bool isOtherFamily = own == "Scenes" && otherModule == "Scenes" && Folder(file, 2) != Folder(other, 2);
  return isOtherFamily ? "scene families don't know one another" : "";
}

using Uses = std::map<std::string, std::set<std::string>>;

// What remains when modules that use none of the remaining ones are taken away, again and again.
std::string InCycles(Uses uses) {
  // A used module without an entry of its own includes nothing that was recorded, so it counts as
  // already taken away.
  auto isLeaf = [&](auto& module) {
    return std::ranges::none_of(module.second, [&](auto& other) { return uses.contains(other); });
  };
  // erase_if returns how many it removed, and the loop ends with the first round that removes
  // none. Modules on a cycle keep each other in, and so does whatever uses them, directly or not.
  while (std::erase_if(uses, isLeaf)) {
  }
  std::string names;
  for (auto& [name, others] : uses) names += name + " ";
  return names;
}

TEST(Layers, NobodyIncludesUpwardsOrSideways) {
  int files = 0;
  Uses common;
  for (auto& layer : layers) {
    if (!std::filesystem::exists(layer.name)) continue;
    for (auto& entry : std::filesystem::recursive_directory_iterator(layer.name)) {
      auto path = entry.path().generic_string();
      if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
      ++files;
      std::ifstream file(path);
      std::string line;
      for (int number = 1; std::getline(file, line); ++number) {
        constexpr std::string_view include = "#include \"";
        if (!line.starts_with(include)) continue;
        auto other = line.substr(include.size(), line.find('"', include.size()) - include.size());
        // Fault accepts any include within Common, as both sides have the same rank, so these
        // pairs are collected for InCycles instead. Includes inside one module are left out, or
        // the module would be a cycle by itself. Files directly in Common share the empty name.
        if (Folder(path, 1) == "Common" && Folder(other, 1) == "Common" &&
            Folder(path, 2) != Folder(other, 2))
          common[std::string(Folder(path, 2))].emplace(Folder(other, 2));
        auto fault = Fault(path, other);
        if (!fault.empty())
          ADD_FAILURE() << path << ":" << number << ": includes " << other << ", but " << fault;
      }
    }
  }
  // The map is passed by value, since InCycles empties its copy while it works.
  EXPECT_EQ(InCycles(common), "") << "modules of client/Common that include one another, and their users";
  EXPECT_GT(files, 0) << "run this from the root of the project";
}

// Whether CMake looks for sources in this folder of tests/ or bench/ (cmake/Modules.cmake).
bool IsCompiled(const std::filesystem::path& folder) {
  if (folder == "tests/client" || folder == "tests/layers") return true;
  // Of the folders right below tests/server, those with a capital first letter are accepted
  // without looking for a CMakeLists.txt.
  if (folder.parent_path() == "tests/server" && std::isupper(folder.filename().string()[0])) return true;
  // The first folder is cut off and the rest is looked up from the root: tests/native/fuzz becomes
  // native/fuzz, then native, and native/CMakeLists.txt has to exist. For tests/ itself the
  // relative path is ".", which is refused.
  auto module = folder.lexically_relative(*folder.begin());
  if (module.filename() == "fuzz" || module.filename() == "threads") module = module.parent_path();
  return module != "." && std::filesystem::exists(module / "CMakeLists.txt");
}

TEST(Layers, EveryTestBelongsToAModule) {
  for (auto* root : {"tests", "bench"}) {
    // Unlike the layers above, neither folder may be missing: the iterator throws then.
    for (auto& entry : std::filesystem::recursive_directory_iterator(root)) {
      auto& path = entry.path();
      if (path.extension() != ".cpp") continue;
      EXPECT_TRUE(IsCompiled(path.parent_path()))
          << path << " is never compiled: its folder belongs to no module";
    }
  }
}

TEST(Layers, FaultsAreFound) {
  // D has no entry, so C goes in the first round; A and B hold each other and remain. Each name is
  // followed by a space, the last one too.
  EXPECT_EQ(InCycles({{"A", {"B"}}, {"B", {"A"}}, {"C", {"D"}}}), "A B ");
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
  // Only the presence of a fault is compared, so the messages can be reworded freely.
  for (auto& [file, other, isFine] : cases)
    EXPECT_EQ(Fault(file, other).empty(), isFine) << file << " " << other;
}

}
