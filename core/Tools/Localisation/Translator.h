#pragma once

#include "base/Text.h"
#include "core/Tools/Localisation/LineBreaks.h"
#include "core/Tools/Localisation/LocaleManager.h"

namespace ﾛｹﾞーﾙ {

// The short way to translate a text of the program, which is its own key.
struct Translator {
  // "Translate"
  static base::Text 翻訳(const base::Text& text) {
    if (L::Current() == L::DEFAULT_LANG() || !L::Instance()) return text;
    return L::_(ソビエト拡張::ﾛｼｱ(text));
  }
  static base::Text を翻訳(const base::Text& src) { return 翻訳(src); }
  static base::Text T(const base::Text& src) { return 翻訳(src); }
};

}
