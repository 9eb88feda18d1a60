#pragma once

// Shows one of several lines; a tap opens the list of all. The list is a part of the template, hidden, with a
// row in it that is copied for each line. Opened, it lies over everything on the canvas and closes with a
// choice or a tap beside it.

#include "engine/Controls/Selectable.h"
#include "engine/Ui/Label.h"

namespace engine {

class Dropdown : public Selectable {
public:
  const std::vector<base::Text>& Options() const { return options_; }
  void SetOptions(std::vector<base::Text> options);
  // The chosen line's number; 0 when there is none.
  int Value() const { return value; }
  void SetValue(int number);
  void SetSilently(int number);

  Handle<Label> caption;
  // The hidden list; the row in it, with a button and a label; what catches taps beside it.
  Handle<Object> list, row, around;
  // An operation upwards that is told the line's number, see Button.
  std::string calls;
  BASE(Selectable)
  FIELDS(value, caption, list, row, around, calls)

  base::Event<int> changed;

  void Open();
  void Close();
  bool IsOpen() const { return opened_.Lives(); }

  void OnClick(const Touch&) override;
  void OnDisabled() override;

private:
  bool Change(int number);

  int value = 0;
  std::vector<base::Text> options_;
  Handle<Object> opened_;
};

}
