#include "core/State/Account.h"

#include <csignal>

#include <sys/resource.h>

#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/State/AccountFile.h"
#include "core/State/KeyStore.h"
#include "tests/core/State/StateFixture.h"

namespace {

using Vorn::Account;
namespace fs = std::filesystem;

// While it lives, no file grows past a few bytes. A write beyond them fails, or is the end of the process.
struct FullDisk {
  rlimit before;

  explicit FullDisk(bool kills = false) {
    std::signal(SIGXFSZ, kills ? SIG_DFL : SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &before);
    rlimit few{20, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &few);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &before);
    std::signal(SIGXFSZ, SIG_DFL);
  }
};

struct AccountTest : StateFixture {
  AccountTest() { Forget(); }
  // What a new start of the program knows.
  static void Forget() {
    Account::Instance() = {};
    Account::headerInfo = nullptr;
    Account::billingLimitationInfo = nullptr;
  }
  static void StartAnew() { Forget(), Account::Load(); }
  fs::path File() const { return home / "localization" / "One.json"; }
};

TEST_F(AccountTest, IsKnownAgainAfterAStart) {
  Account::Load();
  EXPECT_FALSE(Account::IsCreated());
  EXPECT_EQ(Account::Nickname(), "");

  Account::SetAccount("0f-guid", 18446744073709551615u, "push", "dele\"te", "名前🎴");
  Account::Save();
  StartAnew();
  EXPECT_TRUE(Account::IsCreated());
  EXPECT_EQ(Account::Guid(), "0f-guid");
  EXPECT_EQ(Account::Code(), 18446744073709551615u);
  EXPECT_EQ(Account::PushToken(), "push");
  EXPECT_EQ(Account::AccountDeletePassword(), "dele\"te");
  EXPECT_EQ(Account::Nickname(), "名前🎴");
  EXPECT_EQ(base::ReadFile(File()).find("guid"), std::string::npos) << "the file gives the account away";

  Account::headerInfo = VORN::HeaderInfo{.UserInfo = VORN::UserInfo{.Name = "Shown"}};
  EXPECT_EQ(Account::Nickname(), "Shown");

  Account::Remove();
  Account::Remove();
  EXPECT_FALSE(fs::exists(File()));
  StartAnew();
  EXPECT_FALSE(Account::IsCreated());
}

TEST_F(AccountTest, ProtectsTheFileOfAnEarlierVersion) {
  base::ReplaceFile(
      File(), R"({"UserDatum":{"guid":"g","code":1234,"pushToken":null,"password":"","userName":"n"}})");
  Account::Load();
  EXPECT_EQ(Account::Code(), 1234u);
  EXPECT_EQ(base::ReadFile(File()).find("1234"), std::string::npos);
  StartAnew();
  EXPECT_EQ(Account::Guid(), "g");
}

TEST_F(AccountTest, ReadsAProtectedFileThatBeginsLikeADocument) {
  std::string_view document = R"({"UserDatum":{"guid":"g","code":1234}})";
  auto key = Vorn::KeyStore::Find("account");
  // The rest of the random bytes is zero.
  for (std::string_view beginning : {"3", "{}", " { }\n", R"({"a":{}})"}) {
    std::array<uint8_t, 16> vector{};
    std::ranges::copy(beginning, vector.begin());
    QueltoSharp::Ck cipherKey(key, vector);
    auto sealed = QueltoSharp::Sidecar(cipherKey)
                      .Encode({reinterpret_cast<const uint8_t*>(document.data()), document.size()},
                              QueltoSharp::ENCODE::HALVORNE_CBC)
                      .Data;
    std::string content(vector.begin(), vector.end());
    content.append(sealed.begin(), sealed.end());
    base::ReplaceFile(File(), content);
    // Without its key it is a damaged file, not one without an account.
    Vorn::KeyStore::Remove("account");
    StartAnew();
    EXPECT_EQ(base::ReadFile(File()), content) << beginning;
    base::ReplaceFile(Vorn::KeyStore::PathOf("account"), std::span<const uint8_t>(key));
    StartAnew();
    EXPECT_EQ(Account::Code(), 1234u) << beginning;
  }
}

TEST_F(AccountTest, LeavesAFileAloneThatItCannotRead) {
  for (std::string content :
       {"", "{\"UserDatum\":{\"guid\":5}}", "[]", R"({"UserDatum":"g"})",
        R"({"UserDatum":{"guid":"g","code":-1}})", "\x12\x34 no account, but longer than a vector"}) {
    Forget();
    base::ReplaceFile(File(), content);
    Account::Load();
    EXPECT_FALSE(Account::IsCreated());
    EXPECT_EQ(base::ReadFile(File()), content);
  }
  auto content = base::ReadFile(File());
  {
    FullDisk full;
    EXPECT_ANY_THROW(Account::OverwriteSaveInheritedUser("new", 5, "", "", ""));
  }
  EXPECT_EQ(base::ReadFile(File()), content);
  // Another account may not take its place without a trace.
  Account::OverwriteSaveInheritedUser("new", 5, "", "", "");
  EXPECT_EQ(base::ReadFile(File().string() + ".unreadable-1"), content);
  StartAnew();
  EXPECT_EQ(Account::Guid(), "new");
}

