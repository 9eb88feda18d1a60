/*
 * Splits caption tags into their parts and writes captions into widgets by object name.
 */
#include "core/Tools/Localisation/UiLocaliser.h"

#include <stdexcept>
#include <utility>

#include "base/Utf.h"
#include "core/Tools/Localisation/LineBreaks.h"

namespace ﾛｹﾞーﾙ {

UIスタジアム::UIスタジアム(std::string scene, std::string name, std::string ty, const std::string& str)
    : scene_(std::move(scene)), name_(std::move(name)), type_(std::move(ty)),
      caption_(ソビエト拡張::後処理(str)) {}

UIスタジアム UIスタジアム::Parse(std::string_view tag, const std::string& str) {
  auto parts = base::Split(tag, "#");
  if (parts.size() < 3)
    throw std::invalid_argument("The tag \"" + std::string(tag) + "\" isn't of the form scene#type#object");
  // The tag has the type in the middle, the constructor last: "Shop#Button#Buy" gives scene
  // "Shop", name "Buy", type "Button". Parts after the third are ignored.
  return {parts[0], parts[2], parts[1], str};
}

const std::string* UIをローカライズするマン::Caption(std::string_view name) const {
  auto found = captions_->find(name);
  // Points into the shared map, so it's valid while something owns that map.
  return found == captions_->end() ? nullptr : &found->second.文字列();
}

void UIをローカライズするマン::ローカライズ(std::string_view name, ILocalizableWidget& widget) const {
  if (!widget.LocalizeTarget()) return;
  if (auto* caption = Caption(name)) widget.SetCaption(*caption);
}

}
