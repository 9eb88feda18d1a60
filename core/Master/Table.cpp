/*
 * Fetches a table's record and tests it before its rows are used. Initialize hands the result of
 * LoadTable to InitializeFromBeit, which runs CheckRows over the known columns first, because rows
 * are built only on demand and a malformed value would otherwise turn up late. FindById reports an
 * unknown id through LogMissing.
 */
#include "core/Master/Table.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "core/Master/MasterDatumDownloader.h"

namespace Vorn::detail {

using BeitLeader::BeitReader;
using BeitLeader::Tag;
using BeitLeader::TypeKey;

// A null result is passed on: InitializeFromBeit ignores it, the table stays unfilled, and a later
// Initialize tries again.
base::List<uint8_t> LoadTable(std::string_view container) {
  auto datum = MasterDatumDownloader::Load(container);
  if (datum.IsNull()) base::Log::Error(fmt::format("{}がない!!!!!マスター作れない", container));
  return datum;
}

// Reads the value for its faults only. A text is looked at as if it held records, which copies nothing.
static void TryValue(BeitReader& records, TypeKey type) {
  switch (type) {
  case TypeKey::STRING: records.ReadStructre(); break;
  case TypeKey::INT64: records.ReadInt64(); break;
  case TypeKey::INT32: records.ReadInt32(); break;
  case TypeKey::BOOL: records.ReadBoolean(); break;
  default: records.ReadDateTime(); break;
  }
}

void CheckRows(const base::List<uint8_t>& beitable, std::span<const ColumnForm> columns) {
  BeitReader reader(beitable);
  auto* list = reader.Read();
  if (!list || !Has(list->Tag, Tag::LIST)) return;
  auto rows = reader.ReadList();
  while (rows.Next()) {
    rows.Read([&](BeitReader& row) {
      auto records = row.ReadStructre();
      // Rows are written in the order of their columns, so the next one is found at once.
      std::size_t next = 0;
      for (auto* record = records.Read(); record && record->Tag != Tag::END; record = records.Read()) {
        if (!Has(record->Tag, Tag::NAMED)) throw BeitLeader::BeitError("A column has no name");
        // Counts the columns passed over for this record. With columns id, groupId, weight and a
        // row without groupId, weight passes one column and matches at 2. A full round means an
        // unknown name: it is skipped, and next stands at the same column as before.
        std::size_t tried = 0;
        while (tried < columns.size() && columns[next % columns.size()].name != record->Name) ++next, ++tried;
        if (tried == columns.size()) continue;
        auto type = columns[next++ % columns.size()].type;
        if (record->Tag != Tag::NAMED_RECORD || record->Type != type) {
          throw BeitLeader::BeitError(fmt::format("{} is no {}", record->Name, base::EnumText(type)));
        }
        TryValue(records, type);
      }
    });
  }
}

void LogMissing(std::string_view container, int64_t id) {
  auto table = container.substr(0, container.rfind("Obzekt"));
  base::Log::Error(fmt::format("{}.Read id:{} not found!", table, id));
}

}
