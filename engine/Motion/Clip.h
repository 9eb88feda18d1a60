#pragma once

// A movement that was drawn by hand: a table whose columns are moments and whose rows are what moves.
//
//   clip Open .3
//   time                 0      .1    .3
//   ease                 soft   out   back
//   Frame:scale          .86    1.1   1
//   Veil:Image.colour.a  0      .     .6
//   event                .      .     Sounds.Play(open)
//
// `ease` says how values arrive at their column; a dot leaves one out. Several numbers are joined by commas,
// words (a sprite, a face) change at once.
//
// A row names an object below the animator's and a member: `Icon:Image.fill`, `:Label.text`; or one of the
// object's own measures: at, offset, size, pivot, scale, turn, shown. A last .x, .y, .z or .r, .g, .b, .a
// takes one number of it. Rows without a colon are joints, for the figure on the animator's object.
//
// An event is a word that listeners of the animator hear, or the call of a component's operation.

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enum.h"
#include "engine/Core/Vectors.h"

namespace engine {

class Bundle;

// `back` shoots a tenth past its mark and returns, `hold` jumps at the column's moment.
ENUM(Arrival, lin, in, out, soft, back, hold)
float Arrived(Arrival arrival, float time);

struct Clip {
  struct Key {
    float time = 0;
    Arrival arrival = Arrival::soft;
    Vec4 numbers{0};
    std::string word;
  };
  struct Row {
    std::string name;
    // How many numbers each key has; 0 for words.
    int count = 0;
    std::vector<Key> keys;
    int line = 0;

    Vec4 NumbersAt(float seconds) const;
    const std::string& WordAt(float seconds) const;
  };
  struct Event {
    float time = 0;
    std::string text;
    int line = 0;
  };

  std::string name;
  float seconds = 1;
  // `loop`: begins again; `cut`: a figure takes the pose at once instead of gliding into it; `rest`: it
  // stands relaxed, not ready to fight.
  bool loops = false, cuts = false, rests = false;
  // In the order of their times.
  std::vector<Event> events;
  std::vector<Row> rows;

  const Row* Find(std::string_view row) const;
};

// The clips of one file.
class ClipBook {
public:
  // Throws std::invalid_argument with file and line.
  ClipBook(std::string_view text, std::string file);

  const std::string& File() const { return file_; }
  const std::vector<Clip>& Clips() const { return clips_; }
  // A clip may have a form for one kind of figure, "Walk.wolf", beside the one for all others. Null if there
  // is neither.
  const Clip* Find(std::string_view name, std::string_view kind = {}) const;

private:
  std::string file_;
  std::vector<Clip> clips_;
  std::map<std::string, std::size_t, std::less<>> places_;
};

}
