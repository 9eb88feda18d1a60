#pragma once

#include "base/Text.h"
#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// Bodies that are nothing but text. Lines break only where the text has a line end or where Japanese may
// break: blanks are shown as blanks that hold their words together.
class TextDialogContent : public DialogContent {
public:
  engine::Handle<engine::Label> contentText;
  FIELDS(contentText)

  virtual void SetText(const base::Text& text);
  void SetTextSize(int32_t size);
};

// A sentence or two in the middle of the dialog, which grows with them. What is too long even for the largest
// one is written smaller.
class SimpleTextDialogContent : public TextDialogContent {
public:
  BASE(TextDialogContent)
  static SimpleTextDialogContent& Create(const base::Text& text = nullptr);
  void SetText(const base::Text& text) override;
};

// A long text to read through.
class SimpleScrollTextDialogContent : public TextDialogContent {
public:
  BASE(TextDialogContent)
  static SimpleScrollTextDialogContent& Create(const base::Text& text = nullptr);
};

}
