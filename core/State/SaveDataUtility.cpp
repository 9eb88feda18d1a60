/*
 * Reads the four records from their files and writes them back, through two templates that treat
 * each kind of record alike. LoadOne notes in a flag per record type whether the file was out of
 * reach, and CommitOne writes nothing while that flag is set. The Save functions change the record
 * in memory first and then commit the record as a whole, so a single new read mark rewrites all of
 * GameSaveDatum. Load has to come first, since it resets the records and the flags.
 */
#include "core/State/SaveDataUtility.h"

#include "base/Clock.h"
#include "base/Log.h"

namespace Vorn {

namespace {

// There is a file that couldn't be read. What it holds may still be good.
template <class T> bool isOffLimits = false;

// The record is reset before the read, so a missing file or a failed read leaves the defaults.
// BrokenSaveFile is itself a std::exception and must be caught first: the other handler would keep
// the broken file and block every later commit.
template <class T> void LoadOne(T& record) {
  isOffLimits<T> = false;
  record = {};
  try {
    if (auto loaded = T::Load()) record = std::move(*loaded);
  } catch (const BrokenSaveFile&) {
    base::Log::CurrentException("Reading a save file");
    // The flag stays false here, so the next commit makes a new file.
    T::Remove();
  } catch (const std::exception&) {
    base::Log::CurrentException("Opening a save file");
    isOffLimits<T> = true;
  }
}

// Failures end in the log; callers aren't told.
template <class T> void CommitOne(const T& record) {
  if (isOffLimits<T>) return;
  try {
    T::Save(record);
  } catch (const std::exception&) {
    base::Log::CurrentException("Writing a save file");
  }
}

// Only −1 stands for now. Any other value, 0 included, is kept as given.
int64_t OrNow(int64_t unixtime) { return unixtime == -1 ? base::Clock::UtcNow().UnixSeconds() : unixtime; }

}

const base::Dictionary<GameSaveDatum::ECardListSort, base::Text>& GameSaveDatum::ExchangeSortToName() {
  using enum ECardListSort;
  // Built at the first call and kept until the program ends, so the reference stays valid. A new
  // sort key needs a name here too.
  static const base::Dictionary<ECardListSort, base::Text> names{{Rarity, "レアリティ"},
                                                                 {Cost, "コスト"},
                                                                 {Level, "レベル"},
                                                                 {Attack, "攻撃力"},
                                                                 {PhysicalDefense, "物理防御"},
                                                                 {ForceDefense, "異能防御"},
                                                                 {AttackSpeed, "攻撃間隔"},
                                                                 {ResurrectionTime, "復活時間"},
                                                                 {BlockCount, "ブロック数"}};
  return names;
}

void SaveDataUtility::Load() {
  std::lock_guard lock(mutex_);
  LoadOne(SystemSetting);
  LoadOne(BattleSetting);
  LoadOne(VoiceIdSetting);
  LoadOne(GameSaveDatum);
}

void SaveDataUtility::Commit() {
  {
    // Released before the calls below: each locks the same mutex, and a std::mutex can't be locked
    // twice by one thread.
    std::lock_guard lock(mutex_);
    CommitOne(BattleSetting);
  }
  CommitVoiceIdSetting();
  CommitGameSaveDatum();
  CommitSystemSetting();
}
void SaveDataUtility::CommitSystemSetting() {
  std::lock_guard lock(mutex_);
  CommitOne(SystemSetting);
}
void SaveDataUtility::CommitVoiceIdSetting() {
  std::lock_guard lock(mutex_);
  CommitOne(VoiceIdSetting);
}
void SaveDataUtility::CommitGameSaveDatum() {
  std::lock_guard lock(mutex_);
  CommitOne(GameSaveDatum);
}

void SaveDataUtility::RemoveAll() {
  // Within the class the plain names mean the records, so the types are named in full. As the
  // records stay, a later commit writes their files again.
  std::lock_guard lock(mutex_);
  ::Vorn::SystemSetting::Remove();
  ::Vorn::GameSaveDatum::Remove();
  ::Vorn::BattleSetting::Remove();
  ::Vorn::VoiceIdSetting::Remove();
}

void SaveDataUtility::SaveLastUseDeckIndex(int32_t index) {
  GameSaveDatum.LastUseDeckIndex = index;
  CommitGameSaveDatum();
}

int64_t SaveDataUtility::GetTimeToReadDM(const base::Text& userId) {
  auto* time = GameSaveDatum.TimeToReadDMs.Find(userId);
  return time ? *time : 0;
}
bool SaveDataUtility::IsTimeToReadDM(const base::Text& userId, int64_t unixtime) {
  // With a mark of 100, a message of 100 is read and one of 101 isn't. Without a mark everything
  // after second 0 is unread.
  return unixtime <= GetTimeToReadDM(userId);
}
void SaveDataUtility::SaveTimeToReadDM(const base::Text& userId, int64_t unixtime) {
  GameSaveDatum.TimeToReadDMs[userId] = OrNow(unixtime);
  CommitGameSaveDatum();
}

int64_t SaveDataUtility::GetTimeToReadCircleChat(int64_t circleId) {
  auto* time = GameSaveDatum.TimeToReadCircleChats.Find(circleId);
  return time ? *time : 0;
}
bool SaveDataUtility::IsTimeToReadCircleChat(int64_t circleId, int64_t unixtime) {
  return unixtime <= GetTimeToReadCircleChat(circleId);
}
void SaveDataUtility::SaveTimeToReadCircleChat(int64_t circleId, int64_t unixtime) {
  GameSaveDatum.TimeToReadCircleChats[circleId] = OrNow(unixtime);
  CommitGameSaveDatum();
}

void SaveDataUtility::SaveTimeToCheckDMList(int64_t unixtime) {
  GameSaveDatum.TimeToCheckDMList = OrNow(unixtime);
  CommitGameSaveDatum();
}
void SaveDataUtility::SaveTimeToCheckCircleChatList(int64_t unixtime) {
  GameSaveDatum.TimeToCheckCircleChatList = OrNow(unixtime);
  CommitGameSaveDatum();
}

void SaveDataUtility::SaveVoiceIdList(base::List<int64_t> list) {
  // Compared with the record in memory, not with the file.
  if (list == VoiceIdSetting.VoiceIdList) return;
  VoiceIdSetting.VoiceIdList = std::move(list);
  CommitVoiceIdSetting();
}
void SaveDataUtility::SaveStampHistoryList(base::List<base::Text> list) {
  GameSaveDatum.StampHistoryList = std::move(list);
  CommitGameSaveDatum();
}

}
