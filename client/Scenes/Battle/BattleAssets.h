#pragma once

// Everything that a battle may show in any of its waves. The files are fetched and decoded while the loading
// screen is up, and kept until the scene ends, since an asset is freed as soon as nobody holds it. So nothing
// is loaded or decoded while the battle runs, which would make a frame late.

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "base/Text.h"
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
class Unit;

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
  // The file of a set of map chips, or of the default set if that one isn't published.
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
