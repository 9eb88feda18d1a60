/*
 * Opens sounds and films made in memory or in a temporary folder and checks what the media classes
 * report about them. Stream wraps bytes as a source and Ogg makes a short stereo sound; the
 * playback tests bind such media to a playback of the context in Heard and follow its counts,
 * states and events. Playing goes on beside the test, so results that take time are awaited with
 * Soon instead of being checked at once.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <fstream>
#include <thread>

#include "core/VoskAudio/AudioStreamVorbis.h"
#include "core/VoskAudio/AudioStreamWav.h"
#include "core/VoskAudio/EventableAudioStream.h"
#include "core/VoskAudio/MediaBinder.h"
#include "core/VoskAudio/Playback.h"
#include "core/VoskAudio/RiffReader.h"
#include "core/VoskAudio/VideoReader.h"
#include "core/VoskAudio/VoskAudioContext.h"
#include "tests/base/Patience.h"
#include "tests/base/TestFolder.h"
#include "tests/native/Sounds.h"
#include "tools/sound/OggFile.h"

using namespace VoskAudio;
using testing::HasSubstr;

namespace {

Source Stream(std::string_view bytes) {
  return std::make_shared<base::MemoryStream>(base::List<uint8_t>(bytes.begin(), bytes.end()));
}
Source Stream(const std::vector<uint8_t>& bytes) {
  return Stream(std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
}
// Two tracks of 3000 frames become the two channels, about 68 ms at 44,100 Hz.
std::string Ogg(const sound::Comments& comments = {}) {
  return sound::ToOgg({sound::Track(3000, 0.1f), sound::Track(3000, 0.1f)}, comments);
}
// Looks again every millisecond and gives up when the patience is over, so a state that never
// comes fails the test instead of hanging it.
template <class Condition> bool Soon(Condition condition) {
  for (Patience patience; !condition(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
    if (patience.IsOver()) return false;
  }
  return true;
}

struct Heard : testing::Test {
  // The context member is built before this body runs, so the variable is set in time for
  // Initialize but not for the context's constructor. The second Initialize checks that repeating
  // it does no harm.
  Heard() {
    setenv("VORN_SOUND", "silent", 1);
    context->Initialize();
    context->Initialize();
  }
  std::shared_ptr<VoskAudioContext> context = std::make_shared<VoskAudioContext>();
};

TEST(Media, MusicTellsWhereItLoops) {
  // The end is start plus length: 44,100 + 88,200 = 132,300. Spaces around a number and a plus
  // sign are accepted, and of two equal names the first counts, so 1 + 3 gives 4. Lower-case names
  // and trailing letters give no loop, and neither does a sum beyond int64_t.
  struct {
    sound::Comments comments;
    // Start and end, or none.
    std::optional<std::pair<int64_t, int64_t>> loop;
  } cases[] = {
      {{{"LOOPSTART", "44100"}, {"LOOPLENGTH", " 88200 "}}, {{44'100, 132'300}}},
      {{{"LOOPSTART", "1"}, {"LOOPSTART", "2"}, {"LOOPLENGTH", "+3"}}, {{1, 4}}},
      {{}, {}},
      {{{"loopstart", "1"}, {"looplength", "2"}}, {}},
      {{{"LOOPSTART", "1x"}, {"LOOPLENGTH", "2"}}, {}},
      // Nobody could play these.
      {{{"LOOPSTART", "5"}, {"LOOPLENGTH", "0"}}, {}},
      {{{"LOOPSTART", "-5"}, {"LOOPLENGTH", "9"}}, {}},
      {{{"LOOPSTART", "9223372036854775807"}, {"LOOPLENGTH", "9"}}, {}},
  };
  for (auto& [comments, loop] : cases) {
    AudioStreamVorbis music;
    music.CreateDiskStraming(Stream(Ogg(comments)), AudioFormat::FLOAT);
    auto& info = music.LoopInfo();
    EXPECT_EQ(info.has_value(), loop.has_value());
    if (info && loop) EXPECT_EQ(std::pair(info->Start, info->End), *loop);
  }
}

TEST(Media, IsOpenedByWhatItIs) {
  AudioStream effect;
  effect.Create(Stream(Ogg()), AudioFormat::INT);
  EXPECT_EQ(effect.SampleRate(), 44'100);
  EXPECT_EQ(effect.Channels(), 2);
  RawMediaReference raw;
  ASSERT_EQ(effect.GetRawPCM(raw), 0);
  EXPECT_EQ(raw.Frames, 3000);
  // 3000 frames × 2 channels × 2 bytes for each 16-bit sample make 12,000 bytes.
  EXPECT_EQ(raw.SizeInByte, 3000 * 2 * 2);
  // Disposing twice must be harmless.
  effect.Dispose();
  effect.Dispose();

  AudioStreamWav wav;
  wav.Create(Stream(Wav(100, [](int32_t) { return 0.0f; })), AudioFormat::FLOAT);
  EXPECT_TRUE(wav.GetLoops().IsNull());

  // Turns the outcome into text. "opened" matches none of the expected messages, so an unexpected
  // success fails the comparison, and an exception of another type escapes and fails the test.
  auto refuses = [](auto open) {
    try {
      open();
      return std::string("opened");
    } catch (const AudioStreamException& failure) {
      return std::string(failure.what());
    }
  };
  EXPECT_EQ(refuses([] { AudioStream().Create(Stream("no sound at all"), AudioFormat::FLOAT); }),
            "VoskAudioStreamCreateAuto 失敗");
  // The bytes are a good Ogg sound, but the format was named outright, so there is no falling back
  // to detection.
  EXPECT_EQ(refuses([] { AudioStream().CreateFlac(Stream(Ogg()), AudioFormat::FLOAT); }),
            "VoskAudioStreamCreateFlac 失敗");
  EXPECT_EQ(refuses([] { AudioStreamVorbis().Create(Stream(""), AudioFormat::FLOAT); }),
            "VoskAudioStreamVorbisOpenEx 失敗");
}

TEST_F(Heard, PlaybacksHoldTheirMediaAndEnd) {
  auto media = std::make_shared<AudioStream>(), other = std::make_shared<AudioStream>();
  media->Create(Stream(Ogg()), AudioFormat::FLOAT);
  other->Create(Stream(Ogg()), AudioFormat::FLOAT);
  auto playback = context->CreatePlayback(media);
  ASSERT_TRUE(playback);
  // Assigning the media it already holds must not count it twice.
  playback->AssignStream(media);
  EXPECT_EQ(media->RetainCount(), 1);
  // Recycling moves the hold: the old media drops to 0 and the new one rises to 1.
  EXPECT_TRUE(context->RecyclePlayback(*playback, other));
  EXPECT_EQ(media->RetainCount(), 0);
  EXPECT_EQ(other->RetainCount(), 1);

  playback->SetVolume(0.5f);
  playback->SetVolumeFactor(0.5f);
  // The two factors are multiplied, 0.5 × 0.5, and all three values are exact in binary, so an
  // equal comparison is sound.
  EXPECT_EQ(playback->PhysicalVolume(), 0.25f);
  EXPECT_EQ(playback->GetFormat().Channels, 2);
  playback->Play();
  EXPECT_EQ(playback->Status(), PlaybackStatus::PLAYING);
  EXPECT_TRUE(Soon([&] { return playback->Status() == PlaybackStatus::STOPPED; }));
  // Frames are counted, not single samples, which would be 6000 for two channels.
  EXPECT_EQ(playback->SamplesPlayed(), 3000);

  playback->Dispose();
  EXPECT_EQ(other->RetainCount(), 0);
  EXPECT_EQ(playback->Status(), PlaybackStatus::INACTIVE);
  // After Dispose there is nothing left to unbind, and a late SetVolume must still be harmless.
  EXPECT_EQ(playback->UnbindAudioStream(), -1);
  playback->SetVolume(1);
}

TEST_F(Heard, ABlockingPlayIsStartedOnceAndAgainAfterAStop) {
  auto media = std::make_shared<AudioStream>();
  media->Create(Stream(Ogg()), AudioFormat::FLOAT);
  auto playback = context->CreatePlayback(media);
  // Atomic, because events may arrive on another thread.
  std::atomic<int> starts = 0;
  playback->AddPlaybackEvent([&](auto&, native::PlaybackEvent event) {
    if (event == native::PlaybackEvent::START) ++starts;
  });
  std::atomic<int> unheard = 0;
  // Added and removed again before anything plays, so it must never be called.
  playback->RemovePlaybackEvent(playback->AddPlaybackEvent([&](auto&, auto) { ++unheard; }));
  // The sound repeats instead of running out after 68 ms, so a second START before Stop could only
  // come from the repeated PlayAsStream.
  playback->SetLoop(-1);
  playback->PlayAsStream();
  playback->PlayAsStream();
  EXPECT_TRUE(Soon([&] { return starts == 1; }));
  playback->Stop();
  playback->PlayAsStream();
  EXPECT_TRUE(Soon([&] { return starts == 2; }));
  std::atomic<bool> isGone = false;
  playback->StopAndDisposeAsync([&] { isGone = true; });
  // The callback writes to a local, so the test must not end before it has run.
  EXPECT_TRUE(Soon([&] { return isGone.load(); }));
  EXPECT_EQ(starts, 2);
  EXPECT_EQ(unheard, 0);
}

TEST_F(Heard, SamplesCanBeHandedIn) {
  struct Tone : MediaBinder {
    // Returns the number of frames handed in, and 0 ends the stream. Three requests are filled and
    // the fourth is refused, which gives 3 × 441 = 1323 frames.
    int64_t OnSampleRequested() override {
      if (++requests > 3) return 0;
      // 441 frames are 10 ms, with the samples of both channels interleaved, hence 882 floats.
      std::vector<float> samples(441 * 2, 0.1f);
      return Submit(samples) == 0 ? 441 : 0;
    }
    std::atomic<int> requests = 0;
  };
  auto tone = std::make_shared<Tone>();
  tone->Create({AudioStreamSourceType::Stream, AudioFormat::FLOAT, 2, 44'100, 32});
  auto playback = context->CreatePlayback(std::shared_ptr<Media>(tone));
  playback->Play();
  EXPECT_TRUE(Soon([&] { return playback->Status() == PlaybackStatus::STOPPED; }));
  EXPECT_EQ(playback->SamplesPlayed(), 441 * 3);
  playback->Dispose();
}

// The context is never initialized, so it gives a null playback, though the media itself opens
// without it.
TEST(Context, GivesNothingWithoutSound) {
  auto context = std::make_shared<VoskAudioContext>();
  auto media = std::make_shared<AudioStream>();
  media->Create(Stream(Ogg()), AudioFormat::FLOAT);
  EXPECT_FALSE(context->CreatePlayback(media));
  EXPECT_EQ(context->AudioFormat(), AudioFormat::UNKNOWN);
}

TEST(RiffReader, WalksThroughChunksAndTrustsNoLength) {
  TestFolder folder;
  // Writes down each chunk's name and the size of its data, and adds the message if reading fails,
  // so one string shows how far the reader came. RIFF is only the container, so its data is not
  // read and the chunks within follow.
  auto read = [&](const std::string& content) {
    auto path = folder / "riff";
    std::ofstream(path, std::ios::binary) << content;
    ツール::RiffReader reader(path);
    std::string names;
    try {
      while (auto chunk = reader.Read()) {
        names += chunk->ToString() + " ";
        if (!chunk->EqualsID("RIFF")) names += std::to_string(reader.ReadData(*chunk).size()) + " ";
      }
    } catch (const ツール::InvalidDataException& fault) {
      names += fault.what();
    }
    return names;
  };
  using namespace std::string_literals;
  // The three bytes of "odd " are followed by one padding byte, which must be skipped to find
  // "next". The s suffix keeps the zero bytes, at which a plain literal would end.
  EXPECT_EQ(read("RIFF\x1C\0\0\0WAVEodd \3\0\0\0abc\0next\0\0\0\0"s), "RIFF odd  3 next 0 ");
  EXPECT_EQ(read("RIFX\0\0\0\0"s), "RIFFじゃないくさい => RIFX");
  // Four FF bytes read as a signed length are -1, which must be refused before it is used as a
  // size.
  EXPECT_THAT(read("RIFF\0\0\0\0WAVEbad \xFF\xFF\xFF\xFFxx"s), HasSubstr("-1"));
  // The chunk claims 2147483647 bytes where two are left, and the message names both numbers.
  EXPECT_EQ(read("RIFF\0\0\0\0WAVEhuge\xFF\xFF\xFF\x7Fxx"s),
            "RIFF huge 2147483647要求したが2しか読めなかった");
}

TEST(VideoReader, ShowsFrameAfterFrame) {
  std::string film = "YUV4MPEG2 W2 H2 F30:1 C420\n";
  // A 2 × 2 picture in 4:2:0 has four brightness bytes and one byte for each colour plane, where
  // 0x80 is neutral. Brightness 16 is black and 235 white in video range, hence the full 00 and FF
  // below.
  for (char bright : {char(16), char(235)}) film += "FRAME\n" + std::string(4, bright) + "\x80\x80";
  VideoReader reader;
  ASSERT_TRUE(reader.Open(Stream(film)));
  EXPECT_EQ(reader.FrameRate(), 30);
  EXPECT_EQ(reader.ReadFrame(1), 1);
  EXPECT_EQ(reader.CurrentImage()[3], 0xFF000000);
  // Five frames are asked for and one is left, so the count is 1 and the last picture stays
  // current.
  EXPECT_EQ(reader.ReadFrame(5), 1);
  EXPECT_EQ(reader.CurrentImage()[0], 0xFFFFFFFF);
  EXPECT_EQ(reader.CurrentFrame(), 2);

  VideoReader other;
  EXPECT_FALSE(other.Open(Stream("GIF89a")));
  // A reader whose Open failed gives no frames and does not throw.
  EXPECT_EQ(other.ReadFrame(1), 0);
}

}
