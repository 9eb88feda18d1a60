#include "tools/pack/Stories.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "base/Home.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "core/Script/Rehearsal.h"
#include "core/Script/StoryCommands.h"
#include "tools/pack/Pages.h"
#include "tools/pack/Publish.h"
#include "tools/sound/SoundLibrary.h"

namespace pack {

namespace {

namespace fs = std::filesystem;
using Vorn::Adv::IStage, Vorn::Adv::Rehearsal;

// A speaker is cut into five parts, so that another face costs only the middle one. These are their places
// from the hips, y down; the template story/Character has the same.
struct Area {
  int x, y, width, height;
};
constexpr Area Whole{-400, -760, 800, 1160}, Face{-180, -620, 360, 340};
constexpr std::pair<const char*, Area> Surroundings[] = {{"_Tight-R", {180, -620, 220, 340}},
                                                         {"_Tight-L", {-400, -620, 220, 340}},
                                                         {"_Tight-B", {-400, -280, 800, 680}},
                                                         {"_Tight-T", {-400, -760, 800, 140}}};
// Parts overlap by so many pixels, or seams would show where they are scaled.
constexpr int Overlap = 3;
// Raised when the code below draws differently.
constexpr int DrawingVersion = 2;

// Speaks where all on the stage are silent.
constexpr const char* Nobody = "nobody";

// The list's fallback background, and the size at which it keeps them all: they lie dimmed under its rows.
constexpr const char *FallbackId = "10", *FallbackPlace = "home-night";
constexpr double ListBackgroundScale = 0.5;

// The faces that are asked for, by direction.
using Speaker = std::map<std::string, std::set<std::string>>;

// A beast's origin lies at its feet. It is enlarged as far as the speakers' width allows.
std::string FitBeast(const std::string& drawing) {
  constexpr double FeetAt = 130, LargestScale = 1.3;
  auto image = art::RasteriseTight(drawing, 1);
  double scale = std::min(LargestScale, double(Whole.width) / image.width);
  return art::Move(drawing, -(image.left + image.width / 2.0) * scale, FeetAt, scale);
}

std::string DrawSpeaker(const art::Gallery& gallery, const std::string& name, const std::string& direction,
                        const std::string& face) {
  art::Brush brush;
  if (auto* look = gallery.Fighters().Find(name)) {
    return art::Figure(brush, *look, *base::ParseEnum<art::Stance>(direction),
                       base::ParseEnum<art::Expression>(face).value_or(art::Expression::Plain));
  }
  if (gallery.HasBeast(name)) return FitBeast(art::Assemble(gallery.ReadBeast(brush, name), {}));
  auto prop = gallery.Draw("speakers/" + name).svg;
  return art::Move(prop.substr(prop.find("<svg")), Whole.x, Whole.y);
}

SpritePicture Cut(std::string name, const std::string& drawing, Area area) {
  auto frame = art::Frame(area.x - Overlap, area.y - Overlap, area.width + 2 * Overlap,
                          area.height + 2 * Overlap, drawing);
  return {std::move(name), art::Rasterise(frame), {}, {Overlap, Overlap, Overlap, Overlap}};
}

Job SpeakerJob(const Studio& studio, const std::string& name, const Speaker& speaker) {
  auto key = fmt::format("{} speaker {} {} {} {}", PackerFingerprint(), DrawingVersion, name,
                         studio.SourceOf("speakers/" + name), studio.SourceOf("banners/"));
  for (auto& [direction, faces] : speaker) key += fmt::format(" {}: {}", direction, fmt::join(faces, " "));
  return {Fingerprint(key), [gallery = studio.Gallery(), name, speaker] {
            PackedFiles files;
            for (auto& [direction, faces] : speaker) {
              auto prefix = name + "_" + direction + "_";
              auto plain = DrawSpeaker(*gallery, name, direction, IStage::DefaultFace);
              std::vector<SpritePicture> sprites{Cut("Default", plain, Face)};
              for (auto& [part, area] : Surroundings) sprites.push_back(Cut(part, plain, area));
              for (auto& face : faces)
                sprites.push_back(Cut(prefix + face, DrawSpeaker(*gallery, name, direction, face), Face));
              std::ranges::move(MakePages(prefix + "texture", std::move(sprites)), std::back_inserter(files));
            }
            return files;
          }};
}

class Producer {
public:
  Producer(const fs::path& content, const Studio& studio, Problems& problems)
      : studio_(studio), gallery_(*studio.Gallery()), problems_(problems) {
    for (auto folder : {"scenes", "speakers"}) {
      for (auto& picture : gallery_.List(folder)) pictures_.insert(picture);
    }
    for (auto& line : base::Split(base::ReadFile(content / "scores/cues.txt"), "\n")) {
      if (auto words = sound::Words(sound::WithoutComment(line)); words.size() >= 2) cues_.insert(words[0]);
    }
  }

  void AddScript(const fs::path& path) {
    file_ = path.string();
    PackedFile script{path.filename().string(), base::ReadFile(path)};
    auto story = Rehearsal::Of(script.content);
    for (auto& error : story.errors) Complain(error.line, error.name);
    for (auto& use : story.music) NeedSound(use, "164", "music");
    for (auto& use : story.effects) NeedSound(use, "174", "sound effect");
    for (auto& look : story.looks) NeedLook(look);
    for (auto& [line, name] : story.absent) {
      if (name != Nobody) Complain(line, name + " isn't on the stage");
    }
    Measure(script.content);
    for (auto& [line, place] : story.backgrounds) {
      if (!pictures_.contains("scenes/" + place)) Complain(line, "there is no place " + place);
      places_.insert(place);
    }
    auto name = path.stem().string();
    firstPlaces_[name] = story.backgrounds.empty() ? FallbackPlace : story.backgrounds[0].name;
    jobs_.push_back(SealBundle("adv/" + name, {Fingerprint(script.path + '\n' + script.content),
                                               [script] { return PackedFiles{script}; }}));
  }

