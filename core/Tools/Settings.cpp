#include "core/Tools/Settings.h"

#include "base/Home.h"
#include "base/Log.h"

namespace Vorn {

const Plist::いに& Settings::File() {
  static const Plist::いに file = [] {
    Plist::いに file(base::Home::Path("vorn.ini"));
    try {
      file.Load();
    } catch (const std::exception&) {
      // The sections before the fault count.
      base::Log::CurrentException("Reading vorn.ini");
    }
    return file;
  }();
  return file;
}

}
