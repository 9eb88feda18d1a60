#pragma once

#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Master/Stories.h"
#include "core/Master/Table.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// A question; a tap opens its answer below it, another closes it.
class HelpTextContent : public engine::Component {
public:
  engine::Handle<engine::Label> titleText, mainText;
  engine::Handle<engine::Object> helpTextObject, closedArrow, openArrow;
  FIELDS(titleText, mainText, helpTextObject, closedArrow, openArrow)

  void SetUp(const HelpObzekt::Obzekt& row);
  void HelpTextOpenCloseCheck() { Show(!isOpen_); }
  OPERATIONS(HelpTextOpenCloseCheck)

private:
  void Show(bool isOpen);
  bool isOpen_ = false;
};

class HelpListDialog : public DialogContent {
public:
  // A row, hidden, and what all its copies go into.
  engine::Handle<HelpTextContent> helpContent;
  engine::Handle<engine::Object> list;
  FIELDS(helpContent, list)

  // Any range of rows, or of pointers to them.
  template <class Rows> void SetUp(const Rows& helpList) {
    for (auto&& row : helpList) Add(row);
  }

private:
  void Add(const HelpObzekt::Obzekt* row) { Add(*row); }
  void Add(const HelpObzekt::Obzekt& row);
};

}
