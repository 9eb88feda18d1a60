/*
 * Checks the step from downloaded files to usable assets: sprites, models, scenarios and sound
 * streams. A loader looks into the content built into the program first and then into the
 * published bundle, which it fetches and opens when needed. Bundles are made here from plain text
 * files, sealed and published, so each result can be traced to a file named in the test. The last
 * tests look at the decoder's keys and at the paths of prefabs alone.
 */
#include "client/Loader/AssetDecoder.h"
#include "client/Loader/PrefabName.h"
#include "client/Loader/ResourcesLoader.h"
#include "engine/Core/Loop.h"
#include "engine/Draw/Pixels.h"
#include "tests/client/Loader/Published.h"

namespace Vorn {

// Given as a string because that is how Bundle takes its files. At 4 by 4 it has room for the 2 by
// 2 pieces that the sprite lists cut from it.
std::string Png() {
  auto png = engine::Pixels::Plain(4, 4, 0xFF0000FF).ToPng();
  return {png.begin(), png.end()};
}

// Adds the built-in content to the published world. It is set anew for each test, after the device
// has started.
struct Loaders : Published {
  Loaders() {
    auto builtIn = std::make_shared<engine::MemorySource>();
    builtIn->Put("Sprite/Item/1.png", Png());
    builtIn->Put("Model/Enemy/wolf/wolf.txt", "BuiltIn");
    engine::Bundle::SetBuiltIn(std::make_shared<engine::Bundle>(builtIn));
  }
};

TEST_F(Loaders, WhatComesWithTheProgramIsFoundFirst) {
  // Each line of the sprite list gives a name, a page, then x, y, width and height. Icon 1 is left
  // out here, so it can only come from the built-in content.
  Publish("sprite/item.lzh",
          Bundle("sprite/item",
                 {{"sprites.sprites", "2 page.png 0 0 2 2\n3 page.png 2 0 2 2\n"}, {"page.png", Png()}}));
  ASSERT_TRUE(LoadList());
  EXPECT_TRUE(ResourcesLoader::LoadItemIcon("1"));
  EXPECT_TRUE(Cache::LookupCache("sprite/item").IsNull()) << "it cost no download";
  // No frames are run here, so the loader has to fetch the bundle before it returns.
  auto sprite = ResourcesLoader::LoadItemIcon("3");
  ASSERT_TRUE(sprite) << "the bundle is fetched at once";
  EXPECT_EQ(sprite->x, 2);
  EXPECT_FALSE(ResourcesLoader::LoadItemIcon("4"));
  EXPECT_FALSE(ResourcesLoader::LoadItemIcon(""));
  EXPECT_FALSE(ResourcesLoader::LoadBanner("4")) << "not published";
  EXPECT_EQ(Manager::LoadAssetbundle("Sprite/ITEM"), Manager::LoadAssetbundle("sprite/item"));
}

TEST_F(Loaders, ModelsAreFoundByNameOrByPath) {
  // The three models lie differently: one has the bundle's own name, one has red in place of the
  // 1, and one is in a deeper folder. All are found from "ao_1" and the second argument.
  Publish("model/character/ao_1.lzh",
          Bundle("model/character/ao_1", {{"Prefabs/ao_1.txt", "Usual"},
                                          {"Prefabs/ao_red_Special.txt", "Special"},
                                          {"deep/Prefabs/ao_Victory.txt", "Victory"}}));
  Publish("adv/s1.lzh", Bundle("adv/s1", {{"s1.txt", "say hello"}}));
  Publish("sprite/adv/character/ao.lzh",
          Bundle("sprite/adv/character/ao",
                 {{"ao_left_texture.sprites", "joy page.png 0 0 2 2\nanger page.png 2 0 2 2"},
                  {"ao_right_texture.sprites", "calm page.png 0 0 2 2"},
                  {"page.png", Png()}}));
  ASSERT_TRUE(LoadList());
  auto build = [](const ResourcesLoader::Model& model) { return model ? model->Build().Name() : "none"; };
  EXPECT_EQ(build(ResourcesLoader::LoadEnemyModel("wolf")), "BuiltIn");
  EXPECT_EQ(build(ResourcesLoader::LoadCharacterModel("ao_1", "")), "Usual");
  EXPECT_EQ(build(ResourcesLoader::LoadSpecialModel("ao_1", "red")), "Special");
  EXPECT_EQ(build(ResourcesLoader::LoadVictoryModel("ao_1", "")), "Victory");
  EXPECT_EQ(build(ResourcesLoader::LoadVictory2ndModel("ao_1", "")), "none");
  EXPECT_EQ(*ResourcesLoader::LoadScenario("s1"), "say hello");
  // Only the left list is read, with joy and anger. The right one would make it three.
  EXPECT_EQ(ResourcesLoader::LoadAdvCharacterSprites("ao", "left").size(), 2u);
}

TEST_F(Loaders, AGroupUnsealsItsFilesBeforeAnybodyAsks) {
  Publish("adv/s1.lzh", Bundle("adv/s1", {{"s1.txt", "say hello"}}));
  // Its opening fails, yet the routine must still end for the whole group.
  Publish("adv/s2.lzh", "this opens with no key");
  Publish("sound/bgm/home.lzh", Seal({1, 2, 3}, "home"));
  ASSERT_TRUE(LoadList());
  // Request has already brought the files. Unseal is a routine of the engine's loop, so it moves
  // on only while frames of that loop are run.
  auto opening = engine::StartRoutine(Request({"adv/s1", "adv/s2", "sound/bgm/home"})->Unseal());
  ASSERT_TRUE(Until([&] {
    engine::Loop::RunFrame();
    return !opening.IsRunning();
  }));
  // From now on the files hold rubbish, so whatever still loads was kept in memory by the
  // unsealing.
  for (auto* name : {"adv/s1", "sound/bgm/home"}) base::ReplaceFile(PlaceOf(name), "not read again");
  EXPECT_TRUE(ResourcesLoader::LoadStream("Sound/BGM/home.ogg", false));
  EXPECT_FALSE(ResourcesLoader::LoadStream("Sound/BGM/home.ogg", false)) << "a stream has one reader";
  EXPECT_TRUE(ResourcesLoader::LoadScenario("s1"));
  EXPECT_FALSE(ResourcesLoader::LoadScenario("s2"));
}

TEST_F(Loaders, SoundsComeAsStreams) {
  std::string song = "a song";
  Publish("sound/bgm/title.lzh", Seal({song.begin(), song.end()}, "title"));
  ASSERT_TRUE(LoadList());
  // With false a file that hasn't been fetched yields nothing. With true it is fetched first,
  // within the call.
  EXPECT_FALSE(ResourcesLoader::LoadStream("Sound/BGM/title.ogg", false));
  auto stream = ResourcesLoader::LoadStream("Sound/BGM/title.ogg", true);
  ASSERT_TRUE(stream);
  EXPECT_EQ(base::ReadToEnd(*stream).size(), song.size());
}

TEST_F(Loaders, EitherKeyOpensAFile) {
  auto plain = BeitLeader::BeitConvert::SerializeObzekt(base::List<AssetFile>{{"a.txt", {'x'}}});
  auto sealed = [&](std::shared_ptr<QueltoSharp::Ck> key) {
    return *QueltoSharp::LHC(key).Encode(plain, QueltoSharp::ENCODE::HALVORNE_CBC).Data;
  };
  // The key may be made from the last part of the path or from no name at all. Another name's key,
  // or no bytes, gives an empty result and no throw.
  EXPECT_TRUE(AssetDecoder::Decode("folder/name", sealed(DownloadResourceKey::Create("name"))));
  EXPECT_TRUE(AssetDecoder::Decode("folder/name", sealed(DownloadResourceKey::Create())));
  EXPECT_FALSE(AssetDecoder::Decode("folder/name", sealed(DownloadResourceKey::Create("other"))));
  EXPECT_FALSE(AssetDecoder::Decode("folder/name", {}));
}

TEST(PrefabName, TellsWhereModelsLie) {
  EXPECT_EQ(PrefabName::ToCharaPath("ao_1", ""), "Model/Chara/ao_1/Prefabs/ao_1");
  // The folder keeps the whole name and adds the second argument, ao_1_red, while the file puts it
  // in place of the number, ao_red.
  EXPECT_EQ(PrefabName::ToSpeciaPath("ao_1", "red"), "Model/Chara/ao_1_red/Prefabs/ao_red_Special_01");
  // The second argument is the folder and the first is the file in it.
  EXPECT_EQ(PrefabName::ToUniqueWeaponPath("a", "b"), "Model/Weapon/Unique_Weapon/b/Prefabs/a");
  EXPECT_EQ(PrefabName::ToAccessoriesPath(5), "Model/Accessories/5/name");
  EXPECT_EQ(PrefabName::ToEffectPath("x"), "Effect/Prefabsx");
}

}
