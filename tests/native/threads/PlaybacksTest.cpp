/*
 * Runs the audio library's C functions from two threads at once while it plays, to bring out races
 * and wrong lifetimes. A looping band sounds throughout, and both threads create, steer, recycle
 * and destroy playbacks of one shared effect. Afterwards the band has to be still playing, and to
 * stop when its media is disposed of.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <thread>

#include "native/audio/Media.h"
#include "tests/base/Patience.h"
#include "tests/native/Sounds.h"

using namespace native;

// The game plays, seeks, rebinds and destroys while the library feeds and mixes, and a loop seeks by itself.
TEST(Playbacks, AreControlledWhileTheySound) {
  // Set before the library starts, so that it is there when VoskAudioInitialize runs.
  setenv("VORN_SOUND", "silent", 1);
  auto* context = VoskAudioInitialize();
  auto tone = Wav(3000, [](int32_t i) { return float(i % 100) / 200; });
  MemoryStream effectFile(tone), musicFile(tone);
  auto* effect = VoskAudioStreamCreateWav(&effectFile, AudioFormat::FLOAT);
  auto* music = VoskAudioStreamCreateWavFS(&musicFile, AudioFormat::FLOAT);
  auto* loop = VoskAudioCreateEventableStream(music);
  AudioEvent end{2900, 1};
  VoskAudioEventableStreamSetEvents(loop, &end, 1);
  VoskAudioEventableStreamSetEventDelegaty(
      loop, [](const AudioEvent*, void* media) { VoskAudioStreamSeek(static_cast<Media*>(media), 100); },
      loop);
  auto* band = VoskAudioCreatePlayback(context, loop);
  PalybackPlay(band);

  auto play = [&] {
    for (int i = 0; i < 60; ++i) {
      auto* playback = VoskAudioCreatePlayback(context, effect);
      // Goes through -1, 0 and 1.
      PalybackSetLoopCount(playback, i % 3 - 1);
      PalybackPlay(playback);
      PalybackSetGain(playback, 0.5f);
      std::this_thread::sleep_for(std::chrono::milliseconds(i % 7));
      PalybackSeek(playback, 1000);
      PalybackPause(playback);
      PalybackContinue(playback);
      VoskAudioRecyclePlayback(context, playback, effect);
      PalybackPlay(playback);
      VoskAudioMediaGetSamplePosition(loop);
      DestroyPlayback(context, playback);
    }
  };
  std::thread other(play);
  play();
  other.join();

  EXPECT_EQ(PalybackGetStatus(band), PlaybackStatus::PLAYING);
  // More than the file's 3000 frames, so the loop must have gone back at least once.
  EXPECT_GT(PalybackGetSamplesPlayed(band), 3000);
  // A media may go first: then it ends there.
  VoskAudioStreamDispose(loop);
  VoskAudioStreamDispose(music);
  // The band doesn't have to stop at once, so the test waits, but only as long as its patience
  // lasts; the check below fails if that wasn't enough.
  for (Patience patience; PalybackGetStatus(band) == PlaybackStatus::PLAYING && !patience.IsOver();) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(PalybackGetStatus(band), PlaybackStatus::STOPPED);
  DestroyPlayback(context, band);
  VoskAudioStreamDispose(effect);
  VoskAudioTerminate(&context);
}
