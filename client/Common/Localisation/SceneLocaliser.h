#pragma once

// Writes the loaded language's captions into what is on screen. The language names a scene, or the topmost
// object of a tree, and the objects in it; every label on such an object gets its caption, hidden ones too.
// Where the language has nothing under that name, or there is none, nothing happens. Main thread only.

#include "core/Tools/Localisation/UiLocaliser.h"
#include "engine/Core/Object.h"

namespace Vorn {

class SceneLocaliser {
public:
  // "Localise this scene": the one that stands, tree by tree. What lasts over scenes isn't part of it.
  static void このシーンをローカライズせよ();
  // "The man who localises objects": one tree, by its own name. `strip` drops what a copy's name has in
  // parentheses.
  static void ｵﾌﾞｾﾞｸﾄをﾛーｶﾗｲｽﾞするﾏﾝ(engine::Object& obzekt, bool strip);
  // "Localise": one tree with these captions; then its ロゲールカスタマイザー is told.
  static void ローカライズ(const ﾛｹﾞーﾙ::UIをローカライズするマン& localiser, engine::Object& obzekt);
};

}
