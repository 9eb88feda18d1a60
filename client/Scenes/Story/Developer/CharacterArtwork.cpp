#include "client/Scenes/Story/Developer/CharacterArtwork.h"

#include <fmt/format.h>

#include "engine/Core/Object.h"

namespace Vorn {

void ScenarioCharacterMesh::OnLate() {
  auto* mesh = Owner().Get<engine::WorldMesh>();
  if (_sprites.empty() || !mesh) return;
  if (std::exchange(textureChanged_, false)) mesh->sprite = _sprites[0];
  if (std::exchange(colorChanged_, false)) mesh->colour = _color;
  if (!ForceUpdate && !spriteIndexChanged_) return;
  ForceUpdate = spriteIndexChanged_ = false;
  if (EnableSpriteIndex(_spriteIndex)) ShowSprite(*mesh);
}

void ScenarioCharacterMesh::ShowSprite(engine::WorldMesh& mesh) const {
  auto [low, high] = _sprites[std::size_t(_spriteIndex)]->Uv();
  // The four corners as the six vertices of a quad.
  const engine::Vec2 corners[] = {low, {low.x, high.y}, high, high, {high.x, low.y}, low};
  auto& vertices = mesh.Edit().Edit();
  for (std::size_t i = 0; i < std::min(std::size(corners), vertices.size()); ++i) vertices[i].uv = corners[i];
}

std::string ScenarioCharacterAssetGenerator::ToJson() const {
  auto vector = [](engine::Vec3 v) {
    return fmt::format("{{\"x\":{},\"y\":{},\"z\":{}\n    }}", v.x, v.y, v.z);
  };
  auto rect = [](IntRect r) { return fmt::format("[{}, {}, {}, {}]", r.x, r.y, r.width, r.height); };
  return fmt::format(R"({{
    "BaseTexture":"{}",
    "DefaultScale":{},
    "CustomOffset":{},
    "DiffRectSpriteName": "{}",
    "BlockSize": {},
    "UseTightMesh": {},
    "DiffRect": {},
    "DiffRectAdjustedByBlockSize": {},
    "SpriteAlignment": "{}",
    "CustomPivot": [{} ,{}],
    "OutputBaseName": "{}"
}}
)",
                     BaseTexture, vector(DefaultScale), vector(CustomOffset), DiffRectSpriteName, BlockSize,
                     UseTightMesh, rect(DiffRect), rect(DiffRectAdjustedByBlockSize),
                     base::EnumName(SpriteAlignment), CustomPivot.x, CustomPivot.y, OutputBaseName);
}

}
