#pragma once

// For those who make speakers' pictures: a character as one quad that picks its sprite by number, and the
// settings with which such sprites are cut. No story uses either.

#include "engine/View/WorldMesh.h"

namespace Vorn {

struct IntRect {
  int32_t x = 0, y = 0, width = 0, height = 0;
};

// Stands beside a WorldMesh whose first quad shows the chosen sprite. All sprites lie on one texture.
class ScenarioCharacterMesh : public engine::Component {
public:
  struct TextureSettingPackage {
    struct Setting {
      std::string name;
      IntRect rect;
    };
    std::vector<Setting> setting_list;
  };

  // Setting the same index again takes back a change that hasn't been shown yet.
  void SetSpriteIndex(int32_t index) { spriteIndexChanged_ = std::exchange(_spriteIndex, index) != index; }
  bool EnableSpriteIndex(int32_t index) const { return index >= 0 && index < std::ssize(_sprites); }
  void SetColor(engine::Colour color) { colorChanged_ |= std::exchange(_color, color) != color; }
  void AddSprite(std::shared_ptr<engine::Sprite> spr) { _sprites.push_back(std::move(spr)); }

  void OnLate() override;

  std::vector<std::shared_ptr<engine::Sprite>> _sprites;
  int32_t _spriteIndex = 0;
  bool ForceUpdate = false;
  engine::Colour _color;
  FIELDS(_sprites, _spriteIndex, ForceUpdate, _color)

private:
  void ShowSprite(engine::WorldMesh& mesh) const;

  bool spriteIndexChanged_ = true, colorChanged_ = true, textureChanged_ = true;
};

ENUM(SpriteAlignment, Center, TopLeft, TopCenter, TopRight, LeftCenter, RightCenter, BottomLeft, BottomCenter,
     BottomRight, Custom)

struct ScenarioCharacterAssetGenerator {
  std::string ToJson() const;

  // Textures by their names.
  std::string BaseTexture;
  std::vector<std::string> DiffTextures;
  std::string DiffRectSpriteName = "Default";
  int32_t BlockSize = 4;
  bool UseTightMesh = true, SelfSettingRect = false;
  IntRect DiffRect, DiffRectAdjustedByBlockSize;
  Vorn::SpriteAlignment SpriteAlignment = Vorn::SpriteAlignment::Center;
  engine::Vec2 CustomPivot{0.5f, 0.5f};
  engine::Vec3 DefaultScale{100, 100, 1}, CustomOffset{0, 0, 0};
  std::string OutputBaseName;
};

}
