#include "client/Scenes/Story/Developer/SampleStoryController.h"

#include "base/Home.h"
#include "client/Scenes/Story/StartScript.h"
#include "engine/Core/Loop.h"

namespace Vorn {

void SampleStoryController::OnStarted() {
  text->SetText("");
  auto runner = std::make_unique<Y4::Runner>();
  try {
    runner->LoadFromFile(base::Home::Path("ADV/Samples/text.txt"));
  } catch (const std::system_error& error) {
    return base::Log::Info(error.what());
  }
  runner->Variables().Set("varFromScene", "ぉ");
  if (StartScript(*runner)) runner_ = std::move(runner);
}

void SampleStoryController::OnFrame() {
  constexpr float ShortestWait = 0.01f;
  if (!runner_) return;
  if (waitTime_ > ShortestWait) {
    waitTime_ -= engine::Loop::Delta();
  } else {
    runner_->Step();
  }
}

void SampleStoryController::AddTextFromCommand(const std::string& name, const std::string& message) {
  text->SetText(text->GetText().Str() + "<color=Green>" + name + "</color>\n" + message + "\n\n");
}

}
