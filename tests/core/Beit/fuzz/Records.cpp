// Any bytes, read by a class that holds every type, by a lazy list, and by whatever the bytes themselves say
// they are.

#include "core/Beit/LazyList.h"
#include "core/Beit/TypeHelper.h"
#include "tests/core/Beit/Everything.h"

using namespace BeitLeader;

namespace {

// Look and Walk call each other, since a value can hold records and a record holds a value.
void Walk(BeitReader& reader);

void Look(BeitValue value) {
  if (auto* records = std::get_if<BeitReader>(&value)) Walk(*records);
  // A class is tried as Everything, whatever wrote it.
  if (auto* object = std::get_if<ClassReader>(&value)) object->ReadClass<Everything>();
  if (auto* list = std::get_if<ListReader>(&value)) {
    // Items are decoded by the type that the list's record claims, so the bytes and not the caller
    // choose the path.
    TypeKey type = list->RecordInfo().Type;
    auto decode = [&](BeitReader& item) { return TypeHelper::ReadValue(item, type); };
    for (auto& item : list->GetEnumerator<BeitValue>(decode)) Look(item);
  }
  if (auto* array = std::get_if<ArrayReader>(&value)) {
    while (array->Next()) Look(array->Read());
  }
  if (auto* map = std::get_if<DictionaryReader>(&value)) {
    while (map->Next()) {
      auto [key, item] = map->Read();
      Look(key), Look(item);
    }
  }
}

void Walk(BeitReader& reader) {
  while (auto* record = reader.Read()) {
    if (record->Tag == Tag::END) continue;
    // Has looks for a flag within the tag, so the order counts: a tag with LIST in it isn't tried
    // as an array or dictionary.
    if (Has(record->Tag, Tag::LIST)) {
      Look(reader.ReadList());
    } else if (Has(record->Tag, Tag::ARRAY)) {
      Look(reader.ReadArray());
    } else if (Has(record->Tag, Tag::DICTIONARY)) {
      Look(reader.ReadDictionary());
    } else {
      Look(reader.ReadValue());
    }
  }
}

// BeitError is the proper answer to bad bytes. Other exceptions get through and end the run.
template <class Read> void Try(Read read) {
  try {
    read();
  } catch (const BeitError&) {
  }
}

}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  std::span<const uint8_t> bytes(data, size);
  // Three separate tries, so a refusal in one doesn't keep the same bytes from the others.
  Try([&] {
    BeitReader reader(bytes);
    Walk(reader);
  });
  Try([&] {
    auto object = BeitConvert::DeserializeObzekt<Everything>(bytes);
    if (!object) return;
    // What could be read can be written, and then reads the same.
    auto again = BeitConvert::SerializeObzekt(*object);
    // Compares bytes, as Everything has no equality of its own.
    if (BeitConvert::SerializeObzekt(*BeitConvert::DeserializeObzekt<Everything>(again)) != again)
      std::abort();
  });
  Try([&] {
    auto list = LazyList<Everything>::Open(List<uint8_t>(bytes.begin(), bytes.end()), true);
    if (!list) return;
    // Both ways into the list are tried: one field by itself, then row by row.
    list->Column(&Everything::id);
    for (size_t i = 0; i < list->size(); ++i) (*list)[i];
  });
  return 0;
}
