#include "engine/Draw/Device.h"

#include <algorithm>
#include <cctype>
#include <cstring>

#include <SDL.h>
#include <fmt/format.h>

#include "base/Enum.h"
#include "base/Log.h"

namespace engine {

namespace {

std::string lastAddress;

bool IsHeadless() {
  const char* driver = SDL_GetCurrentVideoDriver();
  return !driver || std::string_view(driver) == "offscreen";
}

// A web address without blanks and control characters: nothing that a browser's launcher could read as
// something else.
bool IsWebAddress(std::string_view address) {
  auto begins = [&](std::string_view scheme) {
    return address.size() > scheme.size() && base::SameLetters(address.substr(0, scheme.size()), scheme);
  };
  if (!begins("http://") && !begins("https://")) return false;
  return std::ranges::none_of(address,
                              [](char c) { return uint8_t(c) <= ' ' || c == 0x7F || c == '"' || c == '\\'; });
}

}

// Every byte but letters, digits and "-._~" as a percent sign and its number.
static std::string Escape(std::string_view text) {
  std::string escaped;
  for (unsigned char c : text) {
    bool isPlain = c < 128 && (std::isalnum(c) || std::strchr("-._~", c));
    escaped += isPlain ? std::string(1, char(c)) : fmt::format("%{:02X}", c);
  }
  return escaped;
}

std::string Device::Clipboard() {
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}

void Device::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

bool Device::OpenAddress(const std::string& address) {
  if (!IsWebAddress(address)) {
    base::Log::Warn("Only web addresses can be opened");
    return false;
  }
  lastAddress = address;
  // Starts the browser directly, without a shell.
  return IsHeadless() || SDL_OpenURL(address.c_str()) == 0;
}

bool Device::OpenMail(const std::string& address, std::string_view subject, std::string_view body) {
  lastAddress = "mailto:" + address + "?subject=" + Escape(subject) + "&body=" + Escape(body);
  return IsHeadless() || SDL_OpenURL(lastAddress.c_str()) == 0;
}

void Device::KeepAwake(bool awake) { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

const std::string& Device::LastAddress() { return lastAddress; }

}
