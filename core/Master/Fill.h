#pragma once

#include <vector>

#include "core/Beit/BeitWriter.h"
#include "core/Master/Table.h"

namespace Vorn {

// Fills a table with rows made in memory, on the way that stored ones take:
//
//   Fill(MasterDataCollection::itemMaster, {{.id = 1, .name = "鍵"}, {.id = 2, .name = "傘"}});
template <class Container>
void Fill(MasterTable<Container>& table, const std::vector<typename Container::Obzekt>& rows) {
  BeitLeader::BeitWriter writer;
  writer.WritList(rows);
  writer.Flush();
  auto content = writer.Content();
  table.InitializeFromBeit({content.begin(), content.end()});
}

}
