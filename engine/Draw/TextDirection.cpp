/*
 * Judges a letter's direction by its Unicode script, which HarfBuzz looks up.
 */
#include "engine/Draw/TextDirection.h"

#include <hb.h>

namespace engine {

namespace {

hb_script_t ScriptOf(char32_t letter) { return hb_unicode_script(hb_unicode_funcs_get_default(), letter); }

}

bool IsRightToLeft(char32_t letter) {
  // Nearly all texts lie outside these two ranges.
  constexpr char32_t Hebrew = 0x590, Devanagari = 0x900, HebrewForms = 0xFB1D;
  // Kana such as U+3042 end here without a lookup; Arabic U+0627 goes on to it.
  if (letter < Hebrew || (letter >= Devanagari && letter < HebrewForms)) return false;
  return hb_script_get_horizontal_direction(ScriptOf(letter)) == HB_DIRECTION_RTL;
}

bool IsLeftToRight(char32_t letter) {
  auto script = ScriptOf(letter);
  // The digit 7 is common and the accent U+0301 inherited, so both functions return false for
  // them.
  return script != HB_SCRIPT_COMMON && script != HB_SCRIPT_INHERITED && !IsRightToLeft(letter);
}

}
