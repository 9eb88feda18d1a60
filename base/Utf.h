#pragma once

// Texts are UTF-8 everywhere; the lengths that players see and that the server checks count UTF-16 units.

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace base {

std::size_t Utf16Length(std::string_view text);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);
void AppendUtf8(std::string& text, char32_t character);
// The same text with a replacement character for every broken sequence.
std::string ValidUtf8(std::string_view text);
bool IsValidUtf8(std::string_view text);

// Without white space at both ends, that of Japanese texts included.
std::string_view Trim(std::string_view text);
std::vector<std::string> Split(std::string_view text, std::string_view separator);
// By Unicode's simple mappings, the same on every machine.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

}
