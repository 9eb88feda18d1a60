#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "base/Text.h"
#include "core/QueltoSharp/Ciphers/Ck.h"

namespace QueltoSharp {

using native::CAPS;
using native::KEY_REQUEST;

// A cipher context with a key schedule and a vector of its own, and the check that library and game fit
// together. Failures throw std::runtime_error with the result's name.
class Halvorne {
public:
  using Bytes = base::List<uint8_t>;

  // A text is taken as its ASCII bytes; another character throws std::invalid_argument.
  explicit Halvorne(std::string_view key, KEY_REQUEST request = KEY_REQUEST::ALL);
  explicit Halvorne(std::span<const uint8_t> key, KEY_REQUEST request = KEY_REQUEST::ALL);
  Halvorne(const Halvorne& igr);
  ~Halvorne() { Dispose(); }
  Halvorne& operator=(const Halvorne&) = delete;

  native::CipherContext* Context() const { return keyPtr_; }
  CAPS Caps() const;
  // Throws std::logic_error when there is none.
  Bytes IV() const;
  void SetIV(std::span<const uint8_t> vector);
  Bytes Encrypt(std::span<const uint8_t> input, ENCODE encode) const;
  Bytes Decrypt(std::span<const uint8_t> input, ENCODE encode) const;
  void Dispose();

  static uint32_t ZqLibraryVersion();
  static bool CheckZqLibraryVersion();
  // Start the library, after checking that it has the version that the game was built for; throw
  // std::runtime_error when it hasn't. The second one returns what the library says about itself.
  static void WakeUp() { WakeUpEx(); }
  static base::Text WakeUpEx();

private:
  native::CipherContext* keyPtr_ = nullptr;
  // A duplicate has none.
  std::unique_ptr<Ck> ck_;
};

}
