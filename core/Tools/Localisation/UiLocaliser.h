#pragma once

// Captions of buttons and headings aren't looked up by the screens: a language's files name the scene and the
// object that shows each, and a localiser writes them into the widgets of that scene. It knows widgets only
// by ILocalizableWidget; the walk through a scene's objects is the client's (SceneLocaliser).

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "base/Text.h"

namespace ﾛｹﾞーﾙ {

// What shows a text that a language may replace.
class ILocalizableWidget {
public:
  virtual ~ILocalizableWidget() = default;

  // Whether the widget takes part.
  virtual bool LocalizeTarget() const = 0;
  virtual void SetLocalizeTarget(bool value) = 0;
  virtual base::Text Caption() const = 0;
  virtual void SetCaption(base::Text value) = 0;
};

// "UI stadium": one caption and where it belongs.
class UIスタジアム {
public:
  UIスタジアム(std::string scene, std::string name, std::string ty, const std::string& str);
  // The tag reads "scene#type#object"; throws std::invalid_argument for fewer parts.
  static UIスタジアム Parse(std::string_view tag, const std::string& str);

  // "Scene", or the object whose tree holds the widget.
  const std::string& シーン() const { return scene_; }
  // "Name" of the widget's object.
  const std::string& 名前() const { return name_; }
  // "Type" of the widget.
  const std::string& 型() const { return type_; }
  // "String": the caption.
  const std::string& 文字列() const { return caption_; }

private:
  std::string scene_, name_, type_, caption_;
};

// "The man who localises the UI".
class UIをローカライズするマン {
public:
  // The captions of one scene by the names of their objects.
  using Map = std::map<std::string, UIスタジアム, std::less<>>;

  explicit UIをローカライズするマン(std::shared_ptr<const Map> スタジアム)
      : captions_(std::move(スタジアム)) {}

  // The caption for an object of that name, or null.
  const std::string* Caption(std::string_view name) const;
  // "Localise": writes it into the object's widget, if that takes part.
  void ローカライズ(std::string_view name, ILocalizableWidget& widget) const;

private:
  std::shared_ptr<const Map> captions_;
};

}
