#pragma once

// A record in a file of its own in the home folder: a picture that carries the sealed record under a tag.
//
//   struct BattleSetting : SaveFile<BattleSetting> {
//     static constexpr SaveFileInfo Info{"btl_settings.png", "BtlSetting"};
//     …
//   };

#include <functional>
#include <optional>
#include <span>
#include <stdexcept>

#include "base/Text.h"
#include "core/Beit/Beit.h"
#include "core/QueltoSharp/Binding/Results.h"

namespace Vorn {

// The bytes of a file were read, and are no picture, seal or record of its kind.
struct BrokenSaveFile : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct SaveFileInfo {
  const char* FileName;
  const char* Tag;

  // Hands the record's bytes to `parse`, unless there is no file or nothing in it. Throws BrokenSaveFile,
  // also when `parse` throws; any other exception says nothing about what the file holds.
  void Read(const std::function<void(const base::List<uint8_t>&)>& parse) const;
  // Throws, and leaves the old file as it is.
  void Write(std::span<const uint8_t> record) const;
  void Remove() const;
};

template <class T> struct SaveFile {
  // None without a file. Throws as SaveFileInfo::Read does.
  static std::optional<T> Load() {
    std::optional<T> record;
    T::Info.Read([&](auto& bytes) { record = Parse(bytes); });
    return record;
  }
  static void Save(const T& record) {
    BeitLeader::BeitWriter writer;
    writer.Write(record);
    writer.Flush(false);
    T::Info.Write(writer.Content());
  }
  static void Remove() { T::Info.Remove(); }

private:
  static T Parse(const base::List<uint8_t>& bytes) {
    BeitLeader::BeitReader reader(bytes);
    reader.AllowMissingField(true);
    auto* info = reader.Read();
    if (!info || !BeitLeader::Has(info->Tag, BeitLeader::Tag::RECORD)) {
      throw BeitLeader::BeitError("RECORD じゃなかった => " +
                                  (info ? QueltoSharp::FlagsText(info->Tag) : ""));
    }
    return reader.ReadClass<T>();
  }
};

}
