#include <cstdio>
#include <cstdlib>

#include <gmock/gmock.h>

// Workers may still load a figure when the last test has ended: nothing is torn down under their hands.
int main(int count, char** words) {
  testing::InitGoogleMock(&count, words);
  int outcome = RUN_ALL_TESTS();
  std::fflush(nullptr);
  std::quick_exit(outcome);
}
