#include "tools/pack/ServerFiles.h"

#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>
#include <utility>

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "base/TextLines.h"
#include "base/Utf.h"
#include "tools/pack/ServerFile.h"

namespace pack {

namespace {

// What runs for a while: a row with a term, or the raid's season.
std::string RunningTerm(const ServerNames& names, const std::string& text) {
  return text == "Season" ? text : names.ReadTerm(text, "Gacha|MissionGroup|SpecialLoginBonus");
}

struct NewPlayerFile : ServerFile {
  using ServerFile::ServerFile;
  void ReadLine(Cells& cells) override {
    auto words = WordsOf(cells[0]);
    bool isHonor = words.size() == 3 && words[0] == "Honor" && ReadCount(words[2]) == 1;
    cells[0] =
        isHonor ? fmt::format("Honor {} 1", names_.Row("Honor", words[1])) : names_.ReadGift(cells[0]).Text();
  }
};

struct WelcomePresentsFile : ServerFile {
  using ServerFile::ServerFile;
  void ReadLine(Cells& cells) override {
    Require(cells.size() == 2 && !cells[1].empty(), "presents and the reason for them expected");
    cells[0] = TextOf(names_.ReadGifts(cells[0]));
  }
};

struct GachasFile : ServerFile {
  using ServerFile::ServerFile;
  void ReadLine(Cells& cells) override {
    RequireOneOf("own|shared|points", cells[0]);
    bool isOffer = cells[0] == "points";
    Require(cells.size() == (isOffer ? 4 : 3),
            isOffer ? "an offer has four cells" : "a gacha has three cells");
    if (isOffer) {
      ReadCount(cells[1]), ReadCount(cells[2]);
      cells[3] = names_.ReadGift(cells[3]).Text();
    } else {
      cells[1] = std::to_string(*gachas_.insert(names_.Row("Gacha", cells[1])).first);
      cells[2] = std::to_string(names_.Row("Skin", cells[2]));
    }
  }
  void Finish() override {
    auto& table = names_.world.Of("Gacha");
    for (auto& [id, place] : table.places) {
      if (!gachas_.contains(id))
        Fail(table.ProblemOf(place, "content/server/Gachas.txt has no line \"own\" or \"shared\" for it"));
    }
  }

private:
  std::set<int64_t> gachas_;
};

struct BannersFile : ServerFile {
  using ServerFile::ServerFile;
  void ReadLine(Cells& cells) override {
    Require(cells.size() == 5, "a banner has five cells");
    RequireOneOf("carousel|interstitial", cells[0]);
    bool isCarousel = cells[0] == "carousel";
    names_.NeedPicture((isCarousel ? "sprite/banner/" : "sprite/interstitial/") + cells[1]);
    if (!cells[2].starts_with("https://") && !cells[2].starts_with("http://")) {
      RequireOneOf(isCarousel ? "Gacha|CardList|Shop|ScenarioList|Oshirase|Mission"
                              : "Gacha|Shop|Story|Oshirase|Mission",
                   cells[2]);
    }
    if (!cells[4].empty()) cells[4] = RunningTerm(names_, cells[4]);
  }
};

struct CalendarFile : ServerFile {
  using ServerFile::ServerFile;
  void ReadLine(Cells& cells) override {
    Require(cells.size() == 2, "a row and an interval expected");
    cells[0] = names_.ReadTerm(cells[0], "Gacha|MissionGroup|EventLoginBonus|SpecialLoginBonus");
    auto words = WordsOf(cells[1]);
    Require(words.size() == 2, "a number of days or months expected");
    ReadCount(words[0]);
    RequireOneOf("days|months", words[1]);
  }
};

struct NoticesFile : ServerFile {
  using ServerFile::ServerFile;
  void ReadLine(Cells& cells) override {
    if (cells.size() == 1) return ReadText(cells[0]);
    Require(cells.size() == 3 && !cells[2].empty(), "a notice begins with its kind, its time and its title");
    RequireOneOf("news|event|defect", cells[0]);
    hasTerm_ = !std::isdigit(static_cast<unsigned char>(cells[1][0]));
    if (hasTerm_) {
      cells[1] = RunningTerm(names_, cells[1]);
    } else {
      ReadDate(cells[1]);
    }
  }

private:
  void ReadText(const std::string& text) {
    for (std::string_view tag : {"<img=\"", "<thumbnail=\""}) {
      if (auto at = text.find(tag); at != text.npos) {
        auto name = text.substr(at + tag.size());
        names_.NeedPicture("sprite/banner/" + name.substr(0, name.find('"')));
      }
    }
    Require((text.find("<h2>") == text.npos) == (text.find("</h2>") == text.npos),
            "a heading stands between <h2> and </h2>");
    for (auto at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
      auto value = text.substr(at, 2);
      Require(hasTerm_ && (value == "{0" || value == "{1"), "only {0} and {1} of a term have a value");
    }
  }

