#include "engine/Core/Entity.h"

#include "base/TypeName.h"

namespace engine {

NoEntity::NoEntity(const std::type_info& handle)
    : std::logic_error("An empty " + base::TypeName(handle) + " was used") {}

namespace {
std::vector<uint32_t>& FreeSlots() {
  static std::vector<uint32_t> slots;
  return slots;
}
}

// Never freed: handles in static places may outlive everything else.
std::vector<uint32_t>& Entity::Generations() {
  static auto* generations = new std::vector<uint32_t>(1, 1);
  return *generations;
}

Entity::Entity() {
  auto& free = FreeSlots();
  if (free.empty()) {
    slot_ = uint32_t(Generations().size());
    Generations().push_back(1);
  } else {
    slot_ = free.back();
    free.pop_back();
  }
}

Entity::~Entity() {
  ++Generations()[slot_];
  FreeSlots().push_back(slot_);
}

base::Lifeline Entity::Life() {
  if (!life_ && !destroyed_) life_ = std::make_shared<char>();
  return life_;
}

}
