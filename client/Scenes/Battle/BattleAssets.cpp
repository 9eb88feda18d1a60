#include "client/Scenes/Battle/BattleAssets.h"

#include <algorithm>

#include "client/Common/BattleModels/Presentation.h"
#include "client/Common/BattleSounds/BattleSounds.h"
#include "client/Common/Stamps/StampList.h"
#include "client/Frame/SceneBase.h"
#include "client/Loader/Bundles.h"
#include "client/Loader/DownloadResourceManager.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Scenes/Battle/Board/BoardScenery.h"
#include "core/Battle/BattleData.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Core/Loop.h"
#include "engine/Effects/EffectBook.h"
#include "engine/Figures/Attire.h"
#include "engine/Figures/Figure.h"

namespace Battle {

using Vorn::DownloadResourceManager;
using Vorn::ResourcesLoader;
namespace Bundles = Vorn::Bundles;
using Tables = Vorn::MasterDataCollection;

const std::vector<std::string> BattleAssets::voiceIdList = {
    "voice02", "voice03", "voice04", "voice10", "voice11", "voice12", "voice13", "voice14", "voice15",
    "voice16", "voice17", "voice18", "voice19", "voice20", "voice21", "voice22", "voice23", "voice24",
    "voice25", "voice26", "voice27", "voice28", "voice31", "voice32", "voice41"};

namespace {

constexpr int LargePagePixels = 1 << 20;

// Built again and again while the battle runs.
constexpr const char* Templates[] = {
    "Prefab/Battle/Piece/Piece",         "Prefab/Battle/UI/Info/EnemyGauge",
    "Prefab/Battle/UI/Info/DamageText",  "Prefab/Battle/UI/Info/ExclamationMark",
    "Prefab/Battle/UI/Info/TrailObject", "Prefab/Battle/UI/Feedback1",
    "Prefab/Battle/UI/Feedback2",        "Prefab/Battle/UI/Feedback3"};

std::shared_ptr<engine::Template> EnemyModel(const std::string& name) {
  static std::map<std::string, std::weak_ptr<engine::Template>> known;
  auto source = known[name].lock();
  if (!source) known[name] = source = ResourcesLoader::LoadEnemyModel(name);
  return source;
}

// Later waves are built only when they begin, so their enemies are looked up in the tables.
std::vector<int64_t> EnemiesOf(const WaveObzekt::Obzekt& wave) {
  std::vector<int64_t> ids;
  if (auto* boss = wave.fixedBossId > 0 ? Tables::FindFixedBoss(wave.fixedBossId) : nullptr)
    ids.push_back(boss->enemyId);
  for (auto& [squadId, wait] : wave.Squads()) {
    auto* squad = squadId > 0 ? Tables::FindEnemySquad(squadId) : nullptr;
    if (!squad) continue;
    for (auto& [enemyId, enemyWait] : squad->Members()) {
      if (enemyId > 0) ids.push_back(enemyId);
    }
  }
  return ids;
}

}

BattleAssets::BattleAssets(const BattleData& battle) : battle_(battle) {
  for (auto& info : battle.WaveInfoList) {
    auto* wave = info ? Tables::FindWave(info->WaveId) : nullptr;
    if (!wave) continue;
    for (int64_t id : EnemiesOf(*wave)) {
      if (auto* enemy = Tables::FindEnemy(id)) enemies_.insert(enemy->modelName);
    }
  }
}

std::string BattleAssets::MapChipBundle(const std::string& materialName) {
  auto name = Bundles::Mapchip(materialName);
  return DownloadResourceManager::CreateDownloadFileInfoFromResource(name) ? name
                                                                           : Bundles::Mapchip(DefaultMapChip);
}

std::shared_ptr<engine::Template> BattleAssets::ModelOf(const Piece& piece) {
  if (piece.PieceType == Piece::Type::Enemy) return EnemyModel(piece.ModelName);
  return ResourcesLoader::LoadTacticsCardModel(piece.ModelName);
}

void BattleAssets::ListUp(Vorn::SceneBase& scene) const {
  auto request = [&](const std::string& bundle) { scene.AddPrefetchRequest(bundle); };
  if (!battle_.CurrentWaveBg().empty()) request(Bundles::BattleBackground(battle_.CurrentWaveBg()));
  request(MapChipBundle(battle_.Operation->MapChipName));
  for (auto* unit : battle_.Units) {
    scene.ListupPrefetchModelAsset(*unit);
    scene.ListupPrefetchVoice(unit->CharacterId, voiceIdList);
  }
  for (auto* bundle : {Bundles::CardIcon, Bundles::SortieCharacter, Bundles::SkillIcon}) request(bundle);
  for (auto* unit : battle_.MyUnits) {
    request(Bundles::BattleCardImage(unit->ImageId));
    request(Bundles::CardDeckImage(unit->ImageId));
  }
  for (auto* piece : battle_.TacticalPieces) request(Bundles::TacticsCardModel(piece->ModelName));
  for (auto& name : enemies_) request(Bundles::EnemyModel(name));
  for (auto* bundle : Vorn::StampList::Bundles) request(bundle);
  Vorn::BattleSounds::ListupPrefetchAsset(scene);
}

engine::Routine<> BattleAssets::Load(engine::Handle<engine::Object> store) {
  // Opening a bundle takes longer than a frame has time.
  std::set<std::string> fighters;
  for (auto* unit : battle_.Units) {
    if (!unit->ModelName.empty()) fighters.insert(unit->ModelName);
  }
  std::vector<base::Task<ResourcesLoader::Model>> opening;
  for (auto& name : fighters) {
    opening.push_back(
        base::Run([name] { return ResourcesLoader::LoadCharacterModel(name, Presentation::LargeCostume); }));
  }
  for (auto& name : enemies_)
    opening.push_back(base::Run([name] { return ResourcesLoader::LoadEnemyModel(name); }));
  for (auto& task : opening) kept_.push_back(co_await task);

  LoadEffects();
  LoadPictures();
  Vorn::BattleSounds::Load();
  for (auto* path : Templates) KeepSample(ResourcesLoader::LoadPrefab(path), *store);
  for (auto& name : enemies_) KeepSample(EnemyModel(name), *store);
  for (auto* unit : battle_.Units) {
    if (unit->ModelName.empty()) continue;
    for (auto* costume : {(const char*)nullptr, Presentation::LargeCostume}) {
      if (auto* sample = Presentation::LoadUnitModelWithSkin(*unit, store.Get(), costume)) NotePages(*sample);
    }
    KeepSample(ResourcesLoader::LoadAppearranceModel(unit->ModelName, unit->CostumeName), *store);
    KeepSample(ResourcesLoader::LoadSpecialModel(unit->ModelName, unit->CostumeName), *store);
  }
  co_await engine::Until(
      [this] { return std::ranges::all_of(pages_, [](auto& page) { return page->IsDecoded(); }); });
  // Handing a large page to the graphics card would hold up the first frame that shows it.
  for (auto& page : pages_) {
    if (!engine::Loop::ShouldDraw()) break;
    page->Name();
    if (page->Width() * page->Height() >= LargePagePixels) co_await engine::NextFrame();
  }
}

void BattleAssets::LoadEffects() {
  auto& builtIn = engine::Bundle::BuiltIn();
  auto book = engine::EffectBook::Of(builtIn);
  if (!book) return;
  kept_.push_back(book);
  for (auto& name : book->Names()) {
    for (auto& layer : book->Find(name)->layers) Keep(builtIn.FindOwnSprite("effect-" + layer.name));
    // The names by which the battle asks begin with a capital.
    if (!std::isupper(name.front())) continue;
    for (auto* variant : {"", "_PA", "_UA"}) kept_.push_back(Presentation::EffectTemplate(name + variant));
  }
}

void BattleAssets::LoadPictures() {
  Keep(UI::BoardScenery::ChipSprite(battle_.Operation->MapChipName, "street"));
  for (auto* unit : battle_.Units) {
    Keep(ResourcesLoader::LoadSortieCharacter(unit->ImageId));
    Keep(ResourcesLoader::LoadCardIcon(unit->ImageId));
  }
  for (auto* unit : battle_.MyUnits) {
    Keep(ResourcesLoader::LoadBattleCardImage(unit->ImageId));
    Keep(ResourcesLoader::LoadCardDeckImage(unit->ImageId));
  }
  for (auto* name : {Bundles::SkillIcon, Bundles::Stamp, Bundles::StampCategoryLogo}) {
    auto bundle = DownloadResourceManager::LoadAssetbundle(name);
    if (!bundle) continue;
    for (auto& file : bundle->Source().List()) {
      if (!file.ends_with(".sprites")) continue;
      for (auto& sprite : Vorn::FindSubSprites(*bundle, file.substr(0, file.rfind('.')))) Keep(sprite);
    }
  }
}

void BattleAssets::Keep(std::shared_ptr<engine::Sprite> sprite) {
  if (!sprite) return;
  pages_.insert(sprite->texture);
  kept_.push_back(std::move(sprite));
}

void BattleAssets::KeepSample(std::shared_ptr<engine::Template> source, engine::Object& store) {
  if (!source) return;
  NotePages(source->Build(&store));
  kept_.push_back(std::move(source));
}

void BattleAssets::NotePages(const engine::Object& sample) {
  auto note = [this](const std::shared_ptr<engine::FigureLook>& look) {
    for (int side = 0; look && side < 4; ++side) {
      for (auto& part : look->View(engine::FigureSide(side)).parts) pages_.insert(part.sprite->texture);
    }
  };
  for (auto* figure : sample.GetAllBelow<engine::Figure>(true)) note(figure->GetLook());
  for (auto* attire : sample.GetAllBelow<engine::Attire>(true)) note(attire->piece), note(attire->large);
}

}
