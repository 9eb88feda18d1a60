#include "core/QueltoSharp/Archives/ViolentQueltoStream.h"
#include "core/QueltoSharp/Binding/Results.h"
#include "core/QueltoSharp/Binding/StringExtrnsion.h"
#include "core/QueltoSharp/Binding/Tokens.h"
#include "core/QueltoSharp/JniHelperEx.h"
#include "core/QueltoSharp/Library.h"
#include "core/QueltoSharp/Streams/HyperQueltoBlockIO.h"
#include "core/QueltoSharp/Streams/HyperQueltoStream.h"
#include "core/QueltoSharp/Streams/QueltoBuffer.h"
#include "core/QueltoSharp/Streams/UltraQueltoStream.h"
#include "tests/base/TestFolder.h"

#include <filesystem>
#include <set>

#include <gmock/gmock.h>

using namespace QueltoSharp;
using base::MemoryStream;
using base::SeekOrigin;
using testing::ElementsAre;
using Bytes = base::List<uint8_t>;

namespace {

std::string TempFile() {
  static TestFolder folder;
  return folder / testing::UnitTest::GetInstance()->current_test_info()->name();
}

// A disk that takes ten bytes.
struct FullDisk : MemoryStream {
  void Write(std::span<const uint8_t> bytes) override {
    if (Length() + int64_t(bytes.size()) > 10) throw base::IOException("Full");
    MemoryStream::Write(bytes);
  }
  void Flush() override { throw base::IOException("Can't flush"); }
};

struct Native {
  STUB(KomStreamRead)
  STUB(KomStreamWrite)
  STUB(KomStreamSeek)
  STUB(KomStreamFlush)
  STUB(KomStreamCanRead)
  STUB(qlt_version)
};

TEST(NameTables, EveryEntryHasOneExportName) {
  EXPECT_EQ(LibQuelto::ONK::CkNew, "ruby$68$eval");
  EXPECT_EQ(LibQuelto::ONK::Gachas.front(), LibQuelto::ONK::UltraQueltoStreamDispose);
  EXPECT_EQ(LibQuelto::ONK::Gachas.back(), LibQuelto::ONK::CkCreateExtender);
  EXPECT_EQ(Quelto::ONK::Gachas.front(), Quelto::ONK::SQH_Step);
  EXPECT_EQ(Quelto::ONK::Gachas.back(), Quelto::ONK::QltCommonDialogDispose);
  std::set<std::string_view> names(LibQuelto::ONK::Gachas.begin(), LibQuelto::ONK::Gachas.end());
  names.insert(Quelto::ONK::Gachas.begin(), Quelto::ONK::Gachas.end());
  EXPECT_EQ(names.size(), 333u + 73u) << "two entries share an ordinal";
}

TEST(Stub, BindsOnItsFirstCallAndNamesWhatIsMissing) {
  EXPECT_EQ(Native::qlt_version(), QueltoVersion::VERSION);
  Library::Startup();
  Stub<void()> missing("ruby$1$eval");
  EXPECT_THROW(missing(), EntryPointNotFoundException);
}

TEST(FlagsText, NamesMembersBitsOrNumber) {
  using native::PngResult;
  EXPECT_EQ(FlagsText(PngResult::VERSION_UNMATCH), "VERSION_UNMATCH");
  EXPECT_EQ(FlagsText(PngResult(0xC0000000)), "E_STRUCTURE, FAILED");
  EXPECT_EQ(FlagsText(native::CryptoResult(0x80000006)), "2147483654");
}

TEST(UltraQueltoStream, ModesOfAFile) {
  auto path = TempFile();
  std::filesystem::remove(path);
  EXPECT_THROW(
      {
        try {
          UltraQueltoStream::OpenRead(path);
        } catch (base::FileNotFoundException& error) {
          EXPECT_EQ(error.what(), path);
          throw;
        }
      },
      base::FileNotFoundException);
  EXPECT_EQ(UltraQueltoStream::OpenDictator(path, FILE_MODE::OVERWRITE), nullptr) << "needs an existing file";

  auto file = UltraQueltoStream::OpenReadWrite(path);
  file->Write(Bytes{1, 2, 3, 4, 5});
  EXPECT_EQ(file->Seek(-2, SeekOrigin::End), 3);
  EXPECT_THAT(base::ReadToEnd(*file), ElementsAre(4, 5));
  file->Dispose();
  EXPECT_EQ(file->Obzekt(), nullptr);

  file = UltraQueltoStream::Open(path, FILE_MODE::OVERWRITE);
  file->Write(Bytes{9});
  file->SetPosition(0);
  EXPECT_THAT(base::ReadToEnd(*file), ElementsAre(9, 2, 3, 4, 5)) << "the rest stays";

  EXPECT_EQ(UltraQueltoStream::OpenReadWrite(path)->Length(), 0) << "an existing file is cut";
  EXPECT_THROW(UltraQueltoStream::OpenRead(path + '\0' + "more"), base::FileNotFoundException);
  auto reader = UltraQueltoStream::OpenRead(path);
  EXPECT_TRUE(reader->CanRead() && reader->CanSeek() && !reader->CanWrite());
  EXPECT_THROW(reader->Write(Bytes{1}), base::IOException);
  EXPECT_THROW(reader->SetLength(1), base::NotImplementedException);
}

TEST(UltraQueltoStream, AFullDiskIsAnError) {
  if (!std::filesystem::exists("/dev/full")) GTEST_SKIP();
  auto full = UltraQueltoStream::Open("/dev/full", FILE_MODE::WRITE);
  EXPECT_THROW(full->Write(Bytes{1}), base::IOException);
}

TEST(UltraQueltoStream, AFailedReadIsNotTheEnd) {
  auto path = TempFile();
  auto writer = UltraQueltoStream::OpenWrite(path);
  uint8_t buffer[4];
  EXPECT_LT(writer->Read(buffer), 0);
  EXPECT_THROW(base::ReadToEnd(*writer), base::IOException);
}

TEST(HyperQueltoStream, TheLibraryReadsAndWritesTheGamesStream) {
  auto memory = std::make_shared<MemoryStream>(Bytes(std::vector<uint8_t>(100, 7)));
  HyperQueltoStream adapter(memory);
  std::vector<uint8_t> buffer(4096, 0xFF);
  EXPECT_EQ(Native::KomStreamRead(adapter.Obzekt(), buffer.data(), 1, 4096), 100);
  EXPECT_EQ(buffer[99], 7);
  EXPECT_EQ(buffer[100], 0);
  EXPECT_EQ(Native::KomStreamRead(adapter.Obzekt(), buffer.data(), 1, 4096), 0);
  EXPECT_EQ(Native::KomStreamSeek(adapter.Obzekt(), 10, SEEK_ORIGIN(7)), 10)
      << "another origin is the beginning";
  EXPECT_EQ(Native::KomStreamWrite(adapter.Obzekt(), buffer.data(), 2, 3), 6);
  EXPECT_EQ(memory->Position(), 16);

  adapter.SetKeepInnerStream(true);
  adapter.Dispose();
  adapter.Dispose();
  EXPECT_TRUE(memory->CanRead());
  HyperQueltoStream(memory).Dispose();
  EXPECT_FALSE(memory->CanRead()) << "goes with its adapter";
}

TEST(HyperQueltoStream, AFailingStreamFailsTheNativeCall) {
  FullDisk disk;
  HyperQueltoStream adapter(disk);
  uint8_t bytes[16] = {};
  EXPECT_EQ(Native::KomStreamWrite(adapter.Obzekt(), bytes, 1, 8), 8);
  EXPECT_EQ(Native::KomStreamWrite(adapter.Obzekt(), bytes, 1, 8), -1);
  Native::KomStreamFlush(adapter.Obzekt());
  EXPECT_THROW(adapter.Dispose(), base::IOException) << "flushing had no answer to fail with";
}

TEST(Tokens, LeadToTheirObjectOnlyWhileItLives) {
  auto object = std::make_shared<int>(7);
  void* token = Tokens<int>::Add(object);
  auto found = Tokens<int>::Find(token);
  object = nullptr;
  EXPECT_EQ(*found, 7) << "whoever found it keeps it alive";
  found = nullptr;
  EXPECT_FALSE(Tokens<int>::Find(token));
  Tokens<int>::Remove(token);
  EXPECT_NE(Tokens<int>::Add(std::make_shared<int>()), token) << "never given out again";
}

TEST(ViolentQueltoStreamSuperBuffer, IsACopyThatNeedsNothingElse) {
  auto path = TempFile();
  UltraQueltoStream::OpenWrite(path)->Write(Bytes{1, 2, 3});
  auto file = UltraQueltoStream::OpenRead(path);
  auto copy = ViolentQueltoStreamSuperBuffer::FromStream(*file, 8192);
  file->Dispose();
  EXPECT_THAT(base::ReadToEnd(*copy), ElementsAre(1, 2, 3));
  copy->Dispose();
  copy->Dispose();
  EXPECT_FALSE(copy->CanRead());

  MemoryStream memory(Bytes{4, 5});
  copy = ViolentQueltoStreamSuperBuffer::FromStream(memory, 1);
  EXPECT_TRUE(memory.CanRead());
  EXPECT_EQ(copy->Length(), 2);
  EXPECT_THROW(ViolentQueltoStreamSuperBuffer::FromStream(*file, 8192), WaveFormException)
      << "a closed source";
}

TEST(StreamExtension, TellsNativeStreamsFromOthers) {
  MemoryStream memory;
  EXPECT_FALSE(StreamExtension::IsObzektable(&memory));
  EXPECT_FALSE(StreamExtension::IsObzektable(nullptr));
  auto message = [](base::Stream* stream) -> std::string {
    try {
      StreamExtension::ToObzektable(stream);
    } catch (InvalidCastException& error) {
      return error.what();
    }
    return "";
  };
  EXPECT_EQ(message(nullptr), ": それ、IObzektableStreamじゃない");
  EXPECT_EQ(message(&memory), "base::MemoryStream: それ、IObzektableStreamじゃない");

  auto file = UltraQueltoStream::OpenWrite(TempFile());
  ObzektableStreamExtension::DisposeStreamDirect(file.get());
  EXPECT_EQ(file->Obzekt(), nullptr);
  ObzektableStreamExtension::DisposeStreamDirect(file.get());
  HyperQueltoStream adapter(memory);
  ObzektableStreamExtension::DisposeStreamDirect(&adapter);
  EXPECT_EQ(adapter.Obzekt(), nullptr);
}

// The Java side of an Android application with one packaged file, "a".
struct FakeJava : JavaBridge {
  Ref Named(std::string name) { return const_cast<std::string*>(&*names.insert(std::move(name)).first); }
  static std::string Name(Ref reference) { return *static_cast<std::string*>(reference); }

