#include "core/Beit/DumpObzekt.h"

#include <utility>

namespace BeitLeader {

std::shared_ptr<DumpObzekt> DumpObzekt::Of(::BeitLeader::Tag tag, BeitValue value) {
  if (auto* array = std::get_if<ArrayReader>(&value)) return array->Dump();
  if (auto* list = std::get_if<ListReader>(&value)) return list->Dump();
  if (auto* dictionary = std::get_if<DictionaryReader>(&value)) return dictionary->Dump();
  return std::make_shared<DumpObzekt>(DumpObzekt{.Tag = tag, .Value = std::move(value)});
}

}
