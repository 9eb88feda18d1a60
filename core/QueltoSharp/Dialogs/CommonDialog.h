#pragma once

#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

// Around the use of all dialogs. Those that are left go with Cleanup.
class CommonDialog {
public:
  static void Init(void* hInstance) { NativeMethods::ZqCommonDialogInit(hInstance); }
  static void Cleanup(void* hInstance) { NativeMethods::ZqCommonDialogDispose(hInstance); }

private:
  struct NativeMethods {
    STUB_AS(ZqCommonDialogInit, QltCommonDialogInit)
    STUB_AS(ZqCommonDialogDispose, QltCommonDialogDispose)
  };
};

}
