#pragma once

// All subjects of the server, each made once, when it is first asked for. A subject is a folder with a
// Register.cpp, which CMake finds:
//
//   class Gachas {
//   public:
//     explicit Gachas(World& world) : possessions_(world.Get<Possessions>()) {}
//   };
//   void RegisterGacha(World& world) {
//     auto& gachas = world.Get<Gachas>();
//     world.Get<Services>().On(IGachaService::RollGachaAsync, [&](const Caller& caller, …) { … });
//   }
//
// Everything is made while the server starts, on one thread, and is destroyed in the opposite order. Handlers
// keep references and don't ask the world for what is new.

#include <filesystem>
#include <memory>
#include <string>
#include <type_traits>
#include <typeindex>
#include <vector>

namespace server {

class World {
public:
  // `rules` is the folder of the files that only the server reads (content/server).
  explicit World(std::filesystem::path rules = {}) : rules_(std::move(rules)) {}
  ~World();
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  // Makes T(World&), or T() where that is all it has.
  template <class T> T& Get() {
    if (void* found = Find(typeid(T))) return *static_cast<T*>(found);
    if constexpr (std::is_constructible_v<T, World&>) {
      return Add<T>(*this);
    } else if constexpr (std::is_default_constructible_v<T>) {
      return Add<T>();
    } else {
      ThrowMissing(typeid(T));
    }
  }
  // For what needs other arguments, before anybody asks for it.
  template <class T, class... Args> T& Add(Args&&... args) {
    auto made = std::make_shared<T>(std::forward<Args>(args)...);
    parts_.push_back({typeid(T), made});
    return *made;
  }

  // The text of a file of content/server. Empty when it is missing, which is logged: without content,
  // accounts can still be made and opened.
  std::string Rules(const std::string& fileName) const;

private:
  struct Part {
    std::type_index type;
    std::shared_ptr<void> object;
  };
  void* Find(std::type_index type) const;
  [[noreturn]] static void ThrowMissing(const std::type_info& type);

  std::filesystem::path rules_;
  std::vector<Part> parts_;
};

// Calls the Register function of every subject; CMake generates it.
void RegisterSubjects(World& world);

}
