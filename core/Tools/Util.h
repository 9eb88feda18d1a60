#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Format.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "core/Beit/Beit.h"
#include "core/QueltoSharp/Library.h"
#include "core/Tools/Assets/MuastLoader.h"

namespace Vorn {

// Chance, tables that come with the program, layers, line breaks, and whom to trust.
class Util {
public:
  // Both ends included. Throws std::invalid_argument when they are the wrong way round.
  static int32_t Rand(int32_t min, int32_t max) { return int32_t(Whole(min, max)); }

  // Any of them; a default value out of nothing.
  template <class T> static T ListRand(const std::vector<T>& list) {
    if (!list.empty()) return list[std::size_t(Whole(0, int64_t(list.size()) - 1))];
    base::Log::Error("Util.ListRand list.Count == 0");
    return T{};
  }

  // Any of the items, each as likely as its weight says; a default value when none has any.
  template <class T>
  static T Gacha(const std::vector<std::pair<T, int32_t>>& parts, std::string_view debugText = "") {
    int64_t total = 0;
    for (auto& part : parts) total += part.second;
    int64_t r = total ? Whole(1, total) : 0;
    for (auto& part : parts) {
      if (total && (r -= part.second) <= 0) return part.first;
    }
    base::Log::Error("Util.Gacha is no element return / " + std::string(debugText));
    return T{};
  }

  // A table with a row class Obzekt and a list Obzekts, out of the tracks' "Independent/Obzekts". Throws
  // QueltoTowerMansionException when there is no such table, or it holds no list.
  template <class T> static std::shared_ptr<T> LoadObzectFromBeit(const std::string& name) {
    auto stream = MuastLoader::GetIndependentStream("Independent/Obzekts/" + name + ".beit");
    BeitLeader::BeitReader reader(*stream);
    auto* record = reader.Read();
    if (!record || !Has(record->Tag, BeitLeader::Tag::LIST)) {
      throw QueltoSharp::QueltoTowerMansionException(
          base::Format("{0}: データムがおかしい => {1}", name, record ? record->Tag : BeitLeader::Tag::END));
    }
    auto table = std::make_shared<T>();
    table->Obzekts = reader.ReadList().template ToList<typename T::Obzekt>();
    return table;
  }

  // All that is left in the stream. Throws IOException when it fails on the way.
  static base::List<uint8_t> ReadFileToArray(base::Stream& input) { return base::ReadToEnd(input); }

  // Puts a scene object on that layer, and unless told otherwise all that hangs below it. None is ignored.
  template <class Object>
  static void SetLayer(Object* object, int32_t layerNo, bool needSetChildrens = true) {
    if (!object) return;
    object->layer = layerNo;
    object->NoteChange();
    if (!needSetChildrens) return;
    for (auto* child : object->Children()) SetLayer(child, layerNo);
  }

  // Lines of `insertCnt` characters. Throws std::invalid_argument for less than one.
  static std::string InsertCR(std::string_view text, int32_t insertCnt);

  // The certificates that a game server's must lead to, as PEM: the file that RootCertificates names in
  // section Wire of the settings. Without that setting none, which leaves it to this system's. Throws when
  // the file can't be read.
  static std::string RootCertificate();

private:
  static int64_t Whole(int64_t min, int64_t max);
};

}
