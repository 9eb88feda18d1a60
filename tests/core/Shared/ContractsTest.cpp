#include "tests/core/Shared/Contracts.h"

#include <set>

#include <gtest/gtest.h>

#include "tests/core/Shared/Samples.h"

using namespace VORN;

namespace {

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