TEST_F(AccountTest, ADamagedKeyIsKept) {
  Account::OverwriteSaveInheritedUser("old", 1, "", "", "");
  auto keyFile = home / "keys" / "account";
  auto key = base::ReadFile(keyFile), content = base::ReadFile(File());
  base::ReplaceFile(keyFile, key + "\n");
  StartAnew();
  EXPECT_FALSE(Account::IsCreated());
  EXPECT_EQ(Vorn::DamagedAccountFiles(), std::vector{keyFile});
  EXPECT_EQ(base::ReadFile(keyFile), key + "\n") << "looking changes nothing";
  base::ReplaceFile(keyFile, key);
  EXPECT_TRUE(Vorn::FindAccount()) << "the key was repaired";

  base::ReplaceFile(keyFile, key + "\n");
  StartAnew();
  Account::OverwriteSaveInheritedUser("new", 2, "", "", "");
  EXPECT_EQ(base::ReadFile(keyFile.string() + ".unreadable-1"), key + "\n");
  EXPECT_EQ(base::ReadFile(File().string() + ".unreadable-1"), content);
  StartAnew();
  EXPECT_EQ(Account::Guid(), "new");
}

TEST_F(AccountTest, TellsWhichFileIsDamaged) {
  Account::OverwriteSaveInheritedUser("old", 1, "", "", "");
  EXPECT_TRUE(Vorn::DamagedAccountFiles().empty());
  auto keyFile = home / "keys" / "account";
  auto content = base::ReadFile(File());
  for (auto [place, files] : {std::pair{size_t(0), std::vector{File(), keyFile}},
                              {content.size() / 2, std::vector{File()}},
                              {content.size() - 1, std::vector{File()}}}) {
    auto flipped = content;
    flipped[place] ^= 1;
    base::ReplaceFile(File(), flipped);
    EXPECT_EQ(Vorn::DamagedAccountFiles(), files) << place;
  }
  fs::remove(keyFile);
  EXPECT_EQ(Vorn::DamagedAccountFiles(), std::vector{keyFile});
}

TEST_F(AccountTest, RemovingKeepsAFileThatItCannotRead) {
  base::ReplaceFile(File(), "half an acc");
  Account::Load();
  Account::Remove();
  EXPECT_FALSE(fs::exists(File()));
  EXPECT_EQ(base::ReadFile(File().string() + ".unreadable-1"), "half an acc");
}

TEST_F(AccountTest, ADocumentWithoutARecordIsNoAccount) {
  for (auto* content :
       {"{}", R"({"Other":1})", R"({"UserDatum":null})", R"({"UserDatum":{"guid":"g","code":0}})"}) {
    base::ReplaceFile(File(), content);
    EXPECT_TRUE(Vorn::DamagedAccountFiles().empty()) << content;
    StartAnew();
    EXPECT_FALSE(Account::IsCreated()) << content;
  }
}

TEST_F(AccountTest, AnEarlierFileThatCannotBeProtectedStillCounts) {
  const std::string plain = R"({"UserDatum":{"guid":"g","code":1234}})";
  base::ReplaceFile(File(), plain);
  {
    FullDisk full;
    Account::Load();
  }
  EXPECT_EQ(Account::Code(), 1234u);
  EXPECT_EQ(base::ReadFile(File()), plain);
}

TEST_F(AccountTest, TheOldAccountOutlivesAFullDiskAndAKill) {
  Account::OverwriteSaveInheritedUser("old", 1, "", "", "");
  auto saveOther = [](bool kills) {
    FullDisk full(kills);
    Account::OverwriteSaveInheritedUser("new", 2, "", "", "");
  };
  EXPECT_ANY_THROW(saveOther(false));
  EXPECT_EXIT(saveOther(true), testing::KilledBySignal(SIGXFSZ), "");
  StartAnew();
  EXPECT_EQ(Account::Guid(), "old");
}

TEST_F(AccountTest, KeepsWhatItCouldNotSave) {
  // A file in the place of the folder.
  base::ReplaceFile(home / "localization", "");
  EXPECT_ANY_THROW(Account::OverwriteSaveInheritedUser("g", 7, "", "", ""));
  EXPECT_TRUE(Account::IsCreated());
  EXPECT_TRUE(Account::HasUnsavedRecord());
  fs::remove(home / "localization");
  Account::Save();
  EXPECT_FALSE(Account::HasUnsavedRecord());
  StartAnew();
  EXPECT_EQ(Account::Code(), 7u);
}

TEST_F(AccountTest, KnowsWhatAPlayerMaySpend) {
  EXPECT_FALSE(Account::IsBillingLimitOver(500));
  for (auto [limit, isOver] : {std::pair{0, false}, {1000, false}, {500, false}, {499, true}}) {
    Account::billingLimitationInfo = VORN::BillingLimitationInfo{.Limit = limit};
    EXPECT_EQ(Account::IsBillingLimitOver(500), isOver) << limit;
  }
}

}
