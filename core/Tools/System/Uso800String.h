#pragma once

#include <cstring>
#include <memory>
#include <string_view>

namespace ツール {

// A text as C code wants it: UTF-8 with a zero at its end, at an address that stays.
class Uso800String {
public:
  explicit Uso800String(std::string_view text) : text_(new char[text.size() + 1]()) {
    if (!text.empty()) std::memcpy(text_.get(), text.data(), text.size());
  }
  // Null after Dispose.
  const char* String() const { return text_.get(); }
  void Dispose() { text_ = nullptr; }

private:
  std::unique_ptr<char[]> text_;
};

}
