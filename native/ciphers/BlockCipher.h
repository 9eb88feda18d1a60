#pragma once

// The bare ciphers: as many bytes come out as went in, and nothing tells whether they are the right ones.
// What is kept or sent goes through a Seal instead.

#include <cstdint>
#include <span>

#include "native/ciphers/KeyContext.h"

namespace native {

enum class Direction { Encrypt, Decrypt };

// `output` is as long as `input`, and may be the same bytes.
CryptoResult Transform(const KeyContext& key, ENCODE encode, Direction direction,
                       std::span<const uint8_t> input, uint8_t* output);

}
