/*
 * Keeps one program-wide map from names to the functions that open them; registering a name again
 * replaces its opener, and Open passes the subject on to it.
 */
#include "client/Common/Navigation/Destinations.h"

#include <map>

#include "base/Log.h"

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

void Destinations::Open(const std::string& name, const base::Any& subject) {
  if (auto found = openers.find(name); found != openers.end()) return found->second(subject);
  base::Log::Mistake("There is no destination " + name);
}

}
