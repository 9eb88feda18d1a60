#include "core/Tools/Http/RubyCertificateHandler.h"

#include <memory>

#include <openssl/err.h>
#include <openssl/x509v3.h>

namespace ツール {

template <class T> static auto Owning(T* pointer, void (*release)(T*)) {
  return std::unique_ptr<T, void (*)(T*)>(pointer, release);
}

bool RubyCertificateHandler::ValidateCertificate(std::span<const uint8_t> certificateData) const {
  const uint8_t* data = certificateData.data();
  auto certificate = Owning(d2i_X509(nullptr, &data, long(certificateData.size())), X509_free);
  auto store = Owning(X509_STORE_new(), X509_STORE_free);
  auto check = Owning(X509_STORE_CTX_new(), X509_STORE_CTX_free);
  bool isValid = certificate && store && check && X509_STORE_set_default_paths(store.get()) == 1 &&
                 X509_STORE_CTX_init(check.get(), store.get(), certificate.get(), nullptr) == 1 &&
                 X509_STORE_CTX_set_purpose(check.get(), X509_PURPOSE_SSL_SERVER) == 1 &&
                 X509_verify_cert(check.get()) == 1;
  // A refusal must not show up as the error of this thread's next connection.
  ERR_clear_error();
  return isValid;
}

}
