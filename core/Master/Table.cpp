#include "core/Master/Table.h"

#include <fmt/format.h>

#include "base/Log.h"
#include "core/Master/MasterDatumDownloader.h"

namespace Vorn::detail {

using BeitLeader::BeitReader;

base::List<uint8_t> LoadTable(std::string_view container) {
  auto datum = MasterDatumDownloader::Load(container);
  if (datum.IsNull()) base::Log::Error(fmt::format("{}がない!!!!!マスター作れない", container));
  return datum;
}

void CheckRows(const base::List<uint8_t>& beitable) {
  BeitReader reader(beitable);
  auto* record = reader.Read();
  if (!record || !Has(record->Tag, BeitLeader::Tag::LIST)) return;
  auto rows = reader.ReadList();
  while (rows.Next()) {
    rows.Read([](BeitReader& row) {
      auto columns = row.ReadStructre();
      while (auto* column = columns.Read()) {
        // Only texts carry a length of their own.
        if (column->Type == BeitLeader::TypeKey::STRING) columns.ReadString();
      }
    });
  }
}

void LogMissing(std::string_view container, int64_t id) {
  auto table = container.substr(0, container.rfind("Obzekt"));
  base::Log::Error(fmt::format("{}.Read id:{} not found!", table, id));
}

}
