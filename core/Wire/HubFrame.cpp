/*
 * Builds hub frames, still in plain form. Each is an array whose element count tells the reader
 * its kind, so the count written first has to match what follows.
 */
#include "core/Wire/HubFrame.h"

#include "core/Shared/Pack.h"

namespace Vorn {

std::string HubFrame::Call(int32_t messageId, int32_t methodId, std::string_view value) {
  VORN::Packer packer;
  packer.WriteArray(3);
  packer.Write(messageId);
  packer.Write(methodId);
  // The value is already packed and becomes the last element as it stands: Call(7, 42, v) gives an
  // array of 7, 42 and v.
  return packer.Take().append(value);
}

std::string HubFrame::Push(int32_t methodId, std::string_view value) {
  VORN::Packer packer;
  packer.WriteArray(2);
  packer.Write(methodId);
  return packer.Take().append(value);
}

std::string HubFrame::Refusal(int32_t messageId, const RpcStatus& status, std::string_view message) {
  VORN::Packer packer;
  // ReadRefusal reads code, detail and message in this same order, after OnMessage has taken the
  // id.
  packer.WriteArray(4);
  packer.Write(messageId);
  packer.Write(status.Code);
  packer.Write(base::Text(status.Detail));
  packer.Write(base::Text(message));
  return packer.Take();
}

}
