#pragma once

// Plays the game by the lines of a file, as a player would: every touch and every key goes through the
// window.
//
//   wait text "TAP TO START"      # until it can be seen; 30 seconds unless told
//   tap "TAP TO START"
//   wait object NameDialog 5
//   tap Field
//   type "シオン"
//   tap "決定" 2                   # the second control with that caption
//   expect text "ようこそ"
//   shot home                     # writes home.png
//
//   expect no text "…"   expect object NAME   hold NAME SECONDS   drag NAME DX DY   tap at X Y   sleep
//   SECONDS
//
// Places and ways are those of the sheets: 1080 by 1920, y down. What is still moving, covered or switched
// off is waited for a while, then the line fails. The program adds its own commands, and runs frames until
// the drive is over:
//
//   Drive drive(ReadFile(file), file, window, shots);
//   drive.Add("wait scene", WaitScene);
//   drive.Start();
//   while (!drive.IsOver()) Loop::RunFrame();
//   return drive.Problem().empty() ? 0 : 1;

#include <functional>
#include <string>
#include <vector>

#include "engine/Core/Routine.h"
#include "engine/Draw/Window.h"
#include "engine/Drive/DriveLine.h"

namespace engine {

class Drive {
public:
  using KeepsRoutines = void;
  // A line is over with its routine, and has failed when that throws. It gets the line without the command's
  // own words.
  using Command = std::function<Routine<>(DriveLine)>;

  // Pictures go to the folder `shots`.
  Drive(std::string text, std::string file, Window& window, std::string shots = "");
  ~Drive();
  Drive(const Drive&) = delete;
  Drive& operator=(const Drive&) = delete;

  void Add(std::string command, Command run);
  // Reads all lines first: one that can't be understood fails before anything is played.
  void Start();
  bool IsOver() const { return isOver_; }
  // The first line that didn't hold, and why: `start.drive:7: tap "出撃": it is switched off`. Empty if all
  // did. A picture of that moment is "failed.png".
  const std::string& Problem() const { return problem_; }
  // The line that is being played.
  int Line() const { return line_; }

  // Until something holds; fails with `otherwise` after so many seconds of the player's own time, however
  // fast the game's clock runs.
  static Routine<> WaitUntil(std::function<bool()> holds, double seconds, std::string otherwise);
  static constexpr double Patience = 30;

private:
  struct Named {
    std::string name;
    Command run;
  };

  const Named* Find(const DriveLine& line) const;
  void Fail(const DriveLine& line, std::string_view why);
  Routine<> Play();
  Routine<> Touch(Vec2 point, Vec2 way, double seconds);
  Routine<> Tap(DriveLine line, int number, double seconds);
  Routine<> Drag(DriveLine line);
  Routine<> Type(DriveLine line);
  Routine<> Shoot(DriveLine line);
  void WritePicture(const std::string& name) const;
  void AddOwn();

  std::vector<Named> commands_;
  std::vector<DriveLine> lines_;
  std::string text_, file_, shots_, problem_;
  Window& window_;
  Started<> playing_;
  int line_ = 0;
  bool isOver_ = false;
};

}
