/*
 * Runs each load of the game tables as a task, chained behind the one before.
 */
#include "client/Api/Start/MasterDataLoad.h"

#include <filesystem>

#include "base/Log.h"
#include "core/Master/MasterDataCollection.h"
#include "core/Master/MuastingMasterHolder.h"
#include "core/Tools/Debug/DebugStopWatch.h"

namespace Vorn {

static bool Fill(const std::string& archive) {
  auto timing = BenchMark::New("MasterDataCollection.Initialize()");
  try {
    MuastingMasterHolder::Rubynize();
    MuastingMasterHolder::Behaviour->Load(archive);
    MasterDataCollection::Initialize();
    return true;
  } catch (...) {
    base::Log::CurrentException("filling the game tables");
    std::error_code error;
    // With an error code this doesn't throw, so a failed deletion still ends in false.
    std::filesystem::remove(archive, error);
    return false;
  }
}

void MasterDataLoad::Begin(std::string archive) {
  // The lambda copies the earlier task before load_ is replaced, and waits for it so that two
  // loads never overlap.
  load_ = base::Run([last = load_, archive = std::move(archive)] {
    if (!last.IsEmpty()) last.Wait();
    return Fill(archive);
  });
}

engine::Routine<bool> MasterDataLoad::Wait() {
  if (load_.IsEmpty()) co_return false;
  co_return co_await load_;
}

}
