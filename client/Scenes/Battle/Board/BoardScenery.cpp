/*
 * Surrounds the board with ground and blocks, all of them copies of two hidden originals. Build
 * throws away the pictures of the build before, takes the sprites from the chip set of the first
 * zone, and walks over a rectangle larger than the board. Put makes each copy and returns its
 * picture, so that Build can tint it. Zones are left to others, except those of type N, which get
 * the gap picture.
 */
#include "client/Scenes/Battle/Board/BoardScenery.h"

#include <algorithm>

#include "client/Loader/DownloadResourceManager.h"
#include "client/Scenes/Battle/BattleAssets.h"
#include "core/Battle/Field/CombatZone.h"
#include "engine/View/WorldSprite.h"

namespace Battle::UI {

namespace {

// In zones beyond the board's edge: how far the square reaches and where it begins to fade, and how many rows
// of blocks stand behind.
constexpr int32_t SquareReach = 7, SquareSolid = 3, BlockRows = 3;
// The sprites are named block1 to block4, hence the added 1 where they are loaded.
constexpr int BlockKinds = 4;
// Each row of blocks sinks further into the dusk.
constexpr engine::Colour RowTints[BlockRows] = {
    {1, 1, 1, 1}, {0.78f, 0.74f, 0.88f, 1}, {0.56f, 0.5f, 0.72f, 1}};

// The same on every client and in every wave, without a pattern that one sees.
int Lot(int32_t x, int32_t y) { return int((uint32_t(x * 73 + y * 151 + 9000) * 2654435761u) >> 20); }

}

std::shared_ptr<engine::Sprite> BoardScenery::ChipSprite(const std::string& materialName,
                                                         const std::string& name) {
  auto bundle = Vorn::DownloadResourceManager::LoadAssetbundle(BattleAssets::MapChipBundle(materialName));
  return bundle ? bundle->FindOwnSprite(name) : nullptr;
}

void BoardScenery::Build(const CombatZone& combatZone) {
  while (auto* old = parts->Child(std::size_t(0))) old->Destroy();
  if (combatZone.Zones().empty()) return;
  std::string set = combatZone.Zones().front().MapChipMaterialName;
  auto square = ChipSprite(set, "square"), gap = ChipSprite(set, "gap");
  std::shared_ptr<engine::Sprite> blocks[BlockKinds];
  for (int i = 0; i < BlockKinds; ++i) blocks[i] = ChipSprite(set, "block" + std::to_string(i + 1));

  for (int32_t y = -SquareReach; y < combatZone.SizeY + BlockRows; ++y) {
    for (int32_t x = -SquareReach; x < combatZone.SizeX + BlockRows; ++x) {
      // Behind is 0 in the first row past a far edge and at most 2, the last index of RowTints.
      // Before counts the zones in front of the near edges; blocks stand only where it is at most
      // SquareSolid, so none stands on fading ground.
      int32_t behind = std::max(x - combatZone.SizeX, y - combatZone.SizeY), before = -std::min(x, y);
      if (auto* zone = combatZone.GetZone({x, y})) {
        if (zone->Type == Zone::SectionType::N) Put(*tile, gap, x, y);
        continue;
      }
      // Three zones out this gives 5 / 5, so the ground is solid; five out 3 / 5, and at the rim,
      // seven out, 1 / 5.
      float alpha = std::min(1.0f, float(SquareReach + 1 - before) / (SquareReach + 1 - SquareSolid));
      float shade = (x + y) & 1 ? 1 : 0.93f;
      Put(*tile, square, x, y).colour = {shade, shade, shade, alpha};
      if (behind >= 0 && before <= SquareSolid)
        Put(*block, blocks[Lot(x, y) % BlockKinds], x, y).colour = RowTints[behind];
    }
  }
}

engine::WorldSprite& BoardScenery::Put(const engine::WorldSprite& origin,
                                       std::shared_ptr<engine::Sprite> sprite, int32_t x, int32_t y) {
  auto& copy = origin.Owner().Copy(parts.Get());
  // The original's own offset is kept and the zone's place added to it.
  copy.SetLocalPosition(origin.Owner().LocalPosition() + engine::Vec3(x, 0, y));
  // The originals are hidden, and so would the copy be.
  copy.SetActive(true);
  auto& picture = *copy.Get<engine::WorldSprite>();
  picture.sprite = std::move(sprite);
  return picture;
}

}
