#include <gmock/gmock.h>

#include <cstdlib>
#include <thread>

#include "base/Home.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Sound/EasyManagedPlayback.h"
#include "client/Sound/EasyManagedPlaybackDictator.h"
#include "client/Sound/FadePool.h"
#include "client/Sound/SoundEvent.h"
#include "client/Sound/SoundManager.h"
#include "client/Sound/VoskuAudioManager.h"
#include "core/QueltoSharp/Archives/WaveFormWriter.h"
#include "core/State/SaveDataUtility.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/Assets/DownloadResourceKey.h"
#include "core/Tools/Assets/StreamingAssetLoader.h"
#include "engine/Core/Loop.h"
#include "tests/base/Patience.h"
#include "tests/base/TestFolder.h"
#include "tools/sound/OggFile.h"

using namespace Vorn;
using VoskAudio::PlaybackStatus;

namespace {

std::string Ogg(double seconds, const sound::Comments& comments = {}) {
  auto length = sound::Samples(seconds);
  return sound::ToOgg({sound::Track(length, 0.1f), sound::Track(length, 0.1f)}, comments);
}

// The sounds of these tests come with the program.
void WriteSounds(const std::filesystem::path& folder) {
  std::filesystem::create_directories(folder);
  QueltoSharp::WaveFormWriter writer(
      QueltoSharp::UltraQueltoStream::OpenWrite(folder / StreamingAssetLoader::FileName));
  writer.SetCryptoKey(*DownloadResourceKey::Create(), QueltoSharp::ENCODE::MARNELL_CBC);
  writer.BeginTransaction();
  auto write = [&](const std::string& name, const std::string& content) {
    writer.WriteRecord(name, std::span(reinterpret_cast<const uint8_t*>(content.data()), content.size()));
  };
  write("Sound/Se/click.ogg", Ogg(0.002));
  write("Sound/Se/hum.ogg", Ogg(5));
  write("Sound/Se/broken.ogg", "OggS and nothing more");
  write("Sound/Voice/1001/voice01.ogg", Ogg(5));
  write("Sound/Voice/1002/voice01.ogg", Ogg(5));
  write("Sound/BGM/day.ogg", Ogg(0.5, {{"LOOPSTART", "4410"}, {"LOOPLENGTH", "17640"}}));
  write("Sound/BGM/night.ogg", Ogg(5));
  writer.CommitTransaction();
  writer.Dispose();
}

struct Sounds : testing::Test {
  static void SetUpTestSuite() {
    setenv("VORN_SOUND", "silent", 1);
    static TestFolder folder;
    WriteSounds(folder.Path());
    DataFolder::Set(folder.Path());
    base::Home::Set(folder / "home");
  }
  void SetUp() override {
    engine::Loop::SetDrawing(false);
    SaveDataUtility::SystemSetting = {};
    SoundManager::Initialize();
    ASSERT_TRUE(VoskuAudioManager::使える());
  }
  void TearDown() override {
    engine::Loop::Reset();
    EXPECT_FALSE(VoskuAudioManager::使える());
  }

  static void Frames(int count, int milliseconds = 0) {
    for (int i = 0; i < count; ++i) {
      engine::Loop::RunFrame();
      if (milliseconds) std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds));
    }
  }
  // The mix is made on another thread, as late as the machine lets it.
  static bool Soon(const std::function<bool()>& isSo) {
    for (Patience patience; !isSo(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
      if (patience.IsOver()) return false;
    }
    return true;
  }
  // How loud each effect and voice is that is heard now.
  static std::vector<float> Heard() {
    std::vector<float> gains;
    EasyManagedPlaybackDictator::Dictator()->Group().EnumPlaybacks([&](auto, auto& playback) {
      if (playback->Status() == PlaybackStatus::PLAYING) gains.push_back(playback->PhysicalVolume());
    });
    return gains;
  }
  const VoskAudio::Playback* Music() const {
    auto& active = sounds.ぽっぴっぽー().ActivePlayback();
    return active ? active->Playback().get() : nullptr;
  }

  SoundManager& sounds = SoundManager::Instance();
};

TEST_F(Sounds, TenThousandClicksLeaveNothingBehind) {
  auto& group = EasyManagedPlaybackDictator::Dictator()->Group();
  for (int i = 0; i < 1000; ++i) {
    for (int j = 0; j < 10; ++j) sounds.PlayOneShotSE("click");
    Frames(3, 1);
    ASSERT_TRUE(Soon([&] { return Frames(1), group.Count() < 300; }));
  }
  EXPECT_EQ(sounds.CurrentSe(), "click.ogg");
  EXPECT_TRUE(Soon([&] { return Frames(1), group.Count() + group.DisposalCount() == 0; }));
}

