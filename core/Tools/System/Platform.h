#pragma once

// What the system under the game is asked for.

#include <functional>
#include <string>
#include <string_view>

namespace ツール {

// "Crunch crunch"
class ポリポリ {
public:
  using DispatchDelegaty = std::function<void()>;

  // The name of the language that needs no translation.
  static std::string SystemLocale() { return "trans"; }

  // "Initialise": remembers the main thread's dispatcher, once.
  static void 初期化();
  // "Clean up": the next 初期化 looks for a dispatcher anew.
  static void 後始末();
  // Runs the job on the main thread, later. Throws std::logic_error when no dispatcher is known.
  static void ﾃﾞｽﾊﾟｯﾁ(DispatchDelegaty delegaty);

  static void MassageBox(std::string_view title, std::string_view message);
  // For a failure after which the program ends.
  static void EmergencyMassageBox(std::string_view title, std::string_view message);

  // "Crash to desktop": asks the program to end, in the way that it has set at its start. From any thread.
  static void CTD();
  static void SetQuit(std::function<void()> quit);
};

}
