#pragma once

// Rows of the game's tables that the program asks for by their number, each as a constant: NamedRows::Guide.
// `pack` refuses content that lacks one of them.

#include <cstdint>
#include <string_view>

#define NAMED_ROWS(ROW)                                                                                      \
  ROW(LessonBattle, "Battle", 9001, "the first battle")                                                      \
  ROW(Guide, "Character", 1038, "the guide, who speaks for the game itself")                                 \
  ROW(Greeter, "Character", 1001, "speaks at the title")                                                     \
  ROW(FirstFighter, "CharacterCard", 101001010, "stands in for a missing card")                              \
  ROW(Companion1Card, "CharacterCard", 101006030, "a companion's card in the first battle")                  \
  ROW(Companion2Card, "CharacterCard", 101012030, "a companion's card in the first battle")                  \
  ROW(FirstGacha, "Gacha", 1, "the first draw")                                                              \
  ROW(NoHonor, "Honor", 0, "no title")                                                                       \
  ROW(FirstStepHonor, "Honor", 2, "earned by evolving a card")                                               \
  ROW(BossHunterHonor, "Honor", 3, "earned by defeating bosses")                                             \
  ROW(NightOwlHonor, "Honor", 5, "earned by fighting after midnight")                                        \
  ROW(UsualFrame, "Item", 111001, "the usual icon frame")                                                    \
  ROW(Companion1Icon, "Item", 1101000101, "a companion's icon")                                              \
  ROW(Companion2Icon, "Item", 1101000131, "a companion's icon")                                              \
  ROW(Companion1Frame, "Item", 1102000107, "a companion's icon frame")                                       \
  ROW(Companion2Frame, "Item", 1102000104, "a companion's icon frame")                                       \
  ROW(NewCircleIcon, "Item", 1103000101, "the icon of a new circle")                                         \
  ROW(WinStamp, "Item", 1104000103, "the stamp of a companion who has won")                                  \
  ROW(GreetingStamp, "Item", 1104000104, "the stamp of a companion who greets")                              \
  ROW(Summon1Stamp, "Item", 1104000106, "the stamp of a companion who summons")                              \
  ROW(Summon2Stamp, "Item", 1104000109, "the stamp of a companion who summons")                              \
  ROW(StartStamp, "Item", 1104000116, "the stamp of a companion who begins")                                 \
  ROW(ThanksStamp, "Item", 1104000117, "the stamp of a companion who gives thanks")                          \
  ROW(Join1Stamp, "Item", 1104000119, "the stamp of a companion who joins a skill")                          \
  ROW(Join2Stamp, "Item", 1104000122, "the stamp of a companion who joins a skill")                          \
  ROW(LikeStamp, "Item", 1104000222, "the stamp that likes")                                                 \
  ROW(HelpStamp, "Item", 1104000223, "the stamp that calls for help")                                        \
  ROW(UsualSkin, "Skin", 100100301001, "shown where a skin is unknown")

namespace Vorn::NamedRows {

#define ROW(name, table, id, use) inline constexpr int64_t name = id;
NAMED_ROWS(ROW)
#undef ROW

struct Row {
  std::string_view table;
  int64_t id;
  std::string_view use;
};
#define ROW(name, table, id, use) {table, id, use},
inline constexpr Row All[] = {NAMED_ROWS(ROW)};
#undef ROW

}
