#include "tests/core/Shared/Contracts.h"

#include <filesystem>
#include <regex>
#include <set>

#include <gtest/gtest.h>

#include "base/Home.h"
#include "tests/core/Shared/Samples.h"

using namespace VORN;

namespace {

TEST(Contracts, EveryServiceIsListed) {
  std::set<std::string> listed;
  AllServices::ForEachMethod([&](auto& method) {
    std::string path(method.Path());
    listed.insert(path.substr(1, path.find("/", 1) - 1));
  });
  std::regex declaration("\\nCONTRACT\\((\\w+),");
  for (auto& file : std::filesystem::directory_iterator("core/Shared/Services")) {
    auto text = base::ReadFile(file);
    for (std::sregex_iterator found(text.begin(), text.end(), declaration), end; found != end; ++found) {
      EXPECT_TRUE(listed.contains((*found)[1])) << (*found)[1] << " is missing in Contracts.h";
    }
  }
}

// Most rows have no caller yet, and nothing else would find one that can't travel.
TEST(Contracts, EveryMethodCarriesAllThatItIsGiven) {
  Samples samples;
  auto travel = [&]<class Row>(const Row& method) {
    auto request = samples.Request(method);
    Unpacker unpacker(request);
    auto requestRead = std::apply(method.Request, method.ReadArguments(unpacker));
    auto reply = Pack(samples.Make<typename Row::Reply>());
    EXPECT_TRUE(requestRead == request && Pack(method.ReadReply(reply)) == reply) << method.Path();
  };
  AllServices::ForEachMethod(travel);
  ForEachHub([&](auto hub, auto receiver) {
    hub.ForEachMethod(travel);
    receiver.ForEachMethod(travel);
  });
}

TEST(Contracts, HubsTellTheirMethodsApart) {
  auto expectIdsDiffer = [](auto contract) {
    std::set<int32_t> ids;
    contract.ForEachMethod([&](auto& method) { EXPECT_TRUE(ids.insert(method.id).second) << method.Path(); });
  };
  ForEachHub([&](auto hub, auto receiver) {
    expectIdsDiffer(hub);
    expectIdsDiffer(receiver);
  });
}

}