TEST_F(Sounds, NamesGoWithOrWithoutTheirEnding) {
  for (std::string name : {"Sound/Se/hum", "sound/se/hum.ogg"}) {
    EXPECT_TRUE(ResourcesLoader::IsBuiltInSound(name)) << name;
    EXPECT_TRUE(ResourcesLoader::PrepareStream(name)) << name;
    EXPECT_TRUE(ResourcesLoader::LoadStream(name, false)) << name;
  }
  EXPECT_FALSE(ResourcesLoader::IsBuiltInSound("Sound/Se/nothing"));
  sounds.SetSeVolumeFactor(0.25f);
  sounds.LoadSE("hum");
  sounds.PlaySE("hum.ogg", true, false);
  Frames(1);
  EXPECT_THAT(Heard(), testing::ElementsAre(0.25f * 0.25f));
  sounds.UnLoadSE({"hum"});
  EXPECT_THAT(Heard(), testing::IsEmpty());
}

TEST_F(Sounds, NothingNewIsHeardWithoutTheFocus) {
  sounds.LoadSE("hum");
  VoskuAudioManager::OnApplicationPause(true);
  sounds.PlayOneShotSE("hum");
  sounds.PlayVoice(1001, "voice01", 1, 0, false);
  sounds.PlayBgm("night", true, false);
  Frames(3);
  EXPECT_EQ(Heard().size(), 0u);
  VoskuAudioManager::OnApplicationPause(false);
  Frames(3, 5);
  ASSERT_NE(Music(), nullptr);
  EXPECT_EQ(Music()->Status(), PlaybackStatus::PLAYING);
  EXPECT_EQ(Heard().size(), 1u) << "the music only";
}

TEST_F(Sounds, AGroupPlaysItsOneShotsWithTheSamePlaybacks) {
  auto& manager = *VoskuAudioManager::Instance();
  auto group = manager.CreatePlaybackGroup();
  auto media = manager.CreateAudioStream("Sound/Se/click.ogg", AudioStreamType::Effect, false);
  ASSERT_TRUE(media);
  for (int i = 0; i < 3; ++i) {
    group->PlayOneShot(media, true, 0, 0);
    group->PlayOneShot(media, false, 5, 0);
    EXPECT_EQ(group->Count(), 1u);
    EXPECT_EQ(media->RetainCount(), 1);
    EXPECT_TRUE(Soon([&] { return group->ProcessQueue(), media->RetainCount() == 0; }));
  }
  group->PlayOneShot(media, true, 0, 0);
  group->PlayOneShot(media, true, 0, 0);
  EXPECT_EQ(group->Count(), 2u);
  manager.DisposePlaybackGroup(group);
  EXPECT_EQ(media->RetainCount(), 0);
}

