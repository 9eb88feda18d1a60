#include "client/Scenes/Home/HomePlace.h"

#include <array>

#include "base/Clock.h"
#include "engine/Files/Assets.h"

namespace Vorn {

const char* HomePlace::MoodAt(int hour) {
  if (hour < 5 || hour >= 19) return "night";
  return hour < 10 ? "morning" : hour < 16 ? "day" : "dusk";
}

engine::Routine<> HomePlace::Load() {
  auto path = std::string("places/home-") + MoodAt(base::Clock::Now().Hour());
  auto sprites = co_await base::Run([path] {
    auto& bundle = engine::Bundle::BuiltIn();
    return std::array{bundle.FindSprite(path + "-far"), bundle.FindSprite(path + "-middle"),
                      bundle.FindSprite(path + "-near"), bundle.FindSprite(path + "-light")};
  });
  engine::Handle<engine::Image> layers[] = {far, middle, near, light};
  for (std::size_t i = 0; i < sprites.size(); ++i) {
    layers[i]->SetSprite(sprites[i]);
    layers[i]->SetEnabled(true);
  }
}

}
