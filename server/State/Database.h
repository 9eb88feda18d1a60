#pragma once

// Everything that the server must not forget, in one file. Records lie on shelves, each under its key:
//
//   Shelf<int64_t, Player> players{database, "player"};
//   database.Change([&] {
//     auto player = players.Find(userId);
//     player->Gems->BalancePoint += 10;
//     players.Put(userId, *player);
//   });
//
// A record is stored as it would travel, so its member list is all that it needs, and members that are added
// at the end of the list later are empty in what was stored before. Changes run one after another. What a
// change has done is kept when it returns, whatever happens to the process then; if it throws, nothing of it
// is.

#include <cstdint>
#include <filesystem>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "core/QueltoSharp/SQHeavy.h"
#include "core/Shared/Forms.h"
#include "core/Shared/Pack.h"

namespace server {

// Tells the player which file it is and what can be done.
struct DamagedDatabase : std::runtime_error {
  DamagedDatabase(const std::filesystem::path& file, std::string_view damage);
};

class Database {
public:
  // Throws DamagedDatabase when the file, or its folder, can't be read as one.
  explicit Database(const std::filesystem::path& file);

  // Runs `work`, which returns what this returns. A change within a change is part of it.
  template <class Work> auto Change(Work&& work) {
    Turn turn(*this);
    if constexpr (std::is_void_v<decltype(work())>) {
      work();
      turn.Keep();
    } else {
      auto result = work();
      turn.Keep();
      return result;
    }
  }

  // Runs `work`, which returns what this returns. Nothing changes meanwhile, so all that it finds belongs
  // together.
  template <class Work> auto Read(Work&& work) {
    Hold hold(*this);
    return work();
  }

  // Whether this thread is within a change or a read, of any database.
  static bool IsHeld() { return holds_ > 0; }

  std::optional<std::string> Find(std::string_view shelf, std::string_view key);
  std::vector<std::string> All(std::string_view shelf);
  void Put(std::string_view shelf, std::string_view key, std::string_view record);
  void Remove(std::string_view shelf, std::string_view key);

  const std::filesystem::path path;
  // Of all records that have a shelf. A test watches over them, since stored records must stay readable.
  VORN::Forms forms;

private:
  // Keeps other threads out of the database.
  class Hold {
  public:
    explicit Hold(Database& database) : lock_(database.mutex_) { ++holds_; }
    ~Hold() { --holds_; }

  private:
    std::lock_guard<std::recursive_mutex> lock_;
  };
  // Holds the database for one thread, and undoes what is not kept.
  class Turn {
  public:
    explicit Turn(Database& database);
    ~Turn();
    void Keep();

  private:
    Database& database_;
    const Hold hold_;
    const bool isOutermost_;
    bool isKept_ = false;
  };

  void Open();
  template <class Work> auto Run(const Work& work);
  static std::string PlaceOf(std::string_view shelf, std::string_view key);
  void Remember(std::string place, std::optional<std::string> record);
  void RememberChange(std::string place, std::optional<std::string> record);

  static inline thread_local int holds_ = 0;
  std::recursive_mutex mutex_;
  // What was read or written lately, so that reading mostly costs a look-up. Absent records are remembered
  // too.
  std::unordered_map<std::string, std::optional<std::string>> recent_;
  size_t recentBytes_ = 0;
  bool isChanging_ = false;
  // What the running change has written: if it is undone, only that is forgotten.
  std::vector<std::string> changed_;
  QueltoSharp::SQHeavy file_;
  std::optional<QueltoSharp::SQHeavyStatement> find_, all_, put_, remove_;
};

// One kind of record under one kind of key: numbers or texts.
template <class Key, class Record> class Shelf {
public:
  Shelf(Database& database, std::string name) : database_(database), name_(std::move(name)) {
    database_.Read([this] { database_.forms.AddShelf<Key, Record>(name_); });
  }

  std::optional<Record> Find(const Key& key) const {
    auto bytes = database_.Find(name_, VORN::Pack(key));
    return bytes ? std::optional(Unpack(*bytes)) : std::nullopt;
  }
  // In no order. Reads the file each time.
  std::vector<Record> All() const {
    std::vector<Record> records;
    for (auto& bytes : database_.All(name_)) records.push_back(Unpack(bytes));
    return records;
  }
  bool Contains(const Key& key) const { return database_.Find(name_, VORN::Pack(key)).has_value(); }
  void Put(const Key& key, const Record& record) {
    database_.Put(name_, VORN::Pack(key), VORN::Pack(record));
  }
  void Remove(const Key& key) { database_.Remove(name_, VORN::Pack(key)); }

private:
  Record Unpack(std::string_view bytes) const {
    try {
      return VORN::Unpack<Record>(bytes);
    } catch (const VORN::PackError& error) {
      throw DamagedDatabase(database_.path, name_ + ": " + error.what());
    }
  }

  Database& database_;
  const std::string name_;
};

}
