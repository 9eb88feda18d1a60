#include "server/Content/ContentServer.h"

#include <gtest/gtest.h>

#include "base/Home.h"
#include "core/Tools/Http/HttpClient.h"
#include "tests/server/Fixture.h"

namespace {

struct Content : testing::Test {
  TemporaryFolder folder;
  std::string file = std::string(100'000, 'a') + "end";
  std::optional<server::ContentServer> server;

  Content() {
    base::ReplaceFile(folder.path / "public/client-master/dev/名 前.wav", file);
    base::ReplaceFile(folder.path / "secret", "secret");
    server.emplace(folder.path / "public", 0);
  }
  // The body, or the status when it isn't 200.
  std::string Get(const std::string& path, const char* method = "GET") {
    ツール::HttpClient client(base::TimeSpan::FromSeconds(10));
    auto response = client.Send({method, server->Address() + path, {}, nullptr}, {});
    if (response->StatusCode != 200) return std::to_string(response->StatusCode);
    std::string body;
    for (auto piece = response->Read(70'000); !piece.empty(); piece = response->Read(70'000)) {
      body.append(piece.begin(), piece.end());
    }
    return body;
  }
};

TEST_F(Content, IsWhatLiesInTheFolderAndNothingElse) {
  const std::string path = "/client-master/dev/%E5%90%8D%20%E5%89%8D.wav";
  EXPECT_EQ(Get(path), file);
  EXPECT_EQ(Get("/" + path), file);
  for (auto* other :
       {"/", "/client-master", "/nothing", "/%2e%2e/secret", "/client-master/%2e%2e/%2e%2e/secret"}) {
    EXPECT_EQ(Get(other), "404") << other;
  }
  EXPECT_EQ(Get(path, "POST"), "405");
}

TEST_F(Content, BreaksOffWhenOrdered) {
  base::ReplaceFile(folder.path / "public/list", file);
  server->Cut("list", 2);
  EXPECT_THROW(Get("/list"), ツール::HttpFailure);
  EXPECT_THROW(Get("/list"), ツール::HttpFailure);
  EXPECT_EQ(Get("/list"), file);
}

}
