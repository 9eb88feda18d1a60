#include "server/World.h"

#include <stdexcept>

#include "base/Home.h"
#include "base/Log.h"
#include "base/TypeName.h"

namespace server {

World::~World() {
  while (!parts_.empty()) parts_.pop_back();
}

std::string World::Rules(const std::string& fileName) const {
  if (std::filesystem::exists(rules_ / fileName)) return base::ReadFile(rules_ / fileName);
  base::Log::Warn("The packed content has no " + fileName);
  return "";
}

void* World::Find(std::type_index type) const {
  for (auto& part : parts_) {
    if (part.type == type) return part.object.get();
  }
  return nullptr;
}

void World::ThrowMissing(const std::type_info& type) {
  throw std::logic_error(base::TypeName(type) + " was asked for before it was added to the world");
}

}
