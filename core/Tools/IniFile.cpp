#include "core/Tools/IniFile.h"

#include <stdexcept>
#include <unordered_set>

#include <fmt/format.h>

#include "base/Home.h"

namespace Plist {

namespace {

constexpr std::string_view NR = "\r\n";

bool IsComment(std::string_view line) { return line.starts_with('#') || line.starts_with(';'); }
bool IsHeader(std::string_view line) { return line.size() > 1 && line.front() == '[' && line.back() == ']'; }
std::string HeaderName(std::string_view line) {
  return std::string(base::Trim(line.substr(1, line.size() - 2)));
}
// The text before the first "=", or nothing without one.
std::optional<std::string> Key(std::string_view line) {
  size_t end = line.find('=');
  if (end == line.npos) return std::nullopt;
  return std::string(base::Trim(line.substr(0, end)));
}

std::vector<std::string> Lines(std::string_view text) {
  if (text.starts_with("\uFEFF")) text.remove_prefix(3);
  std::vector<std::string> lines;
  while (!text.empty()) {
    size_t end = std::min(text.find_first_of("\r\n"), text.size());
    lines.emplace_back(base::Trim(text.substr(0, end)));
    text.remove_prefix(end);
    text.remove_prefix(text.starts_with(NR) ? 2 : text.empty() ? 0 : 1);
  }
  return lines;
}

}

void いに::Load() {
  if (std::filesystem::exists(fileName_)) Parse(全部読み込む());
}

void いに::Load(base::Stream& stream) { Parse(全部読み込む(stream)); }

std::vector<std::string> いに::全部読み込む(base::Stream& fs) {
  base::List<uint8_t> bytes;
  try {
    bytes = base::ReadToEnd(fs);
  } catch (...) {
    fs.Dispose();
    throw;
  }
  fs.Dispose();
  return Lines({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

std::vector<std::string> いに::全部読み込む() const {
  if (!std::filesystem::exists(fileName_)) return {};
  return Lines(base::ReadFile(fileName_));
}

void いに::Parse(const std::vector<std::string>& lines) {
  sections_.Clear();
  std::optional<VR> current;
  int number = 0;
  for (auto& line : lines) {
    ++number;
    if (line.empty() || IsComment(line)) continue;
    if (IsHeader(line)) {
      // A section that comes twice is read to the end, so that the first fault that is told is a malformed
      // line.
      if (current && !sections_.Add(current->Name, *current)) continue;
      current = VR{HeaderName(line)};
      continue;
    }
    auto key = Key(line);
    if (!current || !key) {
      throw BrokenFile(
          fmt::format("{}行目が壊れてる", number),
          fmt::format("line {} is {}", number, key ? "in no [Section]" : "neither [Section] nor key=value"));
    }
    current->Values.Add(*key, std::string(base::Trim(std::string_view(line).substr(line.find('=') + 1))));
  }
  if (current && !sections_.Add(current->Name, *current)) {
    throw BrokenFile(fmt::format("[{}]が二つある", current->Name),
                     fmt::format("the section [{}] comes twice", current->Name));
  }
}

void いに::Save(const std::string* removed) const {
  if (fileName_.empty()) return;
  RequireReadable();

  std::string text;
  auto write = [&](std::string_view line) { text.append(line).append(NR); };
  std::unordered_set<std::string> doneSections, doneKeys;
  const VR* current = nullptr;
  // What the file's section lacked follows at its end.
  auto finish = [&] {
    if (!current) return;
    for (auto& [key, value] : current->Values) {
      if (!doneKeys.contains(key)) write(key + "=" + value);
    }
    doneSections.insert(current->Name);
    doneKeys.clear();
    current = nullptr;
  };

  bool isRemoved = false;
  for (auto& line : 全部読み込む()) {
    if (IsHeader(line)) {
      finish();
      std::string name = HeaderName(line);
      isRemoved = removed && *removed == name;
      if (!doneSections.contains(name)) current = sections_.Find(name);
    }
    if (isRemoved) continue;
    auto key = current && !IsHeader(line) && !IsComment(line) ? Key(line) : std::nullopt;
    auto* value = key ? current->Values.Find(*key) : nullptr;
    write(value && doneKeys.insert(*key).second ? *key + "=" + *value : line);
  }
  finish();
  for (auto& [name, section] : sections_) {
    if (doneSections.contains(name)) continue;
    write("[" + name + "]");
    for (auto& [key, value] : section.Values) write(key + "=" + value);
    write("");
  }
  base::ReplaceFile(fileName_, text);
}

void いに::RequireReadable() const {
  auto isLine = [](std::string_view text) { return text.find_first_of("\r\n") == text.npos; };
  for (auto& [name, section] : sections_) {
    if (!isLine(name) || base::Trim(name) != name) {
      throw std::invalid_argument(fmt::format("[{}]は保存できない", name));
    }
    for (auto& [key, value] : section.Values) {
      std::string line = key + "=" + value;
      // White space round a value is lost; everything else has to come back as it is.
      if (!isLine(line) || Key(line) != key || IsComment(line) || IsHeader(base::Trim(line))) {
        throw std::invalid_argument(fmt::format("[{}]の{}は保存できない", name, key));
      }
    }
  }
}

void いに::削除(const std::string& name) {
  // The section stays in memory until it is out of the file, so that a failed try can be repeated.
  いに without = *this;
  if (!without.sections_.Remove(name)) return;
  without.Save(&name);
  sections_ = std::move(without.sections_);
}

void いに::復元(const std::string& name, Map& map) const {
  auto* section = sections_.Find(name);
  if (!section) return;
  for (auto& [key, value] : section->Values) {
    if (!map.Add(key, value)) throw std::invalid_argument(fmt::format("{}が二つある", key));
  }
}

いに::VR& いに::Section(const std::string& name) {
  auto& section = sections_[name];
  section.Name = name;
  return section;
}

}
