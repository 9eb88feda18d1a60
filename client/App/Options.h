#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

namespace Vorn {

// The words behind the program's name; ./play --help explains those meant for players.
struct Options {
  bool IsHeadless = false;
  // The lines to play, and where their pictures go.
  std::string Drive, Shots;
  // Goes on behind this step: the program has started itself anew.
  int DriveStep = 0;
  // Which player of the drive this is, and the folder through which its players keep in step.
  int Player = 1;
  std::string DriveFolder;
  // A panel with what developers switch lies over the game.
  bool HasDebugPanel = false;
  // Of the picture. A window takes their shape, and the height that fits the display.
  int Width = 1080, Height = 1920;

  struct Fault : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  static Options Read(const std::vector<std::string>& words);
  // The words that give these options again.
  std::vector<std::string> Words() const;
};

}
