#pragma once

// The four records that the device keeps, in memory for the whole run. They belong to the main thread: the
// lock guards only their files. Whoever changes one commits it, which writes its file at once. A broken file
// is deleted and its record begins anew; a file that only couldn't be read is left alone, and nothing is
// written over it in this run. A failed write is logged: the old file stays, and the record in memory keeps
// the new values.

#include <mutex>

#include "core/State/SaveRecords.h"

namespace Vorn {

class SaveDataUtility {
public:
  static inline ::Vorn::SystemSetting SystemSetting;
  static inline ::Vorn::BattleSetting BattleSetting;
  static inline ::Vorn::VoiceIdSetting VoiceIdSetting;
  static inline ::Vorn::GameSaveDatum GameSaveDatum;

  // Once, at the program's start.
  static void Load();
  // All four, the others one each. Battle settings are written by the first only.
  static void Commit();
  static void CommitSystemSetting();
  static void CommitVoiceIdSetting();
  static void CommitGameSaveDatum();
  // Deletes the files; the records in memory stay.
  static void RemoveAll();

  static void SaveLastUseDeckIndex(int32_t index);

  // Read marks, in Unix seconds: 0 without one. What was written at the mark's own second has been read. The
  // server compares them with its own times, so chats save those; −1 means now by the device's clock, which
  // may be wrong.
  static int64_t GetTimeToReadDM(const base::Text& userId);
  static bool IsTimeToReadDM(const base::Text& userId, int64_t unixtime);
  static void SaveTimeToReadDM(const base::Text& userId, int64_t unixtime);
  static int64_t GetTimeToReadCircleChat(int64_t circleId);
  static bool IsTimeToReadCircleChat(int64_t circleId, int64_t unixtime);
  static void SaveTimeToReadCircleChat(int64_t circleId, int64_t unixtime);
  static int64_t GetTimeToCheckDMList() { return GameSaveDatum.TimeToCheckDMList; }
  static void SaveTimeToCheckDMList(int64_t unixtime);
  static int64_t GetTimeToCheckCircleChatList() { return GameSaveDatum.TimeToCheckCircleChatList; }
  static void SaveTimeToCheckCircleChatList(int64_t unixtime);

  static const base::List<int64_t>& GetVoiceIdList() { return VoiceIdSetting.VoiceIdList; }
  // An equal list writes nothing.
  static void SaveVoiceIdList(base::List<int64_t> list);
  static void SaveStampHistoryList(base::List<base::Text> list);

private:
  static inline std::mutex mutex_;
};

}
