// The circles that a new server begins with, and their members: players like any other, but without an
// account, so that they never act.

#include <iomanip>
#include <sstream>

#include "base/TextLines.h"
#include "server/Chat/Chat.h"
#include "server/Circles/Membership.h"
#include "server/Players/JapaneseTime.h"

namespace server {

using namespace VORN;

namespace {

// Far from the ids and the ten-digit codes that accounts are given.
constexpr int64_t FirstUserId = 9'000'000'001;
// It has nine digits, so it can't equal an account's code. The second inhabitant gets 100000002.
constexpr uint64_t FirstCode = 100'000'001;

// A line of chat put aside while the file is read, to be said after the database change.
struct ChatLine {
  int64_t circleId = 0, userId = 0;
  std::string text;
};

// Takes the rules line by line and remembers the circle that was opened last. Members, settings
// and chat belong to that circle, so its own line must come before them.
class Reader {
public:
  explicit Reader(World& world)
      : players_(world.Get<Players>()), circles_(world.Get<Circles>()), tags_(world.Get<CircleTags>()),
        possessions_(world.Get<Possessions>()) {}

  void Read(const base::TextLine& line) {
    words_ = std::istringstream(std::string(line.text));
    std::string kind;
    words_ >> kind;
    if (kind == "circle") return ReadCircle();
    if (kind == "say") return ReadChat();
    // The role itself is the first word of a member's line. Any other word is taken for a setting,
    // and ReadSetting throws when it doesn't know it.
    if (auto role = base::ParseEnum<MemberHierarchy>(kind)) return ReadMember(*role);
    circles_.Change(circleId_, [&](Circle& circle) { ReadSetting(kind, *circle.Info); });
  }

  std::vector<ChatLine> chat;

private:
  template <class T> T Next() {
    T value;
    if constexpr (std::is_same_v<T, std::string>) {
      // Text with spaces stands in quotes; a single word may do without them.
      words_ >> std::quoted(value);
    } else {
      words_ >> value;
    }
    if (!words_) throw std::invalid_argument("a value is missing");
    return value;
  }

  void ReadChat() {
    // Speakers are found by name, so a member's line must come before what they say.
    auto userId = players_.FindByName(Next<std::string>());
    if (!userId) throw std::invalid_argument("nobody has that name");
    chat.push_back({circleId_, *userId, Next<std::string>()});
  }

  void ReadCircle() {
    auto name = Next<std::string>();
    auto type = base::ParseEnum<CircleType>(Next<std::string>());
    if (!type) throw std::invalid_argument("no such kind of circle");
    // Founded with nobody in it, so the master needs a line like the other members.
    circleId_ = circles_.Found(name, *type, 0);
    circles_.Change(circleId_, [&](Circle& circle) {
      // Each Next takes one word further, so these statements must keep the order of the file:
      // icon, level, first hour, last hour.
      circle.Info->IconId = Next<int64_t>();
      circle.Info->Level = Next<int32_t>();
      circle.Info->ActiveTimeStart = TimeOfDay(Next<int32_t>(), 0);
      circle.Info->ActiveTimeEnd = TimeOfDay(Next<int32_t>(), 0);
    });
  }

  void ReadSetting(const std::string& kind, CircleInfo& info) {
    if (kind == "message") {
      // Each further message line is added below the one before, so "a" and then "b" become two
      // lines.
      info.Message += (info.Message.empty() ? "" : "\n") + Next<std::string>();
    } else if (kind == "tags") {
      // Reads to the end of the line, as the number of tags is open. Unlike Next it knows no
      // quotes, so a space ends a tag.
      for (std::string name; words_ >> name;) tags_.Add(info, name);
    } else if (kind == "strength") {
      info.RequirementValue = Next<int64_t>();
    } else {
      throw std::invalid_argument("no such kind of line: " + kind);
    }
  }

  void ReadMember(MemberHierarchy role) {
    auto name = Next<std::string>();
    if (players_.FindByName(name)) throw std::invalid_argument("the name is taken");
    int64_t userId = FirstUserId + count_;
    // The count rises only here, after the id was made from it, so id and code have the same
    // offset.
    players_.Create(userId, FirstCode + uint64_t(count_++), name, UserGender::None);
    auto iconId = Next<int64_t>(), honorId = Next<int64_t>();
    possessions_.Honor(userId, honorId);
    players_.Change(userId, [&](Player& player) {
      auto& info = *player.Info;
      info.UserKind = UserKind::Player;
      info.ProfileIconId = iconId;
      info.HonorId = info.UserPropertyInfo->HonorId = honorId;
      info.UserPropertyInfo->Rank = Next<int32_t>();
      info.Introduction = Next<std::string>();
    });
    // Comes last, because joining writes the circle into the player's profile, which must exist.
    circles_.Join(circleId_, userId, role);
  }

  Players& players_;
  Circles& circles_;
  CircleTags& tags_;
  Possessions& possessions_;
  std::istringstream words_;
  int64_t circleId_ = 0, count_ = 0;
};

}

void PopulateCircles(World& world) {
  auto& database = world.Get<Database>();
  // The counter appears with the first founding and stays, so a server whose circles have all been
  // dissolved is not filled again.
  if (Shelf<Text, int64_t>(database, "counter").Contains("circle")) return;
  Reader reader(world);
  database.Change([&] {
    base::ForEachLine(world.Rules("Circles.txt"), "Circles.txt",
                      [&](const base::TextLine& line) { reader.Read(line); });
  });
  // Outside the change above, because the chat's lock must be taken before the database's.
  for (auto& line : reader.chat) world.Get<Chat>().SayToCircle(line.userId, line.circleId, line.text);
}

}
