#include "server/Players/SearchForm.h"

#include <hb.h>

#include "base/Utf.h"

namespace server {

namespace {

// Half-width katakana from U+FF66 on, in full width. The last two are the voicing marks that join the letter
// before them.
constexpr std::u32string_view Katakana =
    U"ヲァィゥェォャュョッーアイウエオカキクケコサシスセソ"
    U"タチツテトナニヌネノハヒフヘホマミムメモヤユヨラリルレロワン\u3099\u309A";
constexpr char32_t HalfWidthKatakana = 0xFF66;
// Some keyboards add them to a sign such as ☺, others don't.
constexpr char32_t TextStyle = 0xFE0E, EmojiStyle = 0xFE0F;

char32_t Widened(char32_t letter) {
  if (letter == U'　') return U' ';
  if (letter >= U'！' && letter <= U'～') return letter - U'！' + U'!';
  bool isNarrow = letter >= HalfWidthKatakana && letter < HalfWidthKatakana + Katakana.size();
  return isNarrow ? Katakana[letter - HalfWidthKatakana] : letter;
}

char32_t InHiragana(char32_t letter) {
  return letter >= U'ァ' && letter <= U'ヶ' ? letter - U'ァ' + U'ぁ' : letter;
}

}

std::string SearchForm(std::string_view name) {
  std::u32string form;
  for (char32_t letter : base::ToUtf32(base::Trim(name))) {
    if (letter == TextStyle || letter == EmojiStyle) continue;
    letter = InHiragana(Widened(letter));
    hb_codepoint_t joined;
    if (!form.empty() && hb_unicode_compose(hb_unicode_funcs_get_default(), form.back(), letter, &joined)) {
      form.back() = joined;
    } else {
      form += letter;
    }
  }
  return base::ToLower(base::ToUtf8(form));
}

}
