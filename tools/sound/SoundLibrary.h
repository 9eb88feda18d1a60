#pragma once

// All sounds of content/scores by name: pieces of music, effects, and what each character says.

#include <filesystem>
#include <string>

#include "tools/sound/Recipe.h"
#include "tools/sound/VoiceBook.h"

namespace sound {

// That of the code: when it changes, the same texts may sound different.
std::string Fingerprint();

class SoundLibrary {
public:
  explicit SoundLibrary(const std::filesystem::path& scores);

  // Each as an Ogg file. They throw std::invalid_argument for what isn't there or can't be read.
  std::string Music(const std::string& name) const;
  std::string Effect(const std::string& name) const;
  std::string Voice(const std::string& speaker, const std::string& feeling) const;

  bool HasEffect(const std::string& name) const { return effects_.Has(name); }

  // All texts that a sound is made of; it is the same as long as they are.
  std::string MusicSource(const std::string& name) const;
  const std::string& EffectSource() const { return effectText_; }
  const std::string& VoiceSource() const { return voiceText_; }
  const VoiceBook& Voices() const { return voices_; }

private:
  std::filesystem::path folder_;
  std::string instrumentText_, effectText_, voiceText_;
  RecipeBook instruments_, effects_;
  VoiceBook voices_;
};

}
