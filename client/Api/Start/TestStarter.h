#pragma once

// Lets a developer's scene start without the title: logs the device's account in, fills the caches, and hands
// control back. It is the title's login without what only a player needs. A call that fails is told and the
// next one is made all the same, so that a scene can be tried against half a server; without the game's data
// nothing can be tried, and the login ends.

#include <functional>

#include "client/Api/Start/DeveloperSettings.h"
#include "client/Api/Start/GameDataDownload.h"
#include "engine/Core/Object.h"

namespace Vorn {

class TestStarter {
public:
  // Lasts over scenes, and the login with it.
  class LoginObject : public engine::Component {
  public:
    // Uses the channel that there is, else one to the development server.
    void StartLogin(std::function<void()> callback);

  private:
    engine::Routine<> Login(std::function<void()> callback);
    engine::Routine<> Steps();
    static void WebApiFailed();

    GameDataDownload gameData_;
  };

  // "Here we go!" Without an account nothing is sent, and `callback` never runs.
  static void はじめるよー(std::function<void()> callback);

private:
  static inline engine::Handle<LoginObject> _loginObject;
};

}
