#pragma once

// A text being typed, without any look: characters, caret, selection, the Japanese input that is not
// confirmed yet. Places count characters (code points); what belongs to the character before it, such as an
// accent, is never parted from it. The limit counts UTF-16 units, as the server does.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enum.h"

namespace engine {

// Digits and Letters (which include digits) drop everything else; full-width ones are turned into plain ones.
// A password takes the same as Letters, is shown as dots and never copied.
ENUM(FieldKind, Text, Digits, Letters, Password)

class TextEdit {
public:
  FieldKind kind = FieldKind::Text;
  bool hasLines = false;
  // 0 for none.
  int limit = 0;

  const std::u32string& Text() const { return text_; }
  // What fits the kind and the limit; the caret goes to the end.
  void SetText(std::string_view text);

  std::size_t Caret() const { return caret_; }
  std::size_t SelectionStart() const { return std::min(caret_, anchor_); }
  std::size_t SelectionEnd() const { return std::max(caret_, anchor_); }
  bool HasSelection() const { return caret_ != anchor_; }
  std::string Selected() const;
  // Selecting, the other end of the selection stays.
  void Place(std::size_t caret, bool selects);
  void SelectAll();
  // What belongs together around a character: a word, or in Japanese the kana or kanji that stand side by
  // side.
  void SelectWord(std::size_t place);

  // Puts it in the selection's place, as much as fits. False when nothing has changed.
  bool Insert(std::string_view text);
  bool Erase(bool forwards);
  // Takes back the last change; letters typed one after the other are one. False when there is none.
  bool Undo();
  // To the next or the last character.
  void Step(bool forwards, bool selects);

  // What the Japanese input shows at the caret for now, the caret's place in it and the part that is being
  // converted.
  void Compose(std::string_view text, int caret, int selected);
  // Puts it into the text as it is shown.
  void Confirm();
  bool IsComposing() const { return !composition_.empty(); }
  std::size_t ComposedLength() const { return composition_.size(); }
  std::size_t ComposedCaret() const { return composedCaret_; }
  std::size_t ConvertedLength() const { return converted_; }

  // As it is seen, with the composition in its place and dots for a password.
  std::u32string Shown() const;

private:
  std::u32string Taken(std::string_view text) const;
  std::u32string Fitting(std::string_view text, std::size_t room) const;
  std::size_t Aligned(std::size_t place, bool forwards) const;

  // Keeps the text for Undo.
  void Remember(bool isTyping);

  struct Before {
    std::u32string text;
    std::size_t caret, anchor;
    bool isTyping;
  };
  std::u32string text_, composition_;
  std::size_t caret_ = 0, anchor_ = 0, composedCaret_ = 0, converted_ = 0;
  std::vector<Before> steps_;
  // The end of what was inserted last.
  std::size_t typedTo_ = 0;
};

}