  bool hasTerm_ = false;
};

struct CirclesFile : ServerFile {
  using ServerFile::ServerFile;
  void ReadLine(Cells& cells) override {
    auto line = base::ReadLines(cells[0]).at(0);
    auto& words = line.words;
    auto kind = std::string(words[0]);
    RequireOneOf("circle|message|tags|strength|master|submaster|member|say", kind);
    if (kind == "circle") {
      hasMaster_ = false;
      members_.clear();
      Require(words.size() == 7, "a circle has a name, a type, an icon, a level and two hours");
      RequireOneOf("Normal|Beginner|Official", std::string(words[2]));
      cells[0] = WithIds(line, {{3, "Item"}});
    } else if (kind.ends_with("master") || kind == "member") {
      Require(words.size() >= 6, "a member has a name, an icon, an honor, a rank and an introduction");
      Require(kind != "master" || !std::exchange(hasMaster_, true), "a circle has one master");
      members_.emplace(words[1]);
      cells[0] = WithIds(line, {{2, "Item"}, {3, "Honor"}});
    } else if (kind == "say") {
      Require(words.size() == 3, "a line of the chat has a name and a text");
      Require(members_.contains(std::string(words[1])),
              fmt::format("nobody above in this circle is called {}", words[1]));
    }
  }

private:
  // The line with ids in place of the words that name rows of these tables.
  std::string WithIds(const base::TextLine& line,
                      const std::map<std::size_t, std::string_view>& tables) const {
    std::string text;
    for (std::size_t i = 0; i < line.words.size(); ++i) {
      std::string word(line.words[i]);
      auto table = tables.find(i);
      text +=
          (i ? " " : "") + (table == tables.end() ? word : std::to_string(names_.Row(table->second, word)));
    }
    return text;
  }

  bool hasMaster_ = false;
  std::set<std::string> members_;
};

template <class File> std::unique_ptr<ServerFile> Make(const ServerNames& names) {
  return std::make_unique<File>(names);
}

}

std::string ServerFile::Read(const std::string& file, const std::string& text, Problems& problems) {
  file_ = file, problems_ = &problems, line_ = 0;
  std::string read;
  for (auto& line : base::Split(std::string_view(text).substr(0, text.find_last_not_of('\n') + 1), "\n")) {
    ++line_;
    std::string trimmed(base::Trim(line));
    if (!trimmed.empty() && trimmed[0] != '#') {
      Cells cells;
      for (auto& cell : base::Split(trimmed, "|")) cells.emplace_back(base::Trim(cell));
      try {
        ReadLine(cells);
      } catch (const std::exception& error) {
        Fail(line_, error.what());
      }
      trimmed = fmt::format("{}", fmt::join(cells, " | "));
    }
    read += trimmed + '\n';
  }
  Finish();
  return read;
}

std::string ReadServerFile(const std::filesystem::path& file, const std::string& text, const World& world,
                           const std::vector<PictureSet>& sets, Problems& problems) {
  static const std::map<std::string, std::unique_ptr<ServerFile> (*)(const ServerNames&)> kinds = {
      {"Banners.txt", Make<BannersFile>},
      {"Calendar.txt", Make<CalendarFile>},
      {"Circles.txt", Make<CirclesFile>},
      {"Gachas.txt", Make<GachasFile>},
      {"NewPlayer.txt", Make<NewPlayerFile>},
      {"Notices.txt", Make<NoticesFile>},
      {"Shop.txt", MakeShopFile},
      {"WelcomePresents.txt", Make<WelcomePresentsFile>}};
  auto kind = kinds.find(file.filename());
  if (kind == kinds.end()) {
    problems.push_back({file.string(), 1, "the server reads no file of this name"});
    return "";
  }
  ServerNames names(world, sets);
  return kind->second(names)->Read(file.string(), text, problems);
}

}
