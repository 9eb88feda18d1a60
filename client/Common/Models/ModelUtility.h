#pragma once

// Puts a character on a screen, in the clothes that its card wears. A figure is drawn as a whole, with its
// weapon in its hands; what it wears beside that hangs on its marks.

#include "core/Battle/Pieces/Unit.h"
#include "engine/Figures/Figure.h"

namespace Vorn {

class ModelUtility {
public:
  // Ends with none when there is no such card or figure. The owned card may be missing. The pictures are
  // unpacked by a worker meanwhile.
  static engine::Routine<engine::Handle<engine::Object>>
  CreateModel(int64_t id, engine::Handle<engine::Object> parent, VORN::Ref<VORN::UserCardInfo> userCard);
  static engine::Object* SetupSkin(engine::Object* model, const base::List<int64_t>& skinIds);
};

}
