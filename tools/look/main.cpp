// look: shows a template as the game would, without the game.
//
//   look scenes/Gallery gallery.png            on a screen of 1080 by 1920
//   look scenes/Gallery wide.png 1440 1920 60  on a wider one, as it stands after 60 frames
//   look scenes/Gallery --window               in a window, to be tapped and dragged
//   look scenes/Gallery --drive FILE DIR       played by a drive file, whose pictures go to DIR

#include <iostream>
#include <thread>

#include "base/Clock.h"
#include "base/Home.h"
#include "base/ParseNumber.h"
#include "client/App/Register.h"
#include "engine/Core/Loop.h"
#include "engine/Drive/Drive.h"
#include "engine/Files/Assets.h"
#include "engine/Files/Template.h"
#include "engine/Input/Input.h"
#include "engine/Ui/Canvas.h"
#include "engine/View/Stage.h"
#include "tools/look/Content.h"

namespace {

using namespace engine;

// Rows, dialog bodies and parts lie on the canvas of whoever shows them.
void PutOnCanvas(Object& shown) {
  if (!shown.HasFrame() || shown.GetBelow<Canvas>(true)) return;
  auto& scene = Bundle::BuiltIn().FindTemplate("parts/scene")->Build();
  shown.SetParent(scene.Child("UICanvas"));
}

int Shoot(const std::string& file, int frames) {
  Loop::SetDrawing(false);
  for (; frames > 0; --frames) Loop::RunFrame();
  auto png = Stage::Shoot().ToPng();
  base::ReplaceFile(file, png);
  std::cout << Stage::Calls() << " draw calls\n";
  return 0;
}

int Show() {
  bool isOpen = true;
  Input::Happened().Add(
      [&](const WindowEvent& event) { isOpen = isOpen && event.kind != WindowEvent::Kind::Quit; });
  while (isOpen) {
    auto start = base::Clock::Steady();
    Loop::RunFrame();
    double rest = Loop::FrameSeconds - (base::Clock::Steady() - start).TotalSeconds();
    if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
  }
  return 0;
}

int Play(Window& window, const std::string& file, const std::string& folder) {
  Loop::SetDrawing(!window.IsHeadless());
  Drive drive(base::ReadFile(file), file, window, folder);
  drive.Start();
  while (!drive.IsOver()) {
    Loop::RunFrame();
    // Nobody watches, so no time is lost between the frames.
    base::Clock::Advance(base::TimeSpan::FromSeconds(Loop::FrameSeconds));
  }
  if (!drive.Problem().empty()) std::cerr << drive.Problem() << "\n";
  return drive.Problem().empty() ? 0 : 1;
}

}

int main(int count, char** arguments) {
  std::string how = count > 2 ? arguments[2] : "";
  if (how.empty() || (how.starts_with("--") && how != "--window" && (how != "--drive" || count < 5))) {
    std::cerr << "usage: look TEMPLATE FILE.png [WIDTH HEIGHT [FRAMES]] | --window | --drive FILE DIR\n";
    return 2;
  }
  try {
    bool isPicture = !how.starts_with("--");
    auto number = [&](int place, int otherwise) {
      return isPicture && count > place ? base::RequireNumber<int>(arguments[place]) : otherwise;
    };
    Window window({.width = number(3, 1080), .height = number(4, 1920), .headless = how != "--window"});
    Bundle::SetBuiltIn(look::OpenContent());
    Vorn::RegisterGame();
    Input::Open(window);
    Stage::Open(window);
    auto screen = Bundle::BuiltIn().FindTemplate(arguments[1]);
    if (!screen) return 1;
    PutOnCanvas(screen->Build());
    int result = isPicture           ? Shoot(how, number(5, 2))
                 : how == "--window" ? Show()
                                     : Play(window, arguments[3], arguments[4]);
    Loop::Reset();
    return Template::TakeErrors().empty() ? result : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
