#pragma once

#include "engine/Ui/Label.h"

namespace Vorn {

// A number between a minus and a plus button (parts/stepper). The buttons do nothing before Setup.
class ValueChanger : public engine::Component {
public:
  engine::Handle<engine::Label> valueText;
  FIELDS(valueText)

  // After a button has changed the value.
  base::Event<int64_t> changed;

  void OnClickAddButton() { Step(changeValue_); }
  void OnclickSubButton() { Step(-changeValue_); }
  OPERATIONS(OnClickAddButton, OnclickSubButton)

  // Leaves the text as it is; ShowValue redraws it.
  void Setup(int64_t initValue, int64_t maxValue, int64_t minValue, int64_t changeValue, bool isLoop);
  void SetValueFormat(std::string format) { format_ = std::move(format); }
  void ShowValue();

  int64_t Value() const { return value_; }

private:
  void Step(int64_t by);

  int64_t value_ = 0, maxValue_ = 0, minValue_ = 0, changeValue_ = 0;
  bool isLoop_ = false, isSetuped_ = false;
  std::string format_;
};

}
