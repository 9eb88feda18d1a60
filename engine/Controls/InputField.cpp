#include "engine/Controls/InputField.h"

#include <algorithm>

#include "base/Utf.h"
#include "engine/Controls/Button.h"
#include "engine/Controls/TextMarks.h"
#include "engine/Core/Loop.h"
#include "engine/Draw/Device.h"
#include "engine/Input/Input.h"
#include "engine/Ui/Canvas.h"

namespace engine {

void InputField::SetText(const base::Text& value) {
  base::Text before = text;
  SetSilently(value);
  if (text == before) return;
  text = std::move(before);
  Typed();
}

void InputField::SetSilently(const base::Text& value) {
  TakeSettings();
  edit_.SetText(value);
  text = base::ToUtf8(edit_.Text());
  ShowText();
}

void InputField::Focus() {
  if (Answers()) Input::SetFocus(*this);
}

void InputField::Leave() {
  if (hasFocus_) Input::ClearFocus();
}

void InputField::OnCreated() {
  if (!label.Lives()) return;
  label->markup = false;
  label->wraps = hasLines;
  rest_ = label->Owner().Offset();
  // Drawn before the label, so that they lie under its letters.
  Object& place = Object::Create("Marks", label->Owner().Parent());
  place.SetSiblingIndex(label->Owner().SiblingIndex());
  marks_ = place.Add<TextMarks>();
  marks_->blocksTaps = false;
  SetSilently(text);
}

void InputField::OnFieldsWritten() {
  Selectable::OnFieldsWritten();
  if (marks_.Lives()) SetSilently(text);
}

void InputField::TakeSettings() {
  edit_.kind = kind;
  edit_.limit = limit;
  edit_.hasLines = hasLines;
}

void InputField::OnDisabled() {
  Selectable::OnDisabled();
  Leave();
}

void InputField::OnFocus() {
  hasFocus_ = true;
  TakeSettings();
  ShowText();
}

void InputField::OnBlur() {
  hasFocus_ = false;
  // What the Japanese input still shows is meant: who sees it and taps "send" expects it to be sent.
  edit_.Confirm();
  edit_.Place(edit_.Caret(), false);
  ShowText();
  Handle<InputField> self = this;
  Typed();
  if (self.Lives()) ended(text);
}

Rect InputField::TypingPlace() const {
  const Canvas* canvas = Canvas::Of(Owner());
  if (!canvas) return {};
  Rect place = canvas->ToScreen(Owner());
  if (!hasLines || !label.Lives()) return place;
  // A page may be high, so only the caret's line.
  auto spot = TextMarks::At(*label, edit_.Caret());
  auto screen = [&](float y) {
    return canvas->ToScreen(label->Owner().ToWorld(Vec3(spot.middle.x, y, 0))).y;
  };
  return {{place.low.x, screen(spot.middle.y - spot.half)},
          {place.high.x, screen(spot.middle.y + spot.half)}};
}

void InputField::OnPress(const Touch& touch) {
  Selectable::OnPress(touch);
  Focus();
  const Canvas* canvas = Canvas::Of(Owner());
  if (!hasFocus_ || edit_.IsComposing() || !canvas || !label.Lives()) return;
  Vec2 point = canvas->ToLocal(touch.place, label->Owner());
  std::size_t caret = TextMarks::Nearest(*label, point);
  edit_.Place(caret, touch.shift);
  // The nearest gap may lie behind the letter.
  bool isBefore = caret > 0 && point.x < TextMarks::At(*label, caret).middle.x;
  if (touch.clicks == 2) edit_.SelectWord(caret - isBefore);
  ShowText();
}

void InputField::OnDrag(const Touch& touch) {
  const Canvas* canvas = Canvas::Of(Owner());
  if (!hasFocus_ || edit_.IsComposing() || !canvas || !label.Lives()) return;
  edit_.Place(TextMarks::Nearest(*label, canvas->ToLocal(touch.place, label->Owner())), true);
  ShowText();
}

void InputField::OnTyped(const WindowEvent& event) {
  using Kind = WindowEvent::Kind;
  bool isKey = event.kind == Kind::KeyDown || event.kind == Kind::KeyUp;
  if (edit_.IsComposing() && !isKey) composedAt_ = Loop::FrameNumber();
  if (event.kind == Kind::Composition) {
    // A password is typed letter by letter.
    if (kind != FieldKind::Password) edit_.Compose(event.text, event.caret, event.selected);
  } else if (event.kind == Kind::Text) {
    edit_.Compose("", 0, 0);
    edit_.Insert(event.text);
  } else if (event.kind == Kind::KeyDown && !edit_.IsComposing()) {
    PressKey(event);
  }
  if (!hasFocus_) return;
  ShowText();
  Typed();
}

void InputField::PressKey(const WindowEvent& event) {
  // Some Japanese inputs also pass on the key that confirms or gives up a conversion.
  bool isForConversion = composedAt_ == Loop::FrameNumber();
  if (isForConversion && (event.key == Key::Enter || event.key == Key::Escape)) return;
  switch (event.key) {
  case Key::Backspace:
  case Key::Delete: edit_.Erase(event.key == Key::Delete); break;
  case Key::Left:
  case Key::Right: edit_.Step(event.key == Key::Right, event.shift); break;
  case Key::Up:
  case Key::Down: edit_.Place(BesideCaret(event.key == Key::Up ? -1 : 1), event.shift); break;
  case Key::Home: edit_.Place(0, event.shift); break;
  case Key::End: edit_.Place(edit_.Text().size(), event.shift); break;
  case Key::Enter: return PressEnter(event.shift);
  case Key::Escape: return Leave();
  case Key::A:
    if (event.control) edit_.SelectAll();
    break;
  case Key::C:
  case Key::X:
    if (!event.control || !edit_.HasSelection() || kind == FieldKind::Password) break;
    Device::SetClipboard(edit_.Selected());
    if (event.key == Key::X) edit_.Erase(true);
    break;
  case Key::V:
    if (event.control) edit_.Insert(Device::Clipboard());
    break;
  case Key::Z:
    if (event.control) edit_.Undo();
    break;
  default: break;
  }
}

void InputField::PressEnter(bool shift) {
  if (hasLines && (enterCalls.empty() || shift)) {
    edit_.Insert("\n");
  } else if (enterCalls.empty()) {
    Leave();
  } else {
    CallUpwards(Owner(), enterCalls, text);
  }
}

std::size_t InputField::BesideCaret(int lines) const {
  if (!label.Lives()) return edit_.Caret();
  auto spot = TextMarks::At(*label, edit_.Caret());
  int count = int(label->Layout().Lines().size()), line = count - 1;
  if (edit_.Caret() < label->Layout().Characters().size())
    line = int(label->Layout().Characters()[edit_.Caret()].line);
  if (line + lines < 0) return 0;
  if (line + lines >= count) return edit_.Text().size();
  float height = label->Layout().Lines()[std::size_t(line)].height;
  return TextMarks::Nearest(*label, spot.middle - Vec2(0, height * float(lines)));
}

// Tells of a text that differs from the last one told.
void InputField::Typed() {
  std::string now = base::ToUtf8(edit_.Text());
  if (text == now) return;
  text = std::move(now);
  Handle<InputField> self = this;
  changed(text);
  if (self.Lives() && !calls.empty()) CallUpwards(Owner(), calls, text);
}

void InputField::ShowText() {
  std::u32string shown = edit_.Shown();
  if (hint.Lives()) hint->SetActive(shown.empty());
  if (!label.Lives()) return;
  label->SetText(base::ToUtf8(shown));
  if (!marks_.Lives()) return;
  Follow();
  if (!hasFocus_) return marks_->Hide();
  marks_->Owner().SetAnchors(label->Owner().Anchors());
  std::size_t start = edit_.Caret(), caret = start + edit_.ComposedCaret();
  marks_->Show(label, edit_.IsComposing() ? caret : start, {edit_.SelectionStart(), edit_.SelectionEnd()},
               {start, start + edit_.ComposedLength()}, {caret, caret + edit_.ConvertedLength()});
}

void InputField::Follow() {
  Object& frame = label->Owner();
  Vec2 size = frame.Size(), text = label->Layout().Size();
  constexpr float Room = 4;
  if (!hasFocus_ || (text.x <= size.x && text.y <= size.y)) {
    shift_ = {0, 0};
  } else {
    std::size_t caret = edit_.Caret() + (edit_.IsComposing() ? edit_.ComposedCaret() : 0);
    auto spot = TextMarks::At(*label, caret);
    Rect view = frame.LocalRect();
    Vec2 low = spot.middle - Vec2(Room, spot.half) + shift_,
         high = spot.middle + Vec2(Room, spot.half) + shift_;
    shift_ += glm::max(view.low - low, Vec2(0)) + glm::min(view.high - high, Vec2(0));
    if (!hasLines) shift_.y = 0;
  }
  if (frame.Offset() != rest_ + shift_) frame.SetOffset(rest_ + shift_);
}

}