  // A group's background in the list is the place where its first story begins.
  void AddList(const World& world) {
    PictureSet backgrounds{"sprite/adv/uibg", {}};
    std::set<std::string> groups;
    auto add = [&](const std::string& id, const std::string& place) {
      if (groups.insert(id).second)
        backgrounds.pictures.push_back(
            {.name = id, .picture = "scenes/" + place, .scale = ListBackgroundScale});
    };
    add(FallbackId, FallbackPlace);
    auto& table = world.Of("Scenario");
    for (std::size_t i = 0; i < table.rows->Size(); ++i) {
      auto& row = world.RowsOf<ScenarioObzekt>()[i];
      if (auto place = firstPlaces_.find(row.scenarioAsset); place != firstPlaces_.end()) {
        add(std::to_string(row.groupId), place->second);
      } else {
        problems_.push_back(table.ProblemOf(i, fmt::format("there is no story {}", row.scenarioAsset)));
      }
    }
    Draw(backgrounds);
    // Who stands beside the list of a character's stories.
    std::set<int64_t> characters;
    for (auto& group : world.RowsOf<ScenarioGroupObzekt>()) {
      if (group.type != "Character" || group.conditionsType != "GetCharacter") continue;
      auto who = world.KeyOf("Character", group.conditionsValue);
      if (!gallery_.Fighters().Find(who) || !characters.insert(group.conditionsValue).second) continue;
      auto image = fmt::format("10{}", group.conditionsValue);
      Draw({"sprite/card/battle/" + image, {{image, "fighters/" + who}}});
    }
  }

  std::vector<Job> Finish() {
    for (auto& place : places_) Draw({"sprite/adv/bg/advbg" + place, {{"advbg" + place, "scenes/" + place}}});
    for (auto& [name, speaker] : speakers_)
      jobs_.push_back(SealBundle("sprite/adv/character/" + name, SpeakerJob(studio_, name, speaker)));
    return std::move(jobs_);
  }

private:
  void Draw(const PictureSet& set) { jobs_.push_back(SealBundle(set.name, studio_.Draw(set, "sprites"))); }
  void Complain(int line, std::string reason) { problems_.push_back({file_, line, std::move(reason)}); }

  void NeedSound(const Rehearsal::Use& use, std::string_view firstDigits, std::string_view kind) {
    if (!use.name.starts_with(firstDigits) || !cues_.contains(use.name))
      Complain(use.line, fmt::format("there is no {} {}", kind, use.name));
  }

  // In Japanese letters. Lines break between those, but not within a Latin word.
  static double WidestWord(std::string_view text) {
    double widest = 0, width = 0;
    for (char32_t letter : base::ToUtf32(text)) {
      width = letter > U' ' && letter < 0x1100 ? width + 0.5 : 0;
      widest = std::max(widest, width);
    }
    return widest;
  }

  // A box holds three lines of 21 letters in the usual size.
  void Measure(const std::string& script) {
    constexpr double usualSize = 35, letters = 21, most = 3;
    int number = 0;
    for (auto& line : base::Split(script, "\n")) {
      ++number;
      auto words = base::Split(line, "\t");
      std::size_t text = words[0] == "Message" ? 2 : words[0] == "TextOnly" ? 1 : words.size();
      if (text >= words.size()) continue;
      double size = text + 2 < words.size() ? base::ParseNumber<double>(words[text + 2]).value_or(usualSize)
                                            : usualSize,
             lines = 0;
      for (auto& part : base::Split(words[text], "\\n"))
        lines += std::max(1., std::ceil(WidthOf(part) * size / usualSize / letters));
      if (lines > most) Complain(number, fmt::format("{} lines don't fit into a box of {}", lines, most));
      if (WidestWord(words[text]) * size / usualSize > letters)
        Complain(number, "a word is longer than a line");
    }
  }

  void NeedLook(const Rehearsal::Look& look) {
    auto& [line, name, direction, face] = look;
    bool isFighter = gallery_.Fighters().Find(name), isDefault = face == IStage::DefaultFace;
    if (!isFighter && !gallery_.HasBeast(name) && !pictures_.contains("speakers/" + name))
      return Complain(line, "there is no speaker " + name);
    if (isFighter && !base::ParseEnum<art::Stance>(direction))
      return Complain(line, "there is no stance " + direction);
    if (!isDefault && !(isFighter && base::ParseEnum<art::Expression>(face)))
      return Complain(line, fmt::format("{} has no face {}", name, face));
    auto& faces = speakers_[name][direction];
    if (!isDefault) faces.insert(face);
  }

  const Studio& studio_;
  const art::Gallery& gallery_;
  Problems& problems_;
  std::set<std::string> pictures_, cues_, places_;
  std::map<std::string, Speaker> speakers_;
  // By the script's name.
  std::map<std::string, std::string> firstPlaces_;
  std::string file_;
  std::vector<Job> jobs_;
};

}

std::vector<Job> StoryBundles(const fs::path& content, const World& world, const Studio& studio,
                              Problems& problems) {
  std::set<fs::path> scripts;
  std::error_code noFolder;
  for (auto& entry : fs::directory_iterator(content / "stories", noFolder)) {
    if (entry.path().extension() == ".txt") scripts.insert(entry.path());
  }
  Producer producer(content, studio, problems);
  for (auto& script : scripts) producer.AddScript(script);
  producer.AddList(world);
  return producer.Finish();
}

}
