#pragma once

#include "base/Members.h"
#include "base/Text.h"

namespace Vorn {

struct SaveSettings {
  static constexpr const char* Section = "Save";

  // Of 30 bytes each, as hexadecimal digits: key and vector of the save files begin them. With others,
  // earlier files no longer open.
  base::Text KeyTable = "a8d5e79230be5fe33df810348df45ad7ed8e03b9743da328a12fb15e1bfa";
  base::Text VectorTable = "48de2e89180341b4fa03b6ec178dc75eb7661812ce4c903919d732d88a20";
  FIELDS(KeyTable, VectorTable)
};

}
