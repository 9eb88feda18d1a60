#pragma once

// Builds a character's figure on a screen and dresses it in the skins of its card. The costume is the figure
// itself, with its usual weapon; other weapons and accessories are objects that are attached to its hands and
// to named points of its body.

#include "core/Battle/Pieces/Unit.h"
#include "core/Cards/SkinUtility.h"
#include "engine/Figures/Figure.h"

namespace Vorn {

class ModelUtility {
public:
  // Ends with none when there is no such card or figure. The owned card may be missing. Workers fetch and
  // decode the figure and the card's skins meanwhile, so SetupSkin with those doesn't wait. A routine that is
  // stopped leaves nothing behind. Without `layerName` the figure takes its parent's layer.
  static engine::Routine<engine::Handle<engine::Object>> CreateModel(int64_t id,
                                                                     engine::Handle<engine::Object> parent,
                                                                     VORN::Ref<VORN::UserCardInfo> userCard,
                                                                     std::string layerName = "");
  // The same for other weapons and accessories. They stay decoded while the result is kept.
  static engine::Routine<std::shared_ptr<void>> FetchSkins(base::List<int64_t> skinIds);

  static engine::Object* SetupSkin(engine::Object* model, const base::List<int64_t>& skinIds);
  // Each weapon replaces the one in that hand; a hand with an empty id keeps its weapon.
  static void SetupWeapon(engine::Object& model, const WeaponHandDatum& hands);
  // Empties the hands that `hands` names.
  static void RemoveWeapon(engine::Object& model, const WeaponHandDatum& hands);
  // Takes that accessory off.
  static void RemoveSkin(engine::Object& model, int64_t modelId, SkinCategory category);
};

}
