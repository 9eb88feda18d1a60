#pragma once

#include <filesystem>
#include <string>

namespace server {

// What the server proves itself with: a certificate for this machine's loopback address, signed by nobody
// else, and its private key. Made at the first start and kept, so that clients that know it can come back
// after a restart.
struct Identity {
  // Both as PEM text.
  std::string certificate;
  std::string key;

  static Identity LoadOrMake(const std::filesystem::path& folder);
};

}
