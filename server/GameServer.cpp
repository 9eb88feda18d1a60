#include "server/GameServer.h"

#include <iomanip>
#include <sstream>
#include <system_error>

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include "base/Clock.h"
#include "base/Home.h"
#include "base/Log.h"
#include "base/Random.h"
#include "core/Tools/Settings.h"
#include "core/Wire/ServerAddress.h"
#include "server/Badges/Badges.h"
#include "server/Content/PublishedTables.h"
#include "server/ServerSettings.h"

namespace server {

GameServer::HomeLock::HomeLock(const std::filesystem::path& home)
    : file_(open((home / "server.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
  if (file_ < 0) {
    throw std::system_error(errno, std::generic_category(), home.string() + " can't be written");
  }
  if (flock(file_, LOCK_EX | LOCK_NB) == 0) return;
  close(file_);
  throw HomeIsTaken("Another server runs in " + home.string());
}

GameServer::HomeLock::~HomeLock() { close(file_); }

static std::string MakeControlKey() {
  uint8_t bytes[16];
  base::SecureRandom(bytes);
  return fmt::format("{:02x}", fmt::join(bytes, ""));
}

// The folder from the settings, or the packed one of that name.
static std::filesystem::path FolderOr(const base::Text& folder, const char* name) {
  if (!folder.empty()) return folder.Str();
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content" / name;
}

GameServer::GameServer(const std::filesystem::path& home)
    : lock_(home), identity_(Identity::LoadOrMake(home)), database_(home / "server.db") {
  auto file = home / "server.address";
  // Players who are still there find a restarted server where it was.
  auto last = Vorn::ServerAddress::Read(file).value_or(Vorn::ServerAddress{});
  Vorn::ServerAddress address{.Host = "127.0.0.1",
                              .ProcessId = getpid(),
                              .ControlKey = MakeControlKey(),
                              .Certificate = identity_.certificate};

  auto& settings = Vorn::Settings::Of<ServerSettings>();
  auto content = FolderOr(settings.ContentFolder, "server");
  OpenWorld(content, FolderOr(settings.RulesFolder, "rules"));

  content_ = std::make_unique<ContentServer>(content, last.ContentPort);
  address.ContentPort = content_->Port();
  RegisterAccounts(services_, accounts_, gate_,
                   {.requiredVersion = settings.RequiredVersion,
                    .apiServer = address.Host,
                    .resourceServer = content_->Address(),
                    .resourceUrl = content_->Address()});
  accounts_.sessionEnded = [this](int64_t userId) { hubs_.CheckSessions(userId); };
  RegisterPlayers(services_, players_);
  RegisterCards(services_, possessions_, players_);
  RegisterBelongings(services_, possessions_, players_);
  RegisterCircles(services_, circles_, players_);
  RegisterLoginBonuses(services_, loginBonuses_);
  RegisterBanners(services_, banners_);
  RegisterRelations(services_, relations_);
  RegisterChat(hubs_, chat_);
  RegisterBadges(services_, chat_, circles_, raids_);
  RegisterBattles(hubs_, battleRooms_);
  RegisterRaids(hubs_, raidWatch_, raids_, circles_);
  RegisterCheckin(services_, seasons_, possessions_);

  listener_ = std::make_unique<Listener>(identity_, last.Port,
                                         Answers{gate_, services_, hubs_, trouble_, address.ControlKey,
                                                 [this](auto& order) { return Obey(order); }});
  address.Port = listener_->Port();
  address.Write(file);
  base::Log::Info(fmt::format("The game server listens on {}:{}", address.Host, address.Port));
}

GameServer::~GameServer() = default;

void GameServer::OpenWorld(const std::filesystem::path& content, const std::filesystem::path& rules) {
  NewPlayer newPlayer;
  try {
    OpenPublishedTables(content);
    newPlayer = NewPlayer::Read(base::ReadFile(rules / "NewPlayer.txt"));
    banners_.Read(base::ReadFile(rules / "Banners.txt"));
  } catch (...) {
    base::Log::CurrentException("opening the packed content; players will own nothing");
  }
  players_.created = [this, newPlayer](int64_t userId) {
    possessions_.Begin(userId, newPlayer);
    circles_.Welcome(userId);
  };
}

std::string GameServer::Obey(const std::string& order) {
  std::istringstream words(order);
  std::string verb;
  words >> verb;
  if (verb == "stop") {
    stop_.Set();
    return "stopping";
  }
  if (verb == "speed") {
    double factor = -1;
    if (words >> factor && factor >= 0) {
      base::Clock::SetSpeed(factor);
      return "time passes";
    }
  }
  if (verb == "fail") {
    std::string method;
    Vorn::RpcStatus status;
    int32_t times = 1;
    if (words >> method >> status.Code >> std::quoted(status.Detail)) {
      words >> times;
      trouble_.Order(method, std::move(status), words ? times : 1);
      return "will fail";
    }
  }
  if (verb == "cut" || verb == "alter") {
    std::string fileName;
    int32_t times = 1;
    if (words >> fileName) {
      if (!(words >> times)) times = 1;
      verb == "cut" ? content_->Cut(fileName, times) : content_->Alter(fileName, times);
      return "will be damaged";
    }
  }
  throw Refusal(InvalidArgument, "There is no such order: " + order);
}

}
