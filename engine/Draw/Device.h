#pragma once

#include <string>
#include <string_view>

namespace engine {

// The machine around the window. All of it needs the window.
class Device {
public:
  static std::string Clipboard();
  static void SetClipboard(const std::string& text);
  // In the browser; http and https only. Returns false when the address is refused or no browser could be
  // started.
  static bool OpenAddress(const std::string& address);
  // A letter in the device's mail program, ready to be sent.
  static bool OpenMail(const std::string& address, std::string_view subject, std::string_view body);
  // Keeps the screen from going dark.
  static void KeepAwake(bool awake);
  // Without a display no browser opens; here is what would have been shown.
  static const std::string& LastAddress();
};

}
