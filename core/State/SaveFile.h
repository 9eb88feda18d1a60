#pragma once

// A record in a file of its own in the home folder: a picture that carries the sealed record under a tag.
//
//   struct BattleSetting : SaveFile<BattleSetting> {
//     static constexpr SaveFileInfo Info{"btl_settings.png", "BtlSetting"};
//     …
//   };

#include <optional>
#include <span>

#include "base/Text.h"
#include "core/Beit/Beit.h"
#include "core/QueltoSharp/Results.h"

namespace Vorn {

struct SaveFileInfo {
  const char* FileName;
  const char* Tag;

  // Absent without a file. Throws std::system_error when there is one that can't be read, and another
  // exception when what it holds is broken.
  base::List<uint8_t> Read() const;
  // Throws, and leaves the old file as it is.
  void Write(std::span<const uint8_t> record) const;
  void Remove() const;
};

template <class T> struct SaveFile {
  // None without a file. Throws as SaveFileInfo::Read does.
  static std::optional<T> Load() {
    auto record = T::Info.Read();
    if (record.IsNull()) return std::nullopt;
    BeitLeader::BeitReader reader(record);
    reader.AllowMissingField(true);
    auto* info = reader.Read();
    if (!info || !BeitLeader::Has(info->Tag, BeitLeader::Tag::RECORD)) {
      throw BeitLeader::BeitError("RECORD じゃなかった => " +
                                  (info ? QueltoSharp::FlagsText(info->Tag) : ""));
    }
    return reader.ReadClass<T>();
  }
  static void Save(const T& record) {
    BeitLeader::BeitWriter writer;
    writer.Write(record);
    writer.Flush(false);
    T::Info.Write(writer.Content());
  }
  static void Remove() { T::Info.Remove(); }
};

}
