// Goes through the library's tables, so that no entry can be forgotten.

#include "core/QueltoSharp/Binding/LF.h"
#include "core/QueltoSharp/Binding/Stub.h"

#include <type_traits>

#include <gtest/gtest.h>

using namespace QueltoSharp;
using namespace native;

namespace {

// True once a single argument is a pointer, and false for an entry that takes no arguments.
template <class... Args> constexpr bool TakesHandle = (std::is_pointer_v<Args> || ...);

// Whether an answer can't be taken for a success.
template <class Result> bool IsFailure(Result result) {
  // Compared as numbers, since the two result types share the code for misuse but not the enum.
  if constexpr (std::is_same_v<Result, SqlResult> || std::is_same_v<Result, SqlResultEx>) {
    return int32_t(result) == int32_t(SqlResult::SQLITE_MISUSE);
  } else if constexpr (std::is_same_v<Result, SqlType>) {
    return result == SqlType::Null;
  } else if constexpr (std::is_same_v<Result, BOX_READER_RESULT>) {
    // An end of file would not count as a failure here.
    return result == BOX_READER_RESULT::FAIL;
  } else if constexpr (std::is_enum_v<Result> && !std::is_same_v<Result, CAPS>) {
    // CAPS is an enum of flags, for which Failed has no meaning, so it goes on to the last branch,
    // where no flags at all is the failure.
    return Failed(result);
  } else if constexpr (std::is_signed_v<Result>) {
    // For a count or a length, 0 counts as a failure just as a negative number does.
    return result <= 0;
  } else {
    return result == Result();
  }
}

// These take bytes, of which there may be none, or have a good answer to a missing database.
bool MaySucceed(std::string_view name) {
  for (auto known :
       {"QltCalcKusowarosu", "QltApngCalcHash", "QltWaveFormCalcStringHash", "SQH_Close", "SQH_ErrMsg"}) {
    if (name == known) return true;
  }
  return false;
}

// Args() makes a null of each pointer and a zero of each number. An entry without a result passes
// if it merely returns, and one without a pointer argument isn't called.
template <class Result, class... Args> void CallWithNulls(const char* name, Stub<Result(Args...)> entry) {
  if constexpr (std::is_void_v<Result> && TakesHandle<Args...>) {
    entry(Args()...);
  } else if constexpr (TakesHandle<Args...>) {
    EXPECT_TRUE(IsFailure(entry(Args()...)) || MaySucceed(name)) << name;
  }
}

TEST(Entries, EachHasABodyThatTakesNullHandles) {
  int bodies = 0;
#define NAME(ordinal, name)
// Turns each row of the tables into a count and a call. The signature comes from the declaration
// in native, so the rows' own result and arguments go unused.
#define ENTRY(ordinal, name, result, arguments)                                                              \
  bodies += ResolveEntry(exports::name) != nullptr;                                                          \
  CallWithNulls(#name, Stub<decltype(native::name)>(exports::name));
#include "native/api/CoreTable.inc"
#include "native/api/ExtensionTable.inc"
#undef ENTRY
#undef NAME
  // Has to be changed along with the tables; an entry without a body would make the sum too small.
  EXPECT_EQ(bodies, 235);
}

TEST(Entries, TheListOfConstantsHasTheLibrarysNumbers) {
  EXPECT_EQ(uint32_t(LF::QLT_FILE_RW), 0x1C000000u);
  EXPECT_EQ(uint32_t(LF::QLT_CRYPTO_ENCODE_OSTREY_CBC), 0xC0000000u);
  EXPECT_EQ(uint32_t(LF::NAR_FLAG_ENCRYPTED), 0x10000u);
  // This is -4 when read as a signed number.
  EXPECT_EQ(uint32_t(LF::QLT_MOSQ_ERR_AUTH_CONTINUE), 0xFFFFFFFCu);
  EXPECT_EQ(uint32_t(LF::QLT_MOSQ_ERR_OCSP), 26u);
}

}
