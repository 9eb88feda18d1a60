#include "core/Wire/RpcLibrary.h"

#include "base/Task.h"
#include "core/Wire/Channel.h"

namespace Vorn {

void KeepRpcLibraryRunning() {
  base::Run([] {
    // A channel connects at its first call, and this one gets none.
    [[maybe_unused]] static auto& idle = *new Channel("127.0.0.1", 0, ChannelCredentials{});
  });
}

}
