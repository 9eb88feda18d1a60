#include "engine/Controls/Dropdown.h"

#include <algorithm>

#include "engine/Controls/Button.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Canvas.h"

namespace engine {

namespace {

// Over all that a screen raises on its canvas.
constexpr int ListOrder = 1000;

}

void Dropdown::SetOptions(base::List<base::Text> lines) {
  Close();
  options = std::move(lines);
  OnFieldsWritten();
}

void Dropdown::OnFieldsWritten() {
  Selectable::OnFieldsWritten();
  value = std::clamp(value, 0, std::max(int(options.size()) - 1, 0));
  if (caption.Lives()) caption->SetText(options.empty() ? "" : options[std::size_t(value)]);
}

void Dropdown::SetValue(int number) {
  if (!Change(number)) return;
  Handle<Dropdown> self = this;
  changed(value);
  if (self.Lives() && !calls.empty()) CallUpwards(Owner(), calls, std::to_string(value));
}

void Dropdown::SetSilently(int number) { Change(number); }

bool Dropdown::Change(int number) {
  number = std::clamp(number, 0, std::max(int(options.size()) - 1, 0));
  if (number == value) return false;
  value = number;
  if (caption.Lives()) caption->SetText(options[std::size_t(value)]);
  return true;
}

void Dropdown::OnClick(const Touch&) {
  if (Answers()) IsOpen() ? Close() : Open();
}

void Dropdown::OnDisabled() {
  Selectable::OnDisabled();
  Close();
}

// A copy is opened on the canvas itself, where no list that scrolls cuts it off.
void Dropdown::Open() {
  Canvas* canvas = Canvas::Of(Owner());
  if (IsOpen() || !canvas || !list.Lives() || !row.Lives()) return;
  Object& opened = list->Copy(&canvas->Owner());
  opened_ = opened;
  opened.SetName(list->Name());
  opened.SetAnchors({.pivot = list->Anchors().pivot, .size = list->Size()});
  opened.SetPosition(list->Position());
  float foot = opened.LocalPosition().y + opened.LocalRect().low.y;
  if (foot < canvas->Owner().LocalRect().low.y)
    opened.SetOffset(opened.Offset() + Vec2(0, Owner().Size().y + opened.Size().y));
  opened.Add<Canvas>().order = ListOrder;
  Object* first = opened.FindBelow(row->Name());
  Object* chosen = nullptr;
  for (std::size_t i = 0; first && i < options.size(); ++i) {
    Object& line = first->Copy(first->Parent());
    line.SetName(first->Name());
    line.SetActive(true);
    if (int(i) == value) chosen = &line;
    if (Label* label = line.GetBelow<Label>(true)) label->SetText(options[i]);
    if (Button* button = line.GetBelow<Button>(true)) {
      button->clicked.Add(Life(), [this, i] {
        Close();
        SetValue(int(i));
      });
    }
  }
  if (first) first->Destroy();
  Object* outside = around.Lives() ? opened.FindBelow(around->Name()) : nullptr;
  if (Button* button = outside ? outside->Get<Button>() : nullptr)
    button->clicked.Add(Life(), [this] { Close(); });
  opened.SetActive(true);
  if (ScrollView* lines = opened.GetBelow<ScrollView>(true); lines && chosen) lines->Show(*chosen);
}

void Dropdown::Close() {
  if (opened_.Lives()) opened_->Destroy();
  opened_ = nullptr;
}

}
