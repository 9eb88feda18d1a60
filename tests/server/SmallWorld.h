/*
 * Supplies the small set of game data on which the server tests run, and a server whose new
 * players own part of it. `SmallWorld` fills the static tables of `MasterDataCollection`, which
 * outlive the object and are shared by the whole process; `WorldServer` adds a `LocalServer` and
 * hands out gifts whenever a player is created. A test that uses `WorldServer` registers what else
 * it needs and then calls `Listen` itself.
 */
#pragma once

#include "core/Master/Fill.h"
#include "core/Master/MasterDataCollection.h"
#include "server/Possessions/Possessions.h"
#include "tests/server/Fixture.h"

// A world of two fighters, a stick and a hat.
struct SmallWorld {
  // These ids also stand as plain numbers in texts, such as "Item 32 3" below or "Skin 43 1" in
  // the shop's wares. Whoever changes one here has to change those texts too.
  static constexpr int64_t Fighter = 11, Archer = 12, Cone = 21, Core = 31, Tape = 32, Icon = 33, Frame = 34,
                           Jacket = 41, Coat = 42, Hat = 43;

  SmallWorld() {
    using Vorn::Fill, Vorn::MasterDataCollection;
    Fill(MasterDataCollection::awakeMaster, {{.id = 1}});
    // `id` is the card and `characterId` the person on it. Skins refer to the latter: the jacket
    // belongs to character 1, the fighter, and the coat to character 2, the archer.
    Fill(MasterDataCollection::characterCardMaster, {{.id = Fighter,
                                                      .characterId = 1,
                                                      .uniqueCardId = 11,
                                                      .sectionType = "A",
                                                      .summonCost = 8000,
                                                      .awakeId = 1,
                                                      .minLevel = 1,
                                                      .maxLevel = 30,
                                                      .growthKind = 1,
                                                      .maxHpMin = 900,
                                                      .attackMin = 300,
                                                      .attackCoolTick = 1000,
                                                      .defaultSkin1Id = Jacket,
                                                      .activeSkillId = 5,
                                                      .awakeItemId = Core},
                                                     {.id = Archer,
                                                      .characterId = 2,
                                                      .uniqueCardId = 12,
                                                      .sectionType = "B",
                                                      .awakeId = 1,
                                                      .minLevel = 1,
                                                      .maxLevel = 30,
                                                      .growthKind = 1,
                                                      .maxHpMin = 600,
                                                      .defaultSkin1Id = Coat,
                                                      .awakeItemId = Core}});
    Fill(MasterDataCollection::tacticsCardMaster, {{.id = Cone, .maxHp = 2500}});
    // New players of `WorldServer` get honor 7 only, so 3 exists without being owned.
    Fill(MasterDataCollection::honorMaster, {{.id = 3}, {.id = 7}});
    Fill(MasterDataCollection::itemMaster, {{.id = Core, .type = "Awaken"},
                                            {.id = Tape, .type = "Enhancement"},
                                            {.id = Icon, .type = "PlayerIcon"},
                                            {.id = Frame, .type = "IconFrame"}});
    // The hat names no character and has a category of its own, unlike the two skins that are the
    // cards' defaults.
    Fill(MasterDataCollection::skinMaster, {{.id = Jacket, .characterId = 1, .skinCategory = 1},
                                            {.id = Coat, .characterId = 2, .skinCategory = 1},
                                            {.id = Hat, .skinCategory = 4}});
  }
};

// A server whose new players own something.
struct WorldServer : SmallWorld, LocalServer {
  // Initialised after both base classes, so the tables are filled and `world` exists by the time
  // the possessions are fetched.
  server::Possessions& possessions = world.Get<server::Possessions>();

  WorldServer() {
    // Runs for each player that is created, including those made by a first login. Each line of
    // the text is a kind, an id and an amount, with the amount alone after the id for cards: "Item
    // 32 3" gives three tapes. The callback keeps `this`, so the object has to stay where it is.
    players.created.emplace_back() = [this](int64_t userId) {
      possessions.Begin(userId, server::NewPlayer::Read("Gold 0 100\nCharacterCard 11 1\nCharacterCard 12 1\n"
                                                        "TacticsCard 21 1\nItem 32 3\nItem 33 1\nHonor 7 1"));
    };
    RegisterCards(world);
    RegisterBelongings(services, possessions, players);
  }
};
