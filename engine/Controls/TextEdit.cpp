#include "engine/Controls/TextEdit.h"

#include <algorithm>
#include <cctype>
#include <limits>
#include <utility>

#include "base/Utf.h"
#include "engine/Draw/Clusters.h"

namespace engine {

namespace {

constexpr std::size_t MostSteps = 100;

enum class Kind { Blank, Sign, Letter, Kana, Kanji };
// A double click selects neighbours of one kind.
Kind KindOf(char32_t c) {
  auto in = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
  if (c <= ' ' || c == 0xA0 || c == 0x3000) return Kind::Blank;
  if (in(0x3041, 0x30FF) || in(0xFF66, 0xFF9F)) return Kind::Kana;
  if (in(0x3400, 0x9FFF) || in(0x20000, 0x3FFFF) || c == U'々') return Kind::Kanji;
  bool isSign = c < 0x80 ? !std::isalnum(int(c)) : in(0x2000, 0x303F) || in(0xFF00, 0xFFEF) || c > 0x1F000;
  return isSign ? Kind::Sign : Kind::Letter;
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
  steps_.clear();
  text_ = Fitting(text, limit > 0 ? std::size_t(limit) : std::numeric_limits<std::size_t>::max());
  caret_ = anchor_ = text_.size();
}

std::string TextEdit::Selected() const {
  return base::ToUtf8(text_.substr(SelectionStart(), SelectionEnd() - SelectionStart()));
}

// A place between two characters that belong together is moved out of them.
std::size_t TextEdit::Aligned(std::size_t place, bool forwards) const {
  place = std::min(place, text_.size());
  while (IsAttached(text_, place)) forwards ? ++place : --place;
  return place;
}

void TextEdit::Place(std::size_t caret, bool selects) {
  caret_ = Aligned(caret, caret > caret_);
  if (!selects) anchor_ = caret_;
}

void TextEdit::SelectAll() { anchor_ = 0, caret_ = text_.size(); }

void TextEdit::SelectWord(std::size_t place) {
  if (text_.empty()) return;
  anchor_ = caret_ = std::min(place, text_.size() - 1);
  auto isAlike = [&, kind = KindOf(text_[caret_])](std::size_t other) {
    return IsAttached(text_, other) || KindOf(text_[other]) == kind;
  };
  while (anchor_ > 0 && isAlike(anchor_ - 1)) --anchor_;
  while (caret_ < text_.size() && isAlike(caret_)) ++caret_;
}

void TextEdit::Remember(bool isTyping) {
  bool goesOn =
      isTyping && !steps_.empty() && steps_.back().isTyping && typedTo_ == caret_ && !HasSelection();
  if (goesOn) return;
  if (steps_.size() == MostSteps) steps_.erase(steps_.begin());
  steps_.push_back({text_, caret_, anchor_, isTyping});
}

bool TextEdit::Undo() {
  if (steps_.empty()) return false;
  text_ = std::move(steps_.back().text);
  caret_ = steps_.back().caret, anchor_ = steps_.back().anchor;
  steps_.pop_back();
  return true;
}

// What the kind of field takes of a text.
std::u32string TextEdit::Taken(std::string_view text) const {
  constexpr std::u32string_view breaks = U"\n\v\f\r\u0085\u2028\u2029";
  std::u32string taken;
  char32_t before = 0;
  bool isParted = false;
  for (char32_t c : base::ToUtf32(text)) {
    bool isSecondHalf = c == '\n' && before == '\r';
    before = c;
    if (isSecondHalf) continue;
    if (breaks.find(c) != breaks.npos) c = '\n';
    if (kind != FieldKind::Text) {
      if (c >= 0xFF01 && c <= 0xFF5E) c -= 0xFEE0;
      bool isDigit = c >= '0' && c <= '9';
      bool isLetter = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
      if (isDigit || (isLetter && kind != FieldKind::Digits)) taken += c;
    } else if (c == '\t' || (c == '\n' && !hasLines)) {
      // Lines and cells of a table that are pasted into one line stay apart.
      isParted = !taken.empty();
    } else if (c == '\n' || (c >= ' ' && c != 0x7F)) {
      if (std::exchange(isParted, false)) taken += U' ';
      taken += c;
    }
  }
  return taken;
}

std::u32string TextEdit::Fitting(std::string_view text, std::size_t room) const {
  std::u32string fitting;
  std::size_t units = 0;
  for (char32_t c : Taken(text)) {
    units += Units(c);
    fitting += c;
    if (units > room) break;
  }
  if (units <= room) return fitting;
  // Half a flag says nothing, and what would have been joined to the next one stands alone now.
  constexpr char32_t FirstFlagLetter = 0x1F1E6, LastFlagLetter = 0x1F1FF;
  bool isFlag = fitting.back() >= FirstFlagLetter && fitting.back() <= LastFlagLetter;
  if (isFlag && IsAttached(fitting, fitting.size() - 1)) fitting.pop_back();
  fitting.pop_back();
  while (fitting.ends_with(ZeroWidthJoiner)) fitting.pop_back();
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
  bool isTyping = fitting.size() == 1 && KindOf(fitting[0]) != Kind::Blank;
  Remember(isTyping);
  std::size_t start = SelectionStart();
  text_.replace(start, SelectionEnd() - start, fitting);
  caret_ = anchor_ = typedTo_ = start + fitting.size();
  return true;
}

bool TextEdit::Erase(bool forwards) {
  if (!HasSelection()) Step(forwards, true);
  if (!HasSelection()) return false;
  Remember(false);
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

void TextEdit::Confirm() {
  if (IsComposing()) Insert(base::ToUtf8(composition_));
}

std::u32string TextEdit::Shown() const {
  std::u32string shown = text_;
  if (kind == FieldKind::Password) shown.assign(text_.size(), U'●');
  return shown.insert(caret_, composition_);
}

}
