#pragma once

#include "core/Beit/BeitConvert.h"
#include "core/Master/Table.h"

namespace Vorn {

// Fills a table with rows made in memory, on the way that stored ones take:
//
//   Fill(MasterDataCollection::itemMaster, {{.id = 1, .name = "鍵"}, {.id = 2, .name = "傘"}});
template <class Container>
void Fill(MasterTable<Container>& table, const base::List<typename Container::Obzekt>& rows) {
  table.InitializeFromBeit(BeitLeader::BeitConvert::SerializeObzekt(rows));
}

}
