#pragma once

#include <string>
#include <string_view>

#include <fmt/format.h>

// Bytes as people read them, "92 01 c0", and back.
inline std::string Hex(std::string_view bytes) {
  std::string text;
  for (unsigned char byte : bytes) text += fmt::format("{}{:02x}", text.empty() ? "" : " ", byte);
  return text;
}

inline std::string FromHex(std::string_view text) {
  std::string bytes;
  for (size_t at = 0; at < text.size(); at += 3) {
    bytes += char(std::stoi(std::string(text.substr(at, 2)), nullptr, 16));
  }
  return bytes;
}
