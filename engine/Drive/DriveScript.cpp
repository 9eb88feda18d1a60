/*
 * Turns a drive file and the files it includes into one flat list of steps. Reader goes through
 * the lines in order; Take either adds a step or fills in the Source of an included file, which
 * Read then reads before it goes on to the next line. So the list is already in the order of play.
 */
#include "engine/Drive/DriveScript.h"

#include <filesystem>
#include <optional>

#include <fmt/format.h>

#include "base/Home.h"
#include "base/Utf.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

// Deeper than this, a file includes itself.
constexpr int MostNested = 8;

struct Source {
  fs::path file;
  std::string place;
  std::vector<std::string> arguments;
  int player = 1, depth = 0;
};

std::optional<fs::path> FindIncluded(const fs::path& from, const std::string& name) {
  for (auto folder : {from.parent_path(), from.parent_path() / ".."}) {
    if (fs::is_regular_file(folder / name)) return folder / name;
  }
  return std::nullopt;
}

// $1 becomes the first argument. With two arguments $3 stays as it is, and so does $code, which is
// filled in only when the step is played.
std::string WithArguments(std::string text, const std::vector<std::string>& arguments) {
  for (std::size_t at = 0; (at = text.find('$', at)) != text.npos; ++at) {
    auto number = std::size_t(text[at + 1] - '1');
    if (number < arguments.size()) text.replace(at, 2, arguments[number]);
  }
  return text;
}

struct Reader {
  const std::function<bool(const DriveLine&)>& isCommand;
  std::vector<DriveStep> steps;

  void Read(const std::string& text, const Source& source) {
    int number = 0;
    for (auto& written : base::Split(text, "\n")) {
      // Place grows with each level: "a.drive:7" gets " > win.steps" in Take, and the lines in
      // there become "a.drive:7 > win.steps:3".
      Source inner{.place = fmt::format("{}:{}", source.place, ++number),
                   .player = source.player,
                   .depth = source.depth + 1};
      std::string rest(base::Trim(WithArguments(written, source.arguments)));
      // A prefix outweighs the player inherited from the including line.
      if (rest.size() > 2 && rest[0] >= '1' && rest[0] <= '9' && rest[1] == ':') {
        inner.player = rest[0] - '0';
        rest.erase(0, 2);
      }
      try {
        if (!Take(DriveLine(rest, number), source, inner)) continue;
      } catch (const DriveFailure& failure) {
        throw DriveFailure(fmt::format("{}: {}: {}", inner.place, base::Trim(written), failure.what()));
      }
      // Outside the try, so that a failure in an included file gets its place only once, from the
      // innermost line.
      Read(base::ReadFile(inner.file), inner);
    }
  }

  // True when the line includes a file, which `inner` then describes.
  bool Take(DriveLine line, const Source& source, Source& inner) {
    if (line.IsEmpty()) return false;
    // Commands come first, so a file can't take the name of one.
    if (isCommand(line)) {
      steps.push_back({inner.place, inner.player, std::move(line)});
      return false;
    }
    bool isNamed = line.Begins("include");
    if (isNamed) line = line.Without("include");
    auto name = line.Word(0) + (isNamed ? "" : ".steps");
    auto file = FindIncluded(source.file, name);
    if (!file)
      throw DriveFailure((isNamed ? "there is no " : "no such command, and there is no ") + name + " here");
    // The outermost file has depth 0 and its includes 1, so the ninth level fails.
    if (inner.depth > MostNested) throw DriveFailure("the file includes itself");
    inner.file = *file;
    inner.place += " > " + file->filename().string();
    for (std::size_t i = 1; i < line.Count(); ++i) inner.arguments.push_back(line.Word(i));
    return true;
  }
};

}

std::vector<DriveStep> ReadDriveScript(const std::string& text, const std::string& file,
                                       const std::function<bool(const DriveLine&)>& isCommand) {
  Reader reader{isCommand};
  reader.Read(text, {.file = file, .place = file});
  return std::move(reader.steps);
}

}
