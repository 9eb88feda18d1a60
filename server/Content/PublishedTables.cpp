/*
 * Reads the archive's information file, loads the archive that it names, and then fills the common
 * tables and the server's own from it.
 */
#include "server/Content/PublishedTables.h"

#include "base/Home.h"
#include "core/Master/ArchiveInfo.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/MuastingMasterHolder.h"
#include "server/Content/ServerTables.h"

namespace server {

void OpenPublishedTables(const std::filesystem::path& folder) {
  auto master = folder / "client-master" / "dev";
  auto text = base::ReadFile(master / "master_datum.info");
  auto info =
      Vorn::ArchiveInfo::FromSidecar(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
  if (!info) throw std::runtime_error("The published information file holds nothing");
  Vorn::MuastingMasterHolder::Rubynize();
  Vorn::MuastingMasterHolder::Behaviour->Load((master / info->MasterDatum.Str()).string());
  // Both calls read the archive that is open, so they have to come after Load.
  Vorn::MasterDataCollection::Initialize();
  ServerTables::Initialize();
}

}
