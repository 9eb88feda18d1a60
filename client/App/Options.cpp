#include "client/App/Options.h"

#include <cstdio>

#include <fmt/format.h>

namespace Vorn {

Options Options::Read(const std::vector<std::string>& words) {
  Options options;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const auto& word = words[i];
    if (word == "--headless") {
      options.IsHeadless = true;
      continue;
    }
    if (word == "--debug") {
      options.HasDebugPanel = true;
      continue;
    }
    if (i + 1 == words.size()) throw Fault(fmt::format("{} is no option, or lacks its value", word));
    const auto& value = words[++i];
    bool isGood = true;
    if (word == "--drive") {
      options.Drive = value;
    } else if (word == "--shots") {
      options.Shots = value;
    } else if (word == "--size") {
      isGood = std::sscanf(value.c_str(), "%dx%d", &options.Width, &options.Height) == 2 &&
               options.Width >= 100 && options.Height >= 100;
    } else if (word == "--step") {
      isGood = std::sscanf(value.c_str(), "%d", &options.DriveStep) == 1;
    } else if (word == "--player") {
      isGood = std::sscanf(value.c_str(), "%d", &options.Player) == 1;
    } else if (word == "--drive-folder") {
      options.DriveFolder = value;
    } else {
      throw Fault(fmt::format("There is no option {}", word));
    }
    if (!isGood) throw Fault(fmt::format("{} can't be {}", word, value));
  }
  return options;
}

std::vector<std::string> Options::Words() const {
  std::vector<std::string> words;
  if (IsHeadless) words.push_back("--headless");
  if (HasDebugPanel) words.push_back("--debug");
  auto add = [&](const char* word, const std::string& value) {
    if (!value.empty()) words.insert(words.end(), {word, value});
  };
  add("--drive", Drive);
  add("--shots", Shots);
  add("--size", fmt::format("{}x{}", Width, Height));
  if (DriveStep) add("--step", std::to_string(DriveStep));
  if (Player != 1) add("--player", std::to_string(Player));
  add("--drive-folder", DriveFolder);
  return words;
}

}
