#pragma once

#include "core/QueltoSharp/Binding/Stub.h"

namespace QueltoSharp {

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
