#pragma once

// What is made of files: sprites, templates, plain texts. A Bundle makes the assets of one source and keeps
// each as long as somebody uses it; what it doesn't have it looks for in the built-in bundle. A missing or
// broken asset is logged once with its name and reads as none.
//
// Sprites lie together on pages. An index "NAME.sprites" has one line a sprite,
//
//   plate-main page-1.png 2 2 136 136 border 40 40 40 48 margin 8 8 8 16
//
// counted in pixels from the page's upper left corner; "pivot 0.5 0" may follow too. A single picture is a
// sprite as well, named by its path without ".png".

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/Core/FieldText.h"
#include "engine/Draw/Sprite.h"
#include "engine/Files/Files.h"

namespace engine {

class Template;

class Bundle {
public:
  explicit Bundle(std::shared_ptr<FileSource> source);

  // Any thread. Pages are decoded once, by a worker, as soon as somebody asks for one of their sprites.
  std::shared_ptr<Sprite> FindSprite(std::string_view name);
  // In this bundle only, and without a word when it has none.
  std::shared_ptr<Sprite> FindOwnSprite(std::string_view name);
  std::shared_ptr<Template> FindTemplate(std::string_view path);
  std::optional<std::string> ReadFile(std::string_view path);
  const FileSource& Source() const { return *source_; }
  // Other modules keep what they make of files here: clips, figures, sounds. `make` gets the file's text and
  // its path.
  template <class T, class Make> std::shared_ptr<T> Find(std::string_view path, const Make& make) {
    auto made = FindAny(path, typeid(T).name(), [&](const std::string& content, const std::string& path) {
      return std::static_pointer_cast<void>(std::shared_ptr<T>(make(content, path)));
    });
    return std::static_pointer_cast<T>(made);
  }

  // The resources that come with the program. Everything falls back on them.
  static Bundle& BuiltIn();
  static void SetBuiltIn(std::shared_ptr<Bundle> bundle);

private:
  using MakeAny = std::function<std::shared_ptr<void>(const std::string& content, const std::string& path)>;
  struct Place {
    std::string page;
    Sprite sprite;
  };

  std::shared_ptr<void> FindAny(std::string_view path, std::string_view type, const MakeAny& make);
  void ReadIndex(const std::string& path, const std::string& content);
  std::shared_ptr<Texture> FindPage(const std::string& path);
  void Report(const std::string& name, std::string_view why);

  std::shared_ptr<FileSource> source_;
  std::recursive_mutex mutex_;
  std::map<std::string, Place, std::less<>> places_;
  std::map<std::string, std::weak_ptr<void>, std::less<>> kept_;
  std::map<std::string, bool, std::less<>> reported_;
};

// A sprite's name in a template.
template <> struct FieldText<std::shared_ptr<Sprite>> {
  static void Read(std::shared_ptr<Sprite>& value, std::string_view text, const FieldContext& context) {
    value = context.bundle->FindSprite(text);
    if (!value) throw std::invalid_argument("no such sprite: " + std::string(text));
  }
};

}
