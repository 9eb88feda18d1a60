#include "server/GameServer.h"

#include <chrono>
#include <optional>
#include <system_error>
#include <thread>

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
#include "server/Accounts/Accounts.h"
#include "server/Battles/BattleRooms.h"
#include "server/Circles/Membership.h"
#include "server/Content/PublishedTables.h"
#include "server/Orders/Orders.h"
#include "server/ServerSettings.h"

namespace server {

// A process that has ended is gone a moment before its lock.
static constexpr int MostLockTries = 100;
static constexpr auto LockInterval = std::chrono::milliseconds(10);

GameServer::HomeLock::HomeLock(const std::filesystem::path& home)
    : file_(open((home / "server.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600)) {
  if (file_ < 0) {
    throw std::system_error(errno, std::generic_category(), home.string() + " can't be written");
  }
  std::optional<Vorn::ServerAddress> running;
  for (int tries = 0; tries < MostLockTries; ++tries) {
    if (flock(file_, LOCK_EX | LOCK_NB) == 0) return;
    running = Vorn::ServerAddress::Read(home / "server.address");
    if (!running || running->IsRunning()) break;
    std::this_thread::sleep_for(LockInterval);
  }
  close(file_);
  throw HomeIsTaken(fmt::format("The server of {} already runs{} and goes on serving.", home.string(),
                                running ? fmt::format(" as process {}", running->ProcessId) : ""));
}

GameServer::HomeLock::~HomeLock() { close(file_); }

static std::string MakeControlKey() {
  uint8_t bytes[16];
  base::SecureRandom(bytes);
  return fmt::format("{:02x}", fmt::join(bytes, ""));
}

// The folder from the settings, if there is one, or the packed one of that name.
static std::filesystem::path FolderOr(const base::Text& folder, const char* name) {
  if (std::filesystem::is_directory(folder.Str())) return folder.Str();
  if (!folder.empty()) Vorn::Settings::Tell({fmt::format("[Server] names {}, which is no folder", folder)});
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content" / name;
}

GameServer::GameServer(const std::filesystem::path& home)
    : lock_(home), identity_(Identity::LoadOrMake(home)),
      world_(FolderOr(Vorn::Settings::Of<ServerSettings>().RulesFolder, "rules")) {
  auto file = home / "server.address";
  // Players who are still there find a restarted server where it was.
  auto last = Vorn::ServerAddress::Read(file).value_or(Vorn::ServerAddress{});
  Vorn::ServerAddress address{.Host = "127.0.0.1",
                              .ProcessId = getpid(),
                              .ControlKey = MakeControlKey(),
                              .Certificate = identity_.certificate};

  auto& settings = Vorn::Settings::Of<ServerSettings>();
  auto content = FolderOr(settings.ContentFolder, "server");
  try {
    OpenPublishedTables(content);
  } catch (...) {
    // Accounts can still be made and opened; that is all that some tools need.
    base::Log::CurrentException("opening the packed content; players will own nothing");
  }

  world_.Add<Database>(home / "server.db");
  // Made before the subjects, so that they outlive them.
  auto& services = world_.Get<Services>();
  auto& hubs = world_.Get<Hubs>();
  auto& accounts = world_.Get<Accounts>();
  // An open game keeps the prices that it has read, and not every purchase names its price. So sessions end
  // when the server comes back with others.
  auto prices = world_.Rules("Shop.txt") + world_.Rules("Gachas.txt");
  auto& gate =
      world_.Add<Gate>(identity_.key + prices, [&](auto& mark) { return accounts.FindUserBySession(mark); });

  content_ = std::make_unique<ContentServer>(content, last.ContentPort);
  address.ContentPort = content_->Port();
  RegisterAccounts(services, accounts, gate,
                   {.requiredVersion = settings.RequiredVersion,
                    .apiServer = address.Host,
                    .resourceServer = content_->Address(),
                    .resourceUrl = content_->Address()});
  accounts.sessionEnded = [&](int64_t userId) { hubs.CheckSessions(userId); };
  AddOrders();
  RegisterSubjects(world_);
  PopulateCircles(world_);

  auto& orders = world_.Get<Orders>();
  listener_ = std::make_unique<Listener>(identity_, last.Port,
                                         Answers{gate, services, hubs, world_.Get<OrderedFailures>(),
                                                 address.ControlKey,
                                                 [&](auto& order) { return orders.Obey(order); }});
  address.Port = listener_->Port();
  address.Write(file);
  base::Log::Info(fmt::format("The game server listens on {}:{}", address.Host, address.Port));
}

GameServer::~GameServer() {
  try {
    world_.Get<BattleRooms>().PrepareEnd();
  } catch (...) {
    base::Log::CurrentException("ending the battles that players have left");
  }
}

void GameServer::AddOrders() {
  auto& orders = world_.Get<Orders>();
  auto times = [](Order& order) { return order.IsOver() ? 1 : int32_t(order.Number()); };
  orders.Add("stop", [this](Order& order) {
    order.answer = "stopping";
    order.afterwards = [this] { stop_.Set(); };
  });
  orders.Add("fail", [times, &failures = world_.Get<OrderedFailures>()](Order& order) {
    auto method = order.Word();
    Vorn::RpcStatus status{.Code = int32_t(order.Number()), .Detail = order.Word()};
    failures.Order(method, std::move(status), times(order));
    order.answer = "will fail";
  });
  orders.Add("delay", [&failures = world_.Get<OrderedFailures>()](Order& order) {
    auto method = order.Word();
    auto span = base::TimeSpan::FromSeconds(order.Real());
    failures.Delay(method, {span, span}, 1);
  });
  orders.Add("lag", [&failures = world_.Get<OrderedFailures>()](Order& order) {
    auto method = order.Word();
    if (method == "off") return failures.EndDelays();
    auto readWait = [&] {
      auto least = base::TimeSpan::FromSeconds(order.Real());
      return OrderedFailures::Wait{least, base::TimeSpan::FromSeconds(order.Real())};
    };
    auto in = readWait(), out = readWait();
    failures.Delay(method, in, OrderedFailures::Always);
    failures.Delay(method + "/reply", out, OrderedFailures::Always);
  });
  orders.Add("cut", [this, times](Order& order) {
    auto fileName = order.Word();
    content_->Cut(fileName, times(order));
    order.answer = "will be damaged";
  });
  orders.Add("alter", [this, times](Order& order) {
    auto fileName = order.Word();
    content_->Alter(fileName, times(order));
    order.answer = "will be damaged";
  });
}

}
