#pragma once

#include <malloc.h>

namespace base {

// Lets all threads allocate from one heap; to be called before the first thread starts. Pictures are decoded
// by whichever worker is free. With a heap for each, every worker would fetch its own large buffers from the
// system and keep them, and touching new memory takes longer than the decoding itself.
inline void UseOneHeap() { mallopt(M_ARENA_MAX, 1); }

}
