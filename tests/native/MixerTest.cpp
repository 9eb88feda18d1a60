/*
 * Plays generated WAV files and stored seeds through the mixer and compares what comes out with
 * the samples that went in. Tests open media over memory streams that the fixture keeps, add a
 * playback to the mixer and then pull sound by feeding and mixing in turns on the test's own
 * thread. Samples are mostly compared exactly, so a loop, seek or pause that slips by one frame is
 * noticed. Playbacks are locals while the mixer belongs to the fixture, so the tests take them out
 * before they end.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <iterator>

#include "native/audio/Mixer.h"
#include "tests/native/Sounds.h"

using namespace native;
using testing::Each;
using testing::FloatNear;

namespace {

// No two places of the same sound are alike.
float Sample(int32_t i) { return float(i % 9973) / 12'000 - 0.4f; }

struct MixerTest : testing::Test {
  std::shared_ptr<Media> Open(std::vector<uint8_t> bytes,
                              AudioStreamSourceType type = AudioStreamSourceType::Bufferd) {
    // OpenMedia gets a bare pointer, so the stream is kept in `files` until the test is over. The
    // result is null for bytes that are no sound.
    files.push_back(std::make_unique<MemoryStream>(std::move(bytes)));
    return OpenMedia(OpenAny, files.back().get(), type, AudioFormat::FLOAT);
  }
  // The left side of what is heard next, in turns of an odd length.
  std::vector<float> Hear(int32_t frames) {
    std::vector<float> heard;
    while (int32_t(heard.size()) < frames) {
      // Hear(1000) takes turns of 441, 441 and 118 frames, so exactly as many frames are used up
      // as were asked for and the next call goes on right behind them.
      auto count = std::min<size_t>(441, size_t(frames) - heard.size());
      float stereo[441 * 2];
      mixer.Feed();
      mixer.Mix(stereo, int64_t(count));
      for (size_t i = 0; i < count; ++i) heard.push_back(stereo[i * 2]);
    }
    return heard;
  }

  std::vector<std::unique_ptr<MemoryStream>> files;
  Mixer mixer;
};

// Two seconds, for ten minutes.
TEST_F(MixerTest, ALoopIsItsFileAgainAndAgain) {
  constexpr int32_t Length = 2 * 44'100, Times = 300;
  std::vector<float> file;
  for (int32_t i = 0; i < Length; ++i) file.push_back(Sample(i));
  for (auto type : {AudioStreamSourceType::Bufferd, AudioStreamSourceType::Stream}) {
    Playback playback(Open(Wav(Length, Sample), type));
    mixer.Add(playback);
    playback.LoopCount = -1;
    playback.Play();
    for (int32_t i = 0; i < Times; ++i) ASSERT_TRUE(Hear(Length) == file) << i;
    // The count runs on over all rounds, up to 26,460,000, and doesn't start again with the file.
    EXPECT_EQ(playback.SamplesPlayed(), Length * Times);
    mixer.Remove(playback);
  }
}

// As music does: the receiver seeks from the loop's end, here the file's own, to its start.
TEST_F(MixerTest, AnEventClosesALoopToTheSample) {
  constexpr int32_t Length = 8765, Start = 1234, End = Length;
  EventableMedia media(Open(Wav(Length, Sample), AudioStreamSourceType::Stream));
  AudioEvent events[] = {{Start, 0}, {End, 1}};
  media.SetEvents(events, 2);
  media.SetReceiver(
      [](const AudioEvent* event, void* client) {
        if (event->Tag == 1) static_cast<EventableMedia*>(client)->Seek(Start);
      },
      &media);
  // The pointer shares an empty owner, so it never deletes `media`, which is a local. `media` is
  // declared first and therefore outlives the playback.
  Playback playback(std::shared_ptr<Media>(std::shared_ptr<void>(), &media));
  mixer.Add(playback);
  playback.Play();
  auto heard = Hear(40'000);
  for (int32_t i = 0, at = 0; i < 40'000; ++i, ++at) {
    // The frame at End itself is never heard; Start follows right after End - 1.
    if (at == End) at = Start;
    ASSERT_EQ(heard[size_t(i)], Sample(at)) << i;
  }
  // What is told is what is heard, not what was read ahead.
  mixer.Feed();
  // 31,235 frames are heard after the first pass, in rounds of 7531: four whole rounds and 1111
  // frames, so the position is 2345.
  EXPECT_EQ(media.Position(), Start + (40'000 - End) % (End - Start));
  mixer.Remove(playback);
}

TEST_F(MixerTest, PlaybacksPauseSeekStopAndEnd) {
  Playback playback(Open(Wav(5000, Sample)));
  mixer.Add(playback);
  EXPECT_EQ(playback.Status(), PlaybackStatus::INACTIVE);
  playback.Seek(1000);
  playback.Play();
  // The seek before Play counts. These 100 frames are 1000 to 1099, which is why the sinking below
  // starts at Sample(1099).
  EXPECT_EQ(Hear(100)[0], Sample(1000));
  playback.Pause();
  // It sinks to silence instead of breaking off.
  auto sinking = Hear(441);
  EXPECT_NEAR(sinking[0], Sample(1099), 0.001);
  EXPECT_NEAR(sinking[440], 0, 0.001);
  Hear(441);
  EXPECT_EQ(Hear(10), std::vector<float>(10, 0));
  playback.Continue();
  // The frames that faded out are not used up: it goes on with the first one not yet heard at full
  // volume.
  EXPECT_EQ(Hear(1)[0], Sample(1100));

  // 1101 of the 5000 frames are behind it, so the remaining 3899 run out within this call.
  Hear(5000);
  EXPECT_EQ(playback.Status(), PlaybackStatus::STOPPED);
  playback.Play();
  EXPECT_EQ(Hear(1)[0], Sample(0));
  playback.Stop();
  EXPECT_EQ(playback.Status(), PlaybackStatus::STOPPED);
  mixer.Remove(playback);
}

TEST_F(MixerTest, VolumesGlideAndSidesAreChosen) {
  Playback playback(Open(Wav(44'100, [](int32_t) { return 0.5f; })));
  mixer.Add(playback);
  playback.Gain = 0.5f;
  playback.Play();
  // A gain set before Play holds from the first frame, 0.5 * 0.5; only a change while playing
  // glides, over 441 frames.
  EXPECT_THAT(Hear(441), Each(0.25f));
  playback.Gain = 1;
  auto rising = Hear(441);
  EXPECT_NEAR(rising[0], 0.25, 0.01);
  EXPECT_NEAR(rising[440], 0.5, 0.01);
  playback.Balance = 1;
  // This turn holds the glide and is thrown away. Hear gives the left side, which is silent at a
  // balance of 1.
  Hear(441);
  EXPECT_THAT(Hear(10), Each(FloatNear(0, 1e-6f)));
  mixer.Remove(playback);
}

// The fuzzer's seeds: behind their first byte a tone whose waves are 100 frames long.
TEST_F(MixerTest, OpensPackedSoundsOfOtherKinds) {
  struct {
    const char* name;
    int32_t rate, length;
    float tolerance;
  } cases[] = {{"flac", 44'100, 2000, 0.0001f}, {"opus", 48'000, 4000, 0.05f}};
  for (auto& [name, rate, length, tolerance] : cases) {
    SCOPED_TRACE(name);
    std::ifstream file(std::string("tests/native/fuzz/Sound/") + name, std::ios::binary);
    std::vector<uint8_t> seed(std::istreambuf_iterator<char>(file), {});
    // A seed that can't be opened, as from another working folder, reads as empty, and begin() + 1
    // would then be invalid.
    ASSERT_FALSE(seed.empty());
    for (auto type : {AudioStreamSourceType::Bufferd, AudioStreamSourceType::Stream}) {
      auto media = Open({seed.begin() + 1, seed.end()}, type);
      ASSERT_TRUE(media);
      EXPECT_EQ(media->Format.SampleRate, rate);
      EXPECT_EQ(media->Duration(), length);
      // 1025 is a quarter into a wave, at its peak. stereo[100] is the left side 50 frames later,
      // half a wave on, at the lowest point.
      int64_t cursor = 1025;
      media->Seek(cursor);
      float stereo[200];
      ASSERT_EQ(media->Read(cursor, stereo, 100), 100);
      EXPECT_NEAR(stereo[0], 0.5, tolerance);
      EXPECT_NEAR(stereo[100], -0.5, tolerance);
    }
  }
}

TEST_F(MixerTest, RefusesWhatIsNoSound) {
  auto whole = Wav(1000, Sample);
  EXPECT_TRUE(Open(whole));
  EXPECT_FALSE(Open({}));
  EXPECT_FALSE(Open({'O', 'g', 'g', 'S', 0, 2}));
  EXPECT_FALSE(Open({whole.begin(), whole.begin() + 40}));
  // Half a file is half a sound.
  auto half = Open({whole.begin(), whole.begin() + 44 + 500 * 8});
  ASSERT_TRUE(half);
  EXPECT_EQ(half->Duration(), 500);
  auto broken = whole;
  // The low byte of the channel count, which leaves no channels.
  broken[22] = 0;
  EXPECT_FALSE(Open(broken));
  // The mixer knows one rate only.
  EXPECT_FALSE(Playback(nullptr).SetMedia(Open(Wav(1000, Sample, 48'000))));
}

}
