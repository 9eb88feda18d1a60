#include <gtest/gtest.h>

#include "base/Home.h"
#include "core/Beit/BeitConvert.h"
#include "core/Master/MasterArchive.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Content/PublishedTables.h"
#include "tests/server/Fixture.h"

using namespace Vorn;

TEST(PublishedTables, AreThoseThatThePlayersRead) {
  TemporaryFolder folder;
  EXPECT_ANY_THROW(server::OpenPublishedTables(folder.path));
  auto items = base::List<ItemObzekt::Obzekt>{{.id = 7}};
  auto archive = MasterArchive::Write({{"ItemObzekt", BeitLeader::BeitConvert::SerializeObzekt(items)}});
  auto master = folder.path / "client-master/dev";
  std::filesystem::create_directories(master);
  base::ReplaceFile(master / "a.wav", std::span<const uint8_t>(archive));
  auto info = MasterArchive::Describe(archive, "a.wav", "").Seal();
  base::ReplaceFile(master / "master_datum.info", std::span<const uint8_t>(info));
  // Tables that are filled stay as they are, unless the data has proved old.
  MasterDataCollection::LoadError = true;
  // All other tables are missing, and say so.
  testing::internal::CaptureStderr();
  server::OpenPublishedTables(folder.path);
  testing::internal::GetCapturedStderr();
  EXPECT_NE(MasterDataCollection::FindItem(7), nullptr);
}
