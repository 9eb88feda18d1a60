// look: shows a template as the game would, without the game.
//
//   look scenes/Gallery gallery.png            on a screen of 1080 by 1920
//   look scenes/Gallery wide.png 1440 1920 60  on a wider one, as it stands after 60 frames

#include <fstream>
#include <iostream>

#include "engine/Core/Loop.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"
#include "engine/Ui/Register.h"
#include "engine/View/Stage.h"
#include "tools/look/ContentSource.h"

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "usage: look TEMPLATE FILE.png [WIDTH HEIGHT [FRAMES]]\n";
    return 2;
  }
  try {
    auto number = [&](int place, int otherwise) {
      return count > place ? std::stoi(arguments[place]) : otherwise;
    };
    engine::Window window({.width = number(3, 1080), .height = number(4, 1920), .headless = true});
    engine::Bundle::SetBuiltIn(std::make_shared<engine::Bundle>(std::make_shared<look::ContentSource>()));
    engine::RegisterUi();
    engine::Stage::Open(window);
    auto screen = engine::Bundle::BuiltIn().FindTemplate(arguments[1]);
    if (!screen) return 1;
    screen->Build();
    engine::Loop::SetDrawing(false);
    for (int frame = number(5, 2); frame > 0; --frame) engine::Loop::RunFrame();
    auto png = engine::Stage::Shoot().ToPng();
    std::ofstream(arguments[2], std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), long(png.size()));
    std::cout << engine::Stage::Calls() << " draw calls\n";
    engine::Loop::Reset();
    return engine::Template::TakeErrors().empty() ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
