#include "engine/Controls/TextEdit.h"

#include <algorithm>
#include <limits>

#include "base/Utf.h"

namespace engine {

namespace {

constexpr char32_t Joiner = 0x200D;

// Accents, voicing marks, forms of emoji and of rare name characters: they stand on the character before
// them.
bool IsAttached(char32_t c) {
  auto in = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
  return in(0x300, 0x36F) || in(0x3099, 0x309A) || in(0xFE00, 0xFE0F) || in(0x1F3FB, 0x1F3FF) ||
         in(0xE0100, 0xE01EF) || c == 0x20E3 || c == Joiner;
}

std::size_t Units(char32_t c) { return c > 0xFFFF ? 2 : 1; }

std::size_t Units(std::u32string_view text) {
  std::size_t units = 0;
  for (char32_t c : text) units += Units(c);
  return units;
}

}

void TextEdit::SetText(std::string_view text) {
  composition_.clear();
  text_ = Fitting(text, limit > 0 ? std::size_t(limit) : std::numeric_limits<std::size_t>::max());
  caret_ = anchor_ = text_.size();
}

std::string TextEdit::Selected() const {
  return base::ToUtf8(text_.substr(SelectionStart(), SelectionEnd() - SelectionStart()));
}

// A place between two characters that belong together is moved out of them.
std::size_t TextEdit::Aligned(std::size_t place, bool forwards) const {
  place = std::min(place, text_.size());
  while (place > 0 && place < text_.size() && (IsAttached(text_[place]) || text_[place - 1] == Joiner))
    forwards ? ++place : --place;
  return place;
}

void TextEdit::Place(std::size_t caret, bool selects) {
  caret_ = Aligned(caret, caret > caret_);
  if (!selects) anchor_ = caret_;
}

void TextEdit::SelectAll() { anchor_ = 0, caret_ = text_.size(); }

std::u32string TextEdit::Fitting(std::string_view text, std::size_t room) const {
  std::u32string fitting;
  std::size_t units = 0;
  char32_t before = 0;
  for (char32_t c : base::ToUtf32(text)) {
    bool isSecondHalf = c == '\n' && before == '\r';
    before = c;
    if (isSecondHalf) continue;
    if (c == '\r') c = '\n';
    if (kind == FieldKind::Digits || kind == FieldKind::Letters) {
      if (c >= 0xFF01 && c <= 0xFF5E) c -= 0xFEE0;
      bool isDigit = c >= '0' && c <= '9';
      bool isLetter = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
      if (!isDigit && !(isLetter && kind == FieldKind::Letters)) continue;
    }
    if (c == '\n' ? !hasLines : c < ' ' || c == 0x7F) continue;
    units += Units(c);
    if (units > room) break;
    fitting += c;
  }
  // What would have been joined to the next one stands alone now.
  while (units > room && fitting.ends_with(Joiner)) fitting.pop_back();
  return fitting;
}

bool TextEdit::Insert(std::string_view text) {
  composition_.clear();
  std::size_t room = std::numeric_limits<std::size_t>::max();
  if (limit > 0) {
    std::size_t kept =
        Units(text_) - Units(text_.substr(SelectionStart(), SelectionEnd() - SelectionStart()));
    room = kept < std::size_t(limit) ? std::size_t(limit) - kept : 0;
  }
  std::u32string fitting = Fitting(text, room);
  if (fitting.empty()) return false;
  std::size_t start = SelectionStart();
  text_.replace(start, SelectionEnd() - start, fitting);
  caret_ = anchor_ = start + fitting.size();
  return true;
}

bool TextEdit::Erase(bool forwards) {
  if (!HasSelection()) Step(forwards, true);
  if (!HasSelection()) return false;
  std::size_t start = SelectionStart();
  text_.erase(start, SelectionEnd() - start);
  caret_ = anchor_ = start;
  return true;
}

void TextEdit::Step(bool forwards, bool selects) {
  if (HasSelection() && !selects) {
    caret_ = anchor_ = forwards ? SelectionEnd() : SelectionStart();
    return;
  }
  if (forwards ? caret_ == text_.size() : caret_ == 0) return;
  caret_ = Aligned(forwards ? caret_ + 1 : caret_ - 1, forwards);
  if (!selects) anchor_ = caret_;
}

void TextEdit::Compose(std::string_view text, int caret, int selected) {
  if (!text.empty() && HasSelection()) Erase(true);
  composition_ = base::ToUtf32(text);
  // Some inputs tell no caret; it stands at the end then.
  bool isKnown = caret > 0 || selected > 0;
  composedCaret_ =
      isKnown ? std::min(std::size_t(std::max(caret, 0)), composition_.size()) : composition_.size();
  converted_ = std::min(std::size_t(std::max(selected, 0)), composition_.size() - composedCaret_);
}

std::u32string TextEdit::Shown() const {
  std::u32string shown = text_;
  if (kind == FieldKind::Password) shown.assign(text_.size(), U'●');
  return shown.insert(caret_, composition_);
}

}