  Ref CurrentActivity() override { return Named("activity"); }
  Ref FindClass(const char* name) override { return Named(name); }
  Ref GetMethod(Ref object, const char* name, const char*) override {
    return Named(Name(object) + "." + name);
  }
  Ref GetStaticMethod(Ref type, const char* name, const char*) override {
    return GetMethod(type, name, nullptr);
  }
  Ref NewGlobalRef(Ref object) override { return Named("global " + Name(object)); }
  Ref NewString(const std::string& text) override { return Named(text); }
  Ref CallObjectMethod(Ref, Ref method) override { return Named(Name(method) + "()"); }
  void CallStaticVoidMethod(Ref, Ref method, Ref argument) override {
    stored = Name(method) + "(" + Name(argument) + ")";
  }
  int64_t CallStaticLongMethod(Ref, Ref, Ref, Ref path) override {
    return Name(path) == "a" ? int64_t(UltraQueltoStream::OpenDictator("/dev/null", FILE_MODE::READ)) : 0;
  }
  void Log(const std::string& line) override { log += line.substr(0, line.find(" C=")) + " "; }

  std::set<std::string> names;
  std::string stored, log;
};

TEST(JniHelperEx, GivesTheAssetManagerToJavaOnAPhoneOnly) {
  JniHelperEx::InitiateNDK();
  EXPECT_EQ(JniHelperEx::AssetManager, nullptr);
  EXPECT_THROW(JniHelperEx::OpenStream("a"), base::IOException);

  FakeJava java;
  JniHelperEx::Bridge = &java;
  JniHelperEx::InitiateNDK();
  EXPECT_EQ(java.stored,
            "global net/lumicot/quelto/JavaDelegaty.storeAssetManager(global activity.getAssets())");
  EXPECT_TRUE(JniHelperEx::OpenStream("a")->CanRead());
  EXPECT_EQ(java.log, "assetManager NewGlobalRef pluginClass storeAssetManager openStream ");
  EXPECT_THROW(JniHelperEx::OpenStream("b"), base::IOException);
  JniHelperEx::Bridge = nullptr;
}

TEST(NullHandles, AnswerWithTheirFailure) {
  EXPECT_EQ(Native::KomStreamRead(nullptr, nullptr, 1, 1), -1);
  EXPECT_FALSE(Native::KomStreamCanRead(nullptr));
  QueltoBuffer buffer;
  buffer.Dispose();
  EXPECT_EQ(buffer.Length(), 0);
  EXPECT_EQ(buffer.Append(Bytes{1}), -1);
  EXPECT_TRUE(buffer.Get().IsNull());
}

TEST(QueltoBuffer, Grows) {
  EXPECT_TRUE(QueltoBuffer(Bytes::Empty()).Get().IsNull());
  QueltoBuffer buffer(Bytes{1, 2}), other(Bytes{3});
  buffer.Append(other);
  buffer.Append(buffer);
  EXPECT_THAT(buffer.Get(), ElementsAre(1, 2, 3, 1, 2, 3));
  EXPECT_EQ(buffer.Expand(2), 6) << "never shorter";
  EXPECT_EQ(buffer.Alloc(4), 4);
  EXPECT_THAT(buffer.Get(), ElementsAre(0, 0, 0, 0));
  EXPECT_EQ(buffer.Set(other.GetUnsafe(), other.Length()), 1);
  EXPECT_THAT(buffer.Get(), ElementsAre(3));
  EXPECT_GE(buffer.AllocatedLength(), 6) << "its room stays";
  buffer.Clear(true);
  EXPECT_EQ(buffer.AllocatedLength(), 0);
}

TEST(StringExtrnsion, TextsCrossOver) {
  EXPECT_THAT(StringExtrnsion::UTF8Beits("é"), ElementsAre(0xC3, 0xA9, 0));
  EXPECT_THAT(StringExtrnsion::UTF8Beits(""), ElementsAre(0));
  EXPECT_TRUE(StringExtrnsion::UTF8Beits(nullptr).IsNull());
  EXPECT_THAT(StringExtrnsion::UTF32Bytes("A"), ElementsAre(0x41, 0, 0, 0));
  EXPECT_TRUE(StringExtrnsion::PtrToString(nullptr).IsNull());
  EXPECT_FALSE(StringExtrnsion::PtrToString("").IsNull());
  auto range = IntExtension::Range(-2, 1);
  EXPECT_THAT(std::vector(range.begin(), range.end()), ElementsAre(-2, -1, 0));
  EXPECT_TRUE(IntExtension::Range(3, 3).empty());
}

}
