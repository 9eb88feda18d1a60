#pragma once

#include <filesystem>

#include "core/QueltoSharp/Streams/UltraQueltoStream.h"
#include "core/Tools/Http/QueltoHttpBuffer.h"

namespace ツール {

// "Files controller"
struct ﾌｧｲﾙｽﾞｺﾝﾄﾛーﾗー {
  // "All" of a file. Throws FileNotFoundException, and IOException when reading fails.
  static QueltoHttpBuffer 全部(const std::filesystem::path& path) {
    auto file = QueltoSharp::UltraQueltoStream::OpenRead(path);
    QueltoHttpBuffer buffer;
    buffer.Append(base::ReadToEnd(*file));
    return buffer;
  }
};

}
