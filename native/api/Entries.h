#pragma once

// Every entry of the library, declared from its table. The library defines `native::CkNew` and thereby
// exports "ruby$68$eval". The game takes the type from here and the name from `exports`, and binds it when it
// first calls it; a direct call doesn't link there. A part with a table of its own (audio) is declared the
// same way in its own header.

#include "native/api/Box.h"
#include "native/api/Ciphers.h"
#include "native/api/Dialogs.h"
#include "native/api/Nar.h"
#include "native/api/Objects.h"
#include "native/api/Png.h"
#include "native/api/Result.h"
#include "native/api/Sql.h"
#include "native/api/Streams.h"
#include "native/api/WaveForm.h"

#define EXPORT_NAME(ordinal) "ruby$" #ordinal "$eval"

namespace native {

extern "C" {
#define NAME(ordinal, name)
#define ENTRY(ordinal, name, result, arguments) result name arguments __asm__(EXPORT_NAME(ordinal));
#include "native/api/CoreTable.inc"
#include "native/api/ExtensionTable.inc"
#undef ENTRY
#undef NAME
}

namespace exports {
#define NAME(ordinal, name) inline constexpr const char* name = EXPORT_NAME(ordinal);
#define ENTRY(ordinal, name, result, arguments) NAME(ordinal, name)
#include "native/api/CoreTable.inc"
#include "native/api/ExtensionTable.inc"
#undef ENTRY
#undef NAME
}

}
