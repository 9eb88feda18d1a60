#include "engine/Files/Page.h"

#include <stdexcept>
#include <string_view>

#include "base/Log.h"

namespace engine {

namespace {

// No graphics card takes a wider or higher one.
constexpr uint32_t Largest = 32768;

}

std::shared_ptr<Page> Page::Open(std::string png, const std::string& name) {
  // Every PNG begins with its signature and a header, which in turn begins with width and height.
  constexpr std::string_view start("\x89PNG\r\n\x1A\n\0\0\0\rIHDR", 16);
  if (!png.starts_with(start) || png.size() < start.size() + 8)
    throw std::runtime_error(name + ": this is no PNG");
  auto number = [&](std::size_t at) {
    uint32_t value = 0;
    for (std::size_t i = at; i < at + 4; ++i) value = value << 8 | uint8_t(png[i]);
    if (value == 0 || value > Largest)
      throw std::runtime_error(name + ": the picture is unreasonably large or empty");
    return int(value);
  };
  int width = number(start.size()), height = number(start.size() + 4);
  auto decoded = base::Run([png = std::move(png), name] {
    try {
      return std::make_shared<Texture>(
          Pixels::FromPng({reinterpret_cast<const uint8_t*>(png.data()), png.size()}, name));
    } catch (const std::exception&) {
      base::Log::CurrentException("Decoding a picture");
      return std::make_shared<Texture>(Pixels::Plain(1, 1, 0));
    }
  });
  return std::shared_ptr<Page>(new Page(width, height, std::move(decoded)));
}

}
