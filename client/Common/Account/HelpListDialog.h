#pragma once

#include "client/Common/Account/HelpTextContent.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "core/Master/Table.h"

namespace Vorn {

// Questions that players often ask, all of them closed at first.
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
