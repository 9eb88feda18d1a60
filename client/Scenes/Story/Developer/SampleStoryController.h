#pragma once

// A developer's sample that runs ADV/Samples/text.txt of the home folder, one step a frame. It adds no
// commands, so only scripts of assignments pass; its two operations show what handlers would call.

#include "client/Common/Localisation/ZelkText.h"
#include "core/Script/Runner.h"

namespace Vorn {

class SampleStoryController : public engine::Component {
public:
  void OnStarted() override;
  void OnFrame() override;

  void AddTextFromCommand(const std::string& name, const std::string& message);
  void SetWaitFromCommand(float sec) { waitTime_ = sec; }
  // Null when the file is missing or invalid.
  Y4::Runner* Runner() const { return runner_.get(); }

  engine::Handle<ZelkText> text;
  FIELDS(text)

private:
  std::unique_ptr<Y4::Runner> runner_;
  float waitTime_ = 0;
};

}
