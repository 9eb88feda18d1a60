/*
 * Feeds notice messages to the block reader and the thumbnail search, from empty text and stray
 * markers to very long names.
 */
#include <gmock/gmock.h>

#include "client/Common/Notices/NoticeText.h"

namespace Vorn {

using enum NoticeBlock::Kind;

TEST(NoticeText, IsCutIntoBlocksAtItsMarkers) {
  // In the third case the heading runs from the first opening marker to the last closing one on
  // its line, giving "b</h2>c", while x and y are dropped.
  const std::pair<const char*, std::vector<NoticeBlock>> cases[] = {
      {"", {}},
      {"a\n\nb", {{Text, "a\n\nb\n"}}},
      {"a\r\nx<h2>b</h2>c</h2>y\r\nd", {{Text, "a\n"}, {Heading, "b</h2>c"}, {Text, "d\n"}}},
      {"<img=\"year-end\">\n<h2><thumbnail=</h2>", {{Picture, "year-end"}, {Picture, ""}}},
      {"</h2><h2>", {{Text, "</h2><h2>\n"}}}};
  for (auto& [message, blocks] : cases) EXPECT_EQ(ReadNoticeBlocks(message), blocks) << message;
}

TEST(NoticeText, HasAThumbnailOnlyWithAWellFormedMarker) {
  EXPECT_EQ(FindNoticeThumbnail("a\n<thumbnail=\"\"> <thumbnail=\"a-1夜\">"), "a-1夜");
  for (auto* message : {"<img=\"ab\">", "<thumbnail=\"a\">", "<thumbnail=\"a_bc\">", "<thumbnail=\"ab\"",
                        "<thumbnail=\"ab\n\">"})
    EXPECT_EQ(FindNoticeThumbnail(message), std::nullopt) << message;
  // Two million letters show that neither search grows its stack with the name.
  std::string name(2'000'000, 'a');
  EXPECT_EQ(FindNoticeThumbnail("<thumbnail=\"" + name), std::nullopt);
  EXPECT_EQ(ReadNoticeBlocks("<h2>" + name + "</h2>").at(0).text.size(), name.size());
}

}
