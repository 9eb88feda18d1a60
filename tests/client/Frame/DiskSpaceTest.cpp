/*
 * Publishes one file of 6 MiB and expects the disk to count as used up once the room is a byte
 * short of it.
 */
#include "client/Frame/DiskSpace.h"

#include "tests/client/Loader/Published.h"
#include "tests/core/Tools/NoRoom.h"

using namespace Vorn;

namespace {

using DiskSpaceTest = Published;

TEST_F(DiskSpaceTest, IsUsedUpWhenTheLargestFileFindsNoRoom) {
  constexpr std::size_t Size = 6 << 20;
  Publish("large.lzh", std::string(Size, 'x'));
  ASSERT_TRUE(LoadList());
  EXPECT_FALSE(DiskSpace::IsUsedUp().Result());
  NoRoom limit(Size - 1);
  EXPECT_TRUE(DiskSpace::IsUsedUp().Result());
}

}
