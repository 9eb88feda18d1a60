#pragma once

// Shows one of several lines; a tap opens the list of all. The list is a part of the template, hidden, with a
// row in it that is copied for each line. Opened, it lies over everything on the canvas, above the control
// where there is no room below, and closes with a choice or a tap beside it.

#include "base/Utf.h"
#include "engine/Controls/Selectable.h"
#include "engine/Ui/Label.h"

namespace engine {

// In a template the lines of one text.
template <> struct FieldText<base::List<base::Text>> {
  static void Read(base::List<base::Text>& value, std::string_view text, const FieldContext&) {
    auto lines = base::Split(text, "\n");
    value = {lines.begin(), lines.end()};
  }
};

class Dropdown : public Selectable {
public:
  const base::List<base::Text>& Options() const { return options; }
  void SetOptions(base::List<base::Text> lines);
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
  FIELDS(options, value, caption, list, row, around, calls)

  base::Event<int> changed;

  void Open();
  void Close();
  bool IsOpen() const { return opened_.Lives(); }

  void OnClick(const Touch&) override;
  void OnDisabled() override;
  void OnFieldsWritten() override;

private:
  bool Change(int number);

  base::List<base::Text> options;
  int value = 0;
  Handle<Object> opened_;
};

}
