#pragma once

// Leaves the decision on a server's certificate to the machine's own list of authorities. No request installs
// it: HttpClient makes the same check by itself, with the whole chain and the host's name.

#include <cstdint>
#include <span>

namespace ツール {

class RubyCertificateHandler {
public:
  // `certificateData` is one certificate in DER form. True when it is valid now and an authority that the
  // machine trusts has issued it.
  bool ValidateCertificate(std::span<const uint8_t> certificateData) const;
};

}
