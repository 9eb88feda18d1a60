#include "client/Common/Navigation/Destinations.h"

#include <map>

#include "client/Common/Navigation/ToSceneController.h"

namespace Vorn {

namespace {

std::map<std::string, Destinations::Opener> openers;

}

void Destinations::Register(const std::string& name, Opener opener) {
  if (opener) {
    openers[name] = std::move(opener);
  } else {
    openers.erase(name);
  }
}

bool Destinations::Exists(const std::string& name) {
  return openers.contains(name) || ToSceneController::Exists(name);
}

void Destinations::Open(const std::string& name, const base::Any& subject) {
  if (auto found = openers.find(name); found != openers.end()) found->second(subject);
}

}
