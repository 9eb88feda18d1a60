/*
 * Looks up captions by the name of a scene or of an object, then walks the trees and writes each
 * caption to the components of the object that bears its name. Both lookups end in the same walk,
 * and one that finds nothing leaves the objects untouched.
 */
#include "client/Common/Localisation/SceneLocaliser.h"

#include <vector>

#include "client/Common/Localisation/LocaleCustomiser.h"
#include "core/Tools/Localisation/LocaleManager.h"
#include "engine/Core/Loop.h"
#include "engine/Core/Scenes.h"
#include "engine/Ui/Label.h"

namespace Vorn {

using ﾛｹﾞーﾙ::L;

void SceneLocaliser::このシーンをローカライズせよ() {
  auto localiser = L::UIをローカライズするマン出動要請(engine::Scenes::Current());
  if (!localiser) return;
  // A copy, since a customiser may add trees to the scene or destroy them.
  std::vector<engine::Object*> trees = engine::Loop::Roots().front()->Children();
  for (auto* tree : trees) ローカライズ(*localiser, *tree);
}

void SceneLocaliser::ｵﾌﾞｾﾞｸﾄをﾛーｶﾗｲｽﾞするﾏﾝ(engine::Object& obzekt, bool strip) {
  std::string_view name = obzekt.Name();
  // A copy named "Shop(Clone)" is looked up as "Shop". A name that starts with a parenthesis stays
  // whole, since nothing would be left of it.
  if (strip && !name.starts_with('(')) name = name.substr(0, name.find('('));
  if (auto localiser = L::UIをローカライズするマン出動要請(name)) ローカライズ(*localiser, obzekt);
}

void SceneLocaliser::ローカライズ(const ﾛｹﾞーﾙ::UIをローカライズするマン& localiser, engine::Object& obzekt) {
  for (auto* component : obzekt.GetAllBelow<engine::Component>(true)) {
    auto& name = component->Owner().Name();
    // The widget test comes first because a ZelkText is a Label too: the branch below would write
    // its caption without asking LocalizeTarget.
    if (auto* widget = dynamic_cast<ﾛｹﾞーﾙ::ILocalizableWidget*>(component)) {
      localiser.ローカライズ(name, *widget);
    } else if (auto* label = dynamic_cast<engine::Label*>(component)) {
      if (auto* caption = localiser.Caption(name)) label->SetText(*caption);
    }
  }
  if (auto* customiser = obzekt.Get<ロゲールカスタマイザー>()) customiser->Raise();
}

}
