#pragma once

// Brings the game's own data up to date for a login: the archive with the tables, and the list of everything
// else that can be downloaded. The tables are filled on a worker while the login goes on; whoever is about to
// read them waits for that first. Every step throws a LoginFailure when it can't be done.

#include <memory>

#include "client/Api/Start/LoginFailure.h"
#include "core/Master/MasterDatumDownloader.h"

namespace Vorn {

class GameDataDownload {
public:
  // It is a member of the component whose routines await it.
  using KeepsRoutines = void;

  GameDataDownload();
  GameDataDownload(const GameDataDownload&) = delete;
  // Cancels a download that is under way.
  ~GameDataDownload() { downloader_->Dispose(); }

  // Ends when the archive lies here and the tables are being filled.
  engine::Routine<> MasterData(base::Text resourceServer);
  static engine::Routine<> ResourceList();
  static engine::Routine<> WaitForTables();

private:
  enum class Progress { Running, Complete, Failed };

  const std::shared_ptr<MasterDatumDownloader> downloader_ = std::make_shared<MasterDatumDownloader>();
  Progress masterData_ = Progress::Running;
};

}
