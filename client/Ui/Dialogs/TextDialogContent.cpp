#include "client/Ui/Dialogs/TextDialogContent.h"

#include "client/Ui/Dialogs/DialogBody.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

void TextDialogContent::SetText(const base::Text& text) {
  std::string shown;
  for (char letter : text) letter == ' ' ? shown += "\u00A0" : shown += letter;
  contentText->SetText(shown);
}

void TextDialogContent::SetTextSize(int32_t size) {
  contentText->size = float(size);
  contentText->Changed();
}

void SimpleTextDialogContent::SetText(const base::Text& text) {
  TextDialogContent::SetText(text);
  constexpr int32_t Least = 24;
  // The template keeps the words off the edges.
  constexpr float Room = DialogBody::Most.y - 32;
  for (auto size = int32_t(contentText->FontSize()); size > Least && contentText->Wish(1).preferred > Room;
       --size) {
    SetTextSize(size - 1);
  }
}

SimpleTextDialogContent& SimpleTextDialogContent::Create(const base::Text& text) {
  auto& content = Instantiate<SimpleTextDialogContent>("ui/SimpleTextDialogContent");
  content.SetText(text);
  return content;
}

SimpleScrollTextDialogContent& SimpleScrollTextDialogContent::Create(const base::Text& text) {
  auto& content = Instantiate<SimpleScrollTextDialogContent>("ui/SimpleScrollTextDialogContent");
  content.SetText(text);
  return content;
}

}
