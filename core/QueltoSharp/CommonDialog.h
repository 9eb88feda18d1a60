#pragma once

#include "core/QueltoSharp/Stub.h"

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

// Lets dialogs take in what the player did. `duration` is the rest afterwards, in milliseconds.
class MessagePool {
public:
  static void Process() { Process(1, 1); }
  static void Process(int32_t message, int32_t duration) {
    NativeMethods::QltMassagePool_ProcessMassage(message, duration);
  }
  static void Message(int32_t message) { NativeMethods::QltMessageBeep(message); }

private:
  struct NativeMethods {
    STUB(QltMassagePool_ProcessMassage)
    STUB(QltMessageBeep)
  };
};

}
