/*
 * Builds encrypted archives under a temporary data folder, for tests of the loader that reads
 * them. A Tracks has to exist before Add is called, since Add asks MuastDir for its place and the
 * constructor is what points that into the folder.
 */
#pragma once

// A data folder with real archives in it, for as long as a test runs.

#include <string>
#include <utility>
#include <vector>

#include <gtest/gtest.h>

#include "base/Home.h"
#include "base/Random.h"
#include "core/QueltoSharp/Archives/WaveFormWriter.h"
#include "core/Tools/Assets/DataFolder.h"
#include "core/Tools/Assets/DownloadSettings.h"
#include "core/Tools/Assets/MuastLoader.h"
#include "core/Tools/Settings.h"
#include "tests/base/TestFolder.h"

class Tracks {
public:
  using Records = std::vector<std::pair<std::string, base::List<uint8_t>>>;

  Tracks() {
    Vorn::DataFolder::Set(folder / "data");
    std::filesystem::create_directories(Vorn::MuastLoader::MuastDir());
  }
  ~Tracks() {
    Vorn::MuastLoader::Cleanup();
    // These two are static and outlive the test, so anything it added to them has to go.
    Vorn::MuastLoader::MuastLoaded.Clear();
    Vorn::MuastLoader::MuastFailed.Clear();
  }

  // Returns the archive's path.
  static std::filesystem::path Add(const std::string& file, const Records& records) {
    auto& text = Vorn::Settings::Of<Vorn::DownloadSettings>().TrackKey;
    // The first 16 characters are used for both arguments of Ck, so TrackKey must be at least that
    // long.
    std::vector<uint8_t> key(text.begin(), text.begin() + 16);
    auto path = Vorn::MuastLoader::MuastDir() / file;
    Write(path, QueltoSharp::Ck(key, key), records);
    return path;
  }
  static void Write(const std::filesystem::path& path, const QueltoSharp::Ck& key, const Records& records) {
    using namespace QueltoSharp;
    WaveFormWriter writer(UltraQueltoStream::OpenWrite(path));
    writer.SetCryptoKey(key, ENCODE::MARNELL_CBC);
    writer.BeginTransaction();
    for (auto& [name, bytes] : records) writer.WriteRecord(name, bytes);
    writer.WritePaddingRecord(5);
    // A failed commit marks the test as failed but does not stop it.
    EXPECT_EQ(writer.CommitTransaction(), WAVEFORM_WRITER_RESULT::OK);
  }
  // A record so long, and so little packable, that the middle of its archive lies within it.
  static base::List<uint8_t> Noise() {
    base::List<uint8_t> bytes(std::vector<uint8_t>(20'000));
    base::SecureRandom(bytes);
    return bytes;
  }
  static void FlipTheMiddleBit(const std::filesystem::path& path) {
    auto bytes = base::ReadFile(path);
    // The length stays the same, and a second call would restore the file.
    bytes[bytes.size() / 2] ^= 1;
    base::ReplaceFile(path, bytes);
  }

  // As a member it is destroyed after the destructor's body, so the loader is cleaned up while the
  // files still exist.
  TestFolder folder;
};
