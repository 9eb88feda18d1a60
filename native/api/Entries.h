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

#define TABLE "native/api/CoreTable.inc"
#include "native/api/Declare.inc"
#define TABLE "native/api/ExtensionTable.inc"
#include "native/api/Declare.inc"

}