TEST_F(Sounds, MusicChangesWithTheNextFrameAndLoops) {
  sounds.PlayBgm("night", true, false);
  sounds.PlayBgm("day.ogg", true, false);
  EXPECT_FALSE(Music());
  Frames(1);
  ASSERT_TRUE(Music());
  EXPECT_EQ(sounds.ぽっぴっぽー().CurrentBgm(), "Sound/BGM/day.ogg");
  EXPECT_EQ(Music()->PhysicalVolume(), 1);
  // Twice its length later it still sounds, between the loop's start and its end.
  EXPECT_TRUE(Soon([&] { return Frames(1), Music()->SamplesPlayed() > 44'100; }));
  EXPECT_EQ(Music()->Status(), PlaybackStatus::PLAYING);
  EXPECT_LE(Music()->SamplesPlayedTranslated(), 4410 + 17'640);

  auto* before = Music();
  sounds.PlayBgm("day", true, false);
  sounds.ApplyBgmVolume(0.4f);
  Frames(2);
  EXPECT_EQ(Music(), before);
  EXPECT_FLOAT_EQ(before->PhysicalVolume(), 0.4f);
  sounds.PlayBgm("nowhere", true, false);
  Frames(1);
  EXPECT_EQ(Music(), before);

  sounds.PlayBgm("night", true, true);
  Frames(1);
  ASSERT_NE(Music(), before);
  EXPECT_GE(Music()->SamplesPlayedTranslated(), 4410);
  sounds.StopBgm(0);
  Frames(1);
  EXPECT_FALSE(Music());
}

TEST_F(Sounds, MusicFadesInRealTime) {
  sounds.PlayBgm("night", true, false);
  Frames(1);
  sounds.StopBgm(0.2f);
  Frames(3, 20);
  ASSERT_TRUE(Music());
  EXPECT_LT(Music()->Volume(), 0.95f);
  Frames(20, 20);
  EXPECT_FALSE(Music());
  EXPECT_EQ(ﾌｪーﾄﾞﾏﾝ::ﾎﾞ().Count(), 0u);
}

TEST_F(Sounds, AFadeOfTheLastMusicLeavesTheNextAlone) {
  sounds.PlayBgm("day", true, false);
  Frames(1);
  sounds.StopBgm(0.05f);
  Frames(1);
  sounds.StopBgm(0.4f);
  Frames(8, 20);
  ASSERT_FALSE(Music());
  sounds.PlayBgm("night", true, false);
  Frames(25, 20);
  EXPECT_EQ(ﾌｪーﾄﾞﾏﾝ::ﾎﾞ().Count(), 0u);
  sounds.StopBgm(0.5f);
  Frames(2, 20);
  ASSERT_TRUE(Music());
  EXPECT_GT(Music()->Volume(), 0.5f);
  Frames(30, 20);
  EXPECT_FALSE(Music());
}

TEST_F(Sounds, OneVoiceSpeaksAtATime) {
  sounds.PlayVoice(1001, "voice01", 1, 0, false);
  sounds.PlayVoice(1002, "voice01", 0.3f, 0, false);
  EXPECT_THAT(Heard(), testing::ElementsAre(testing::FloatEq(0.3f * 0.75f)));
  sounds.PlayVoice(1002, "voice99", 1, 0, false);
  EXPECT_THAT(Heard(), testing::IsEmpty());

  // In the background everything pauses.
  sounds.PlayVoice(1001, "voice01", 1, 0, false);
  VoskuAudioManager::OnApplicationPause(true);
  EXPECT_THAT(Heard(), testing::IsEmpty());
  VoskuAudioManager::OnApplicationPause(false);
  EXPECT_EQ(Heard().size(), 1u);
  sounds.UnLoadVoice({{1001, "voice01"}});
  EXPECT_THAT(Heard(), testing::IsEmpty());
}

TEST_F(Sounds, EffectsBeginAnewAndFadeOut) {
  auto& group = EasyManagedPlaybackDictator::Dictator()->Group();
  sounds.PlaySE("broken", false, false);
  EXPECT_EQ(group.Count(), 0u);
  sounds.PlaySE("hum", true, false);
  sounds.PlaySE("hum.ogg", true, false);
  EXPECT_EQ(group.Count(), 1u);
  // A play cancels the fade that was to stop it.
  sounds.StopSE("hum", 0.05f);
  sounds.PlaySE("hum", true, false);
  Frames(10, 10);
  EXPECT_EQ(group.Count(), 1u);
  sounds.StopSE("hum", 0.05f);
  Frames(10, 10);
  EXPECT_EQ(group.Count(), 0u);

  sounds.PlayOneShotSE("hum");
  EXPECT_EQ(Heard().size(), 1u);
  sounds.StopSE("hum", 0);
  EXPECT_THAT(Heard(), testing::IsEmpty());
}

TEST_F(Sounds, AnimationsSpeakWithTheVoiceOfTheirObject) {
  auto& speaker = engine::Object::Create("1002-ao").Add<SoundEvent>();
  speaker.PlayVoiceExec("CharacterID=1001,VoiceName=voice01,IsReplace=true,Delay=0.05");
  auto& group = EasyManagedPlaybackDictator::Dictator()->Group();
  EXPECT_EQ(group.Count(), 0u);
  Frames(5, 30);
  EXPECT_EQ(group.Count(), 1u);
  sounds.StopVoice(1002, "voice01");
  EXPECT_EQ(group.Count(), 0u);
  EXPECT_THROW(speaker.PlaySEExec("Name=hum"), std::invalid_argument);
  EXPECT_THROW(engine::Object::Create("ao").Add<SoundEvent>().PlayVoiceExec("VoiceName=voice01"),
               std::invalid_argument);
}

TEST(Ramp, ReportsItsWayAndEnds) {
  auto& pool = ﾌｪーﾄﾞﾏﾝ::ﾎﾞ();
  std::vector<float> values;
  int ends = 0;
  auto listen = [&](auto ramp) {
    ramp->OnProgress([&](auto&, float value) { values.push_back(value); }).OnComplete([&](auto&) { ++ends; });
    return ramp;
  };
  listen(ﾌｪーﾄﾞﾏﾝ::ﾌｪーﾄﾞ(0, 4, 2));
  for (int i = 0; i < 6; ++i) pool.ProcessOnFrame(0.5f);
  EXPECT_THAT(values, testing::ElementsAre(1, 2, 3, 4));
  listen(ﾌｪーﾄﾞﾏﾝ::ﾌｪーﾄﾞ(0, 7, 0));
  pool.ProcessOnFrame(0);
  EXPECT_EQ(values.back(), 7);
  listen(ﾌｪーﾄﾞﾏﾝ::ﾌｪーﾄﾞ(0, 9, 5))->Cancel = true;
  pool.ProcessOnFrame(1);
  EXPECT_EQ(ends, 3);
  EXPECT_EQ(pool.Count(), 0u);
}

TEST(SoundUtility, EveryCueHasItsName) {
  EXPECT_EQ(SoundUtility::FindNameById(SoundId::Start), "16401001");
  EXPECT_EQ(SoundUtility::FindNameById(SoundId::GachaAnimation), "16401026");
  EXPECT_EQ(SoundUtility::FindNameById(SoundId::SE_Noise1000ms), "17401030");
  EXPECT_EQ(SoundUtility::FindNameWithExtensionById(SoundId::SE_Gacha_ReceiveMessage), "17402017.ogg");
  EXPECT_EQ(SoundUtility::FindNameWithExtensionById(SoundId(56)), ".ogg");
}

}
