#pragma once

// All that a battle may show, for all of its waves. The scene fetches these files under its cover and has
// them unpacked by workers. Assets last only while somebody holds them, so this holds them until the scene
// ends: once the battle runs, nothing is loaded or decoded.

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/Core/Object.h"
#include "engine/Core/Routine.h"

namespace engine {
class Template;
class Texture;
struct Sprite;
}

namespace Vorn {
class SceneBase;
}

namespace Battle {

class BattleData;
class Piece;

class BattleAssets {
public:
  using KeepsRoutines = void;
  static constexpr const char* DefaultMapChip = "13501001";
  static const std::vector<std::string> voiceIdList;

  explicit BattleAssets(const BattleData& battle);

  // Names the files to the scene.
  void ListUp(Vorn::SceneBase& scene) const;
  // When they have come. Samples of the figures are built below `store`, which must be hidden.
  engine::Routine<> Load(engine::Handle<engine::Object> store);

  // The model of an enemy or a tactics piece; null when there is none.
  static std::shared_ptr<engine::Template> ModelOf(const Piece& piece);
  // The fallback's for a set that nobody has published.
  static std::string MapChipBundle(const std::string& materialName);

private:
  void LoadEffects();
  void LoadPictures();
  void Keep(std::shared_ptr<engine::Sprite> sprite);
  void KeepSample(std::shared_ptr<engine::Template> source, engine::Object& store);
  void NotePages(const engine::Object& sample);

  const BattleData& battle_;
  std::set<std::string> enemies_;
  std::vector<std::shared_ptr<const void>> kept_;
  std::set<std::shared_ptr<engine::Texture>> pages_;
};

}
