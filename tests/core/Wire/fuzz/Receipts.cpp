// Whatever a client sends as a receipt is refused, or is one that the store has signed.

#include <cstdlib>

#include "core/Wire/StoreReceipt.h"
#include "tests/core/Wire/Seeds.h"

using Vorn::StoreReceipt;

std::vector<std::string> MakeSeeds() {
  return {StoreReceipt::Encode(StoreReceipt{"order", "product"}.Sign())};
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  auto receipt = StoreReceipt::Verify({reinterpret_cast<const char*>(data), size});
  if (receipt && (receipt->orderId != "order" || receipt->productId != "product")) std::abort();
  return 0;
}
