// Whatever a server answers to a call of any service, there is one result: a response, or a message and
// nothing else. The first byte chooses the method, the rest is the reply before it is enciphered.

#include <cstdlib>

#include "core/Wire/ServiceReply.h"
#include "tests/core/Shared/Contracts.h"
#include "tests/core/Shared/Samples.h"
#include "tests/core/Wire/Seeds.h"

using namespace Vorn;
using namespace VORN;

namespace {

template <class Reply> bool Succeeds(std::string_view answer) {
  const KeyPair keys{std::string(32, 'k'), std::string(16, 'v')};
  auto result = UnpackReply<Reply>(DecipherReply(keys, {.body = MessageCipher::Encipher(keys, answer)}));
  auto response = Pack(result.Response);
  bool isSound = result.IsSuccess() ? result.Message.IsNull() && Pack(Unpack<Reply>(response)) == response
                                    : !result.Status && !result.Message.empty() && response == Pack(Reply{});
  if (!isSound) std::abort();
  return result.IsSuccess();
}

struct Target {
  bool (*succeeds)(std::string_view answer);
  std::string validAnswer;
};

const std::vector<Target> Targets = [] {
  std::vector<Target> targets;
  Samples samples;
  AllServices::ForEachMethod([&]<class Row>(const Row&) {
    targets.push_back({Succeeds<typename Row::Reply>, Pack(samples.Make<typename Row::Reply>())});
  });
  return targets;
}();

}

std::vector<std::string> MakeSeeds() {
  if (Targets.size() > UINT8_MAX) std::abort();
  std::vector<std::string> seeds;
  for (auto& [succeeds, validAnswer] : Targets) {
    if (!succeeds(validAnswer)) std::abort();
    seeds.push_back(char(seeds.size()) + validAnswer);
  }
  return seeds;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size) Targets[data[0] % Targets.size()].succeeds({reinterpret_cast<const char*>(data) + 1, size - 1});
  return 0;
}
