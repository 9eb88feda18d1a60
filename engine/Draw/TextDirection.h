#pragma once

namespace engine {

// Arabic, Hebrew and their relatives run from right to left, also in the middle of other text.
bool IsRightToLeft(char32_t letter);
// Letters of all other scripts. Digits, blanks and signs follow what stands around them.
bool IsLeftToRight(char32_t letter);

}
