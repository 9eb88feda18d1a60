#include "core/Beit/TypeHelper.h"

namespace BeitLeader {

BeitValue TypeHelper::ReadValue(BeitReader& reader, TypeKey type, BeitTimeOption time) {
  // An item lies like a structure: a size, and that many bytes.
  BeitReader item = reader.ReadStructre();
  BeitValue value;
  ReadInto(item, type, time, value);
  reader.SetOffset(reader.NextOffset());
  return value;
}

std::shared_ptr<DumpObzekt> TypeHelper::DumpValue(BeitReader& reader, TypeKey type, BeitTimeOption time) {
  auto* record = reader.RecordInfo();
  return DumpObzekt::Of(record ? record->Tag : Tag(), ReadValue(reader, type, time));
}

}
