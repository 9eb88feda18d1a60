// Texts from outside: formats that a server or a table sends, and broken UTF-8.

#include <cstdlib>
#include <stdexcept>

#include "base/Format.h"
#include "base/Utf.h"

using namespace base;

// libFuzzer calls this once per input. An abort or an escaping exception counts as a finding.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  std::string_view text(reinterpret_cast<const char*>(data), size);
  // Derived from the size alone, so the same input gives the same time again.
  DateTime time(int64_t(size * 0x0123'4567'89AB'CDEF));
  for (const Argument& value : {Argument(-1234567), Argument(0.000123), Argument(9.995e17f), Argument(time),
                                Argument(time.ToLocal().ToUtc()), Argument(TimeSpan{time.Ticks()})}) {
    // It stands outside the try block because it must not throw for a bad format, whereas ToText
    // may throw invalid_argument.
    FormatLoosely(text, value, "名");
    try {
      ToText(value, text);
    } catch (const std::invalid_argument&) {
    }
  }
  auto valid = ValidUtf8(text);
  // Each way through another encoding must mend broken text exactly as ValidUtf8 does.
  if (!IsValidUtf8(valid) || ToUtf8(ToUtf16(text)) != valid || ToUtf8(ToUtf32(text)) != valid) std::abort();
  if (Trim(Trim(text)) != Trim(text) || !IsValidUtf8(ToUpper(ToLower(text)))) std::abort();
  return 0;
}
