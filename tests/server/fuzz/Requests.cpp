#include "base/Log.h"
#include "server/Battles/BattleRooms.h"
#include "tests/server/SmallWorld.h"

using namespace VORN;

namespace {

struct Peer : server::HubPeer {
  using HubPeer::HubPeer;
  void Send(std::string) override {}
  void Disconnect() override {}
};

// The whole server but its sockets, with one player in it.
struct Everything : WorldServer {
  server::Relations relations{database, players};
  server::Chat chat{database, players, circles, relations, possessions};
  server::Seasons seasons{database};
  server::Raids raids{database, players, seasons};
  server::RaidWatch watch{raids, circles};
  server::BattleRooms rooms{database, players, circles, possessions, raids, watch, chat};

  Everything() {
    base::Log::SetLevel(base::LogLevel(int(base::LogLevel::Error) + 1));
    accounts.Create(std::string(36, 'u'), "みさき", UserGender::Man);
    circles.Welcome(1);
    RegisterRelations(services, relations);
    RegisterChat(hubs, chat);
    RegisterBattles(hubs, rooms);
  }
};

}

// Whatever a client sends, it gets a status, and the server stands. The first byte chooses where it goes.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static auto& server = *new Everything;
  static const auto peer = std::make_shared<Peer>(server::Caller{1, {}});
  static const server::Hub* const hubs[] = {server.hubs.Find("IChatHub"),
                                            server.hubs.Find("IMultiBattleHub")};
  static const std::string paths[] = {"/IRegistrationService/CreateAccountAsync",
                                      "/IRegistrationService/ExecuteInheritedPassword",
                                      "/IAuthenticationService/CreateAccessTokenAsync",
                                      "/IUserService/UpdateProfileActiveTimeAsync",
                                      "/IUserService/UpdateProfileIntroductionAsync",
                                      "/IUserService/GetUserByNameAsync",
                                      "/ICardService/SaveDeck",
                                      "/ICharacterService/SetSkinAsync",
                                      "/IDirectMessageSettingService/UpdateRelationAsync"};
  if (size == 0) return 0;
  std::string_view body(reinterpret_cast<const char*>(data) + 1, size - 1);
  size_t target = data[0] % (std::size(paths) + std::size(hubs));
  try {
    if (target < std::size(paths)) {
      server.services.Answer(paths[target], {1, {}}, body);
    } else {
      hubs[target - std::size(paths)]->Answer(*peer, body, server.trouble);
    }
  } catch (...) {
    server::SortFailure("fuzz");
  }
  return 0;
}
