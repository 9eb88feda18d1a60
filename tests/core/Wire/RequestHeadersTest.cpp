/*
 * Checks which headers go with a service call and with a hub connection, and how the device's
 * texts are made fit for them.
 */
#include "core/Wire/RequestHeaders.h"

#include <gmock/gmock.h>

using namespace Vorn;
using testing::ElementsAre;

TEST(RequestHeaders, TellTheTokenAndTheDevice) {
  // Each character outside printable ASCII becomes one question mark, however many bytes it has:
  // four kana give four, the tile and the line break one each.
  auto device = std::exchange(DeviceInfo::This(), {"みさきの PC🎴\n", "Linux \xff\x7f", "1.2.0"});
  auto headers = RequestHeaderFilter::ServiceHeaders(std::string("\0t", 2));
  EXPECT_THAT(headers,
              ElementsAre(testing::Pair("auth-token-bin", std::string("\0t", 2)),
                          testing::Pair("x-platform", "Android"), testing::Pair("x-device_name", "???? PC??"),
                          testing::Pair("x-operating_system", "Linux ??"),
                          testing::Pair("x-application_version", "1.2.0")));
  EXPECT_EQ(RequestHeaderFilter::ServiceHeaders({}).size(), 4u);
  EXPECT_THAT(RequestHeaderFilter::HubHeaders("t"), ElementsAre(testing::Pair("auth-token-bin", "t")));
  DeviceInfo::This() = device;
}
