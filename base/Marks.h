#pragma once

// For modules that link HarfBuzz, which knows the kinds of letters.

#include <hb.h>

namespace base {

// Accents and the like, which stand on the letter before them.
inline bool IsMark(char32_t letter) {
  switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), letter)) {
  case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
  case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK:
  case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK: return true;
  default: return false;
  }
}

}
