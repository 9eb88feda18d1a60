#pragma once

// Plays the game by the lines of a file, as a player would: every touch and every key goes through the
// window.
//
//   wait text "タップして始める"    # until it can be seen; 30 seconds unless told
//   tap Start
//   wait object NameInput 5
//   tap Name
//   type "シオン"
//   tap "OK" 1                    # the first control with that caption; 2 would be the second
//   wait no object NameInput
//   shot title                    # writes title.png
//
//   expect no text "…"   expect object NAME   expect no object NAME   wait no text "…"   wait no object NAME
//   hold NAME SECONDS   hold at X Y SECONDS   tap at X Y
//   drag NAME DX DY   drag at X Y DX DY   pinch X Y FROM TO   sleep SECONDS
//   key escape   key enter   erase LETTERS
//   read OBJECT code      what is written in that object; in later lines of any player $code stands for it
//   allow "…"             from here on mistakes that hold these words don't fail this player's lines
//
// A line fails when a mistake is logged meanwhile (base/Log.h), and when it leaves a text on the screen that
// is larger than its frame. "shot" also fails when two texts lie on each other in the picture. DriveScript.h
// tells how files include one another and address several players. Each player is a program of its own; a
// line begins when the one before it is over, whoever played that.
//
// Places and ways are in design units: 1080 by 1920, y down. What is still moving, covered or switched off is
// waited for a while, then the line fails. The program adds its own commands, and runs frames until the drive
// is over:
//
//   Drive drive(ReadFile(file), file, window, shots);
//   drive.Add("wait scene", WaitScene);
//   drive.Start();
//   while (!drive.IsOver()) Loop::RunFrame();
//   return drive.Problem().empty() ? 0 : 1;

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Core/Entity.h"
#include "engine/Core/Routine.h"
#include "engine/Draw/Window.h"
#include "engine/Drive/DriveNotes.h"
#include "engine/Drive/DriveScript.h"

namespace engine {

class Button;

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
  // In this scene texts may lie on each other.
  std::optional<std::string> crowdedScene;
  // Makes this the drive of one player among those who share `folder`. `played` is how many steps lie behind:
  // the program may have been started anew.
  void Join(int player, const std::filesystem::path& folder, int played);
  // Reads all lines first: one that can't be understood fails before anything is played.
  void Start();
  bool IsOver() const { return isOver_; }
  // The first line that didn't hold, and why: `start.drive:7: tap "出撃": it is switched off`. Empty if all
  // did. A picture of that moment is "failed.png".
  const std::string& Problem() const { return problem_; }
  // The step that is being played, from 1 on, among those of all players and included files.
  int Step() const { return step_; }
  int Player() const { return player_; }
  // The highest number that a line is addressed to; known after Start.
  int PlayerCount() const;
  DriveNotes& Notes() { return notes_; }
  // Ends the play for all players.
  void Abort(const std::string& problem);
  // Tells the other players that the running step is over, for a command that ends the program.
  void MarkPlayed();
  // Throws DriveFailure for the first mistake that isn't allowed.
  void CheckMistakes();

  // Plays one line that stands in no file. Throws what makes it fail.
  Routine<> Perform(DriveLine line);
  // A finger at a point in pixels, which stays so long and then moves so far.
  Routine<> Touch(Vec2 point, Vec2 way = {0, 0}, double seconds = 0);

  // The Loop::FrameNumber() at which so many seconds of the player's own time have passed, however fast the
  // game's clock runs. Frames are counted, since a machine that does other work makes everything take longer
  // that a play waits for.
  static uint64_t LastFrame(double seconds);
  // Until something holds; fails with `otherwise` after so many of these seconds.
  static Routine<> WaitUntil(std::function<bool()> holds, double seconds, std::string otherwise);
  static constexpr double Patience = 30;

private:
  struct Named {
    std::string name;
    Command run;
  };

  const Named* Find(const DriveLine& line) const;
  void Fail(const DriveStep& step, std::string_view why);
  DriveLine WithValues(const DriveLine& line) const;
  Routine<> Play();
  Routine<> WaitForOthers(int step);
  Routine<> Pinch(DriveLine line);
  Routine<> ReadValue(DriveLine line);
  struct Reached {
    // None for a control that is no button.
    Handle<Button> button;
    Vec2 point{0, 0};
  };
  Routine<Reached> Reach(DriveLine line, int number);
  Routine<> Tap(DriveLine line, int number, double seconds, int tries = 1);
  Routine<> Drag(DriveLine line);
  Routine<> Type(DriveLine line);
  Routine<> Shoot(DriveLine line);
  void WritePicture(const std::string& name) const;
  void AddOwn();

  std::vector<Named> commands_;
  std::vector<DriveStep> steps_;
  std::vector<std::string> allowed_;
  DriveNotes notes_;
  std::string text_, file_, shots_, problem_;
  Window& window_;
  Started<> playing_;
  int step_ = 0, player_ = 1;
  bool isOver_ = false;
};

}
