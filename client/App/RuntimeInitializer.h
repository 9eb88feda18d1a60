#pragma once

namespace Vorn {

// Brings up, in a fixed order, what lasts as long as the program, so that every scene can rely on it from its
// first frame. Each scene calls this when it is created; the first one does the work. Should a step fail, the
// next scene begins anew.
class RuntimeInitializer {
public:
  static void Initialize();

private:
  static inline bool isInitialized_ = false;
};

}
