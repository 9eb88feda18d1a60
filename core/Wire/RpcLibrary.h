#pragma once

namespace Vorn {

// gRPC starts its threads with the first channel and ends them with the last, which takes most of a frame
// each time. This has a worker start them, and keeps them for the whole run.
void KeepRpcLibraryRunning();

}
