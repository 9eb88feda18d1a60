#include "tests/server/Fixture.h"

#include <filesystem>

#include "base/Home.h"

server::Identity LocalServer::SharedIdentity() {
  static const auto identity = server::Identity::LoadOrMake(base::Home::Path());
  return identity;
}
