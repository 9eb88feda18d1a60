// sound: writes one sound of content/scores as an Ogg file, to be listened to while it is being written.
//
//   sound music home out.ogg
//   sound effect tap out.ogg
//   sound voice ren greet out.ogg

#include <iostream>

#include "base/Home.h"
#include "tools/sound/SoundLibrary.h"

int main(int count, char** arguments) {
  std::vector<std::string> words(arguments + 1, arguments + count);
  bool isKnown = words.size() == 4 ? words[0] == "voice"
                                   : words.size() == 3 && (words[0] == "music" || words[0] == "effect");
  if (!isKnown) {
    std::cerr << "usage: sound music NAME FILE | effect NAME FILE | voice WHO WHAT FILE\n";
    return 2;
  }
  try {
    sound::SoundLibrary library("content/scores");
    base::ReplaceFile(words.back(), words[0] == "music"    ? library.Music(words[1])
                                    : words[0] == "effect" ? library.Effect(words[1])
                                                           : library.Voice(words[1], words[2]));
  } catch (const std::exception& error) {
    std::cerr << "sound: " << error.what() << '\n';
    return 1;
  }
}
