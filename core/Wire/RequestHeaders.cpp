#include "core/Wire/RequestHeaders.h"

#include <algorithm>
#include <iterator>

#include <sys/utsname.h>

#include "base/Utf.h"

namespace Vorn {

namespace {

DeviceInfo ReadDevice() {
  utsname system{};
  uname(&system);
  return {system.nodename, std::string(system.sysname) + " " + system.release, DeviceInfo::GameVersion};
}

// People name their devices as they like, while gRPC ends the process over anything but printable ASCII.
std::string ToHeaderText(std::string_view text) {
  std::string printable;
  for (char32_t letter : base::ToUtf32(text))
    printable += letter >= ' ' && letter <= '~' ? char(letter) : '?';
  return printable;
}

}

DeviceInfo& DeviceInfo::This() {
  static DeviceInfo device = ReadDevice();
  return device;
}

Headers RequestHeaderFilter::ServiceHeaders(std::string_view accessToken, Headers own) {
  auto& device = DeviceInfo::This();
  auto headers = HubHeaders(accessToken);
  headers.emplace_back("x-platform", "Android");
  headers.emplace_back("x-device_name", ToHeaderText(device.Name));
  headers.emplace_back("x-operating_system", ToHeaderText(device.OperatingSystem));
  headers.emplace_back("x-application_version", ToHeaderText(device.ApplicationVersion));
  std::erase_if(headers, [&](auto& header) {
    return std::ranges::count(own, header.first, &Headers::value_type::first);
  });
  std::ranges::move(own, std::back_inserter(headers));
  return headers;
}

Headers RequestHeaderFilter::HubHeaders(std::string_view accessToken) {
  if (accessToken.empty()) return {};
  return {{"auth-token-bin", std::string(accessToken)}};
}

}
