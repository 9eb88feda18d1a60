/*
 * Fills a table of strings by id from a tagged byte stream and keeps one shared copy behind a
 * mutex. CreateInstance makes that copy, Load opens the entry, and LoadBeit walks its records
 * until the end tag.
 */
#include "core/Tools/Localisation/GlobalStringTable.h"

#include <mutex>

#include "core/Beit/Beit.h"
#include "core/QueltoSharp/Library.h"
#include "core/Tools/Assets/MuastLoader.h"

namespace ﾛｹﾞーﾙ {
namespace {

std::mutex sharedMutex;
std::shared_ptr<GlobalStringTable> shared;

}

std::shared_ptr<GlobalStringTable> GlobalStringTable::ぉ() {
  std::lock_guard lock(sharedMutex);
  return shared;
}

void GlobalStringTable::CreateInstance() {
  std::lock_guard lock(sharedMutex);
  if (shared) return;
  shared = std::make_shared<GlobalStringTable>();
  // Runs under the lock, so ぉ() waits while the table is being filled.
  shared->Load();
}

void GlobalStringTable::Load() {
  std::unique_ptr<Vorn::MuaStream> stream;
  try {
    stream = Vorn::MuastLoader::GetIndependentStream("Independent/StringTable.beit");
  } catch (const QueltoSharp::QueltoTowerMansionException&) {
    // Only a failure to open the entry ends quietly here; errors from LoadBeit go on to the
    // caller.
    return;
  }
  LoadBeit(base::ReadToEnd(*stream));
}

void GlobalStringTable::LoadBeit(std::span<const uint8_t> beit) {
  BeitLeader::BeitReader reader(beit);
  while (auto* record = reader.Read()) {
    if (Has(record->Tag, BeitLeader::Tag::END)) break;
    if (record->Name == "Sequence") {
      sequence_ = reader.ReadInt32();
    } else if (record->Name == "StringContent") {
      for (auto& content : reader.ReadList().ToList<StringContent>()) StringsById.Add(content.Id, content);
    }
  }
}

}
