#include <gtest/gtest.h>
#include <openssl/pem.h>

#include "core/Tools/Http/RubyCertificateHandler.h"

namespace {

// Signs itself and ends so many seconds from now. With `isTrusted` it becomes the machine's only authority.
bool IsAccepted(long secondsLeft, bool isTrusted) {
  EVP_PKEY* key = EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519");
  X509* certificate = X509_new();
  X509_NAME* name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("test"), -1, -1, 0);
  X509_set_issuer_name(certificate, name);
  X509_gmtime_adj(X509_getm_notBefore(certificate), -7200);
  X509_gmtime_adj(X509_getm_notAfter(certificate), secondsLeft);
  X509_set_pubkey(certificate, key);
  X509_sign(certificate, key, nullptr);

  FILE* authorities = std::tmpfile();
  if (isTrusted) PEM_write_X509(authorities, certificate);
  std::fflush(authorities);
  setenv("SSL_CERT_FILE", ("/proc/self/fd/" + std::to_string(fileno(authorities))).c_str(), 1);
  uint8_t* data = nullptr;
  auto size = std::size_t(i2d_X509(certificate, &data));
  bool isAccepted = ツール::RubyCertificateHandler().ValidateCertificate({data, size});
  unsetenv("SSL_CERT_FILE");
  std::fclose(authorities);
  OPENSSL_free(data);
  X509_free(certificate);
  EVP_PKEY_free(key);
  return isAccepted;
}

}

TEST(RubyCertificateHandler, AcceptsOnlyWhatTheMachineTrusts) {
  EXPECT_TRUE(IsAccepted(3600, true));
  EXPECT_FALSE(IsAccepted(3600, false));
  EXPECT_FALSE(IsAccepted(-3600, true));
  const uint8_t noise[] = {0x30, 0x82, 0x01};
  EXPECT_FALSE(ツール::RubyCertificateHandler().ValidateCertificate(noise));
}
