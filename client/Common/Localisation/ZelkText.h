#pragma once

// A label that says whether a language may replace its text. A plain label always takes the caption that its
// object's name has in the language; this one only when it is told to, so it suits what the code fills in:
//
//   Title
//     + ZelkText text=ショップ ローカライズ対象=true

#include <utility>

#include "core/Tools/Localisation/UiLocaliser.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class ZelkText : public engine::Label, public ﾛｹﾞーﾙ::ILocalizableWidget {
public:
  // "To be localised"
  bool ローカライズ対象 = false;
  BASE(engine::Label)
  FIELDS(ローカライズ対象)

  bool LocalizeTarget() const override { return ローカライズ対象; }
  void SetLocalizeTarget(bool value) override { ローカライズ対象 = value; }
  base::Text Caption() const override { return GetText(); }
  void SetCaption(base::Text value) override { SetText(std::move(value)); }
};

}
