/*
 * Reads the texts of a folder once and makes Ogg files from them on request. Effects and voices
 * come straight from their books, while a piece of music is read from its own file at each call
 * and played on the shared instruments.
 */
#include "tools/sound/SoundLibrary.h"

#include <stdexcept>

#include "base/Home.h"
#include "tools/sound/OggFile.h"
#include "tools/sound/Orchestra.h"

namespace sound {

std::string Fingerprint() { return SOUND_FINGERPRINT; }

// The books are built from the texts, so the texts have to be declared before them in the class.
SoundLibrary::SoundLibrary(const std::filesystem::path& scores)
    : folder_(scores), instrumentText_(base::ReadFile(scores / "instruments.txt")),
      effectText_(base::ReadFile(scores / "effects.txt")), voiceText_(base::ReadFile(scores / "voices.txt")),
      instruments_(instrumentText_, (scores / "instruments.txt").native()),
      effects_(effectText_, (scores / "effects.txt").native()),
      voices_(voiceText_, (scores / "voices.txt").native()) {}

std::string SoundLibrary::MusicSource(const std::string& name) const {
  // The instruments belong to it, as a change to them alters the piece.
  return base::ReadFile(folder_ / "music" / (name + ".txt")) + instrumentText_;
}
std::string SoundLibrary::Music(const std::string& name) const {
  std::string file = folder_ / "music" / (name + ".txt");
  Score score(base::ReadFile(file), file);
  // Score names the file in its own errors; those from playing get it here.
  try {
    auto piece = Orchestra(instruments_).Play(score);
    if (!piece.loopStart) return ToOgg(piece.wave);
    // The game goes on from there when the file ends.
    return ToOgg(piece.wave, {{"LOOPSTART", std::to_string(*piece.loopStart)},
                              {"LOOPLENGTH", std::to_string(Length(piece.wave) - *piece.loopStart)}});
  } catch (const std::invalid_argument& fault) {
    throw std::invalid_argument(file + ": " + fault.what());
  }
}
std::string SoundLibrary::Effect(const std::string& name) const { return ToOgg(effects_.Effect(name)); }
std::string SoundLibrary::Voice(const std::string& speaker, const std::string& feeling) const {
  return ToOgg(voices_.Speak(speaker, feeling));
}

}
