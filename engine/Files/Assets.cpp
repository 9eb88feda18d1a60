/*
 * Turns the files of one source into shared assets. The constructor reads the sprite indexes into
 * places_; the Find methods then make assets on demand and remember them in kept_ by weak
 * pointers, so an asset goes with its last user and is made anew when asked for again. What the
 * source lacks comes from the built-in bundle. mutex_ guards kept_ and reported_, so outside the
 * constructor FindPage and Report expect their caller to hold it.
 */
#include "engine/Files/Assets.h"

#include <sstream>

#include "base/Log.h"
#include "base/TextLines.h"
#include "base/Utf.h"
#include "engine/Files/Page.h"
#include "engine/Files/Template.h"

namespace engine {

namespace {
std::shared_ptr<Bundle>& BuiltInBundle() {
  // Starts with an empty source, so that BuiltIn() works before SetBuiltIn was called.
  static auto bundle = std::make_shared<Bundle>(std::make_shared<MemorySource>());
  return bundle;
}
}

Bundle& Bundle::BuiltIn() { return *BuiltInBundle(); }
void Bundle::SetBuiltIn(std::shared_ptr<Bundle> bundle) { BuiltInBundle() = std::move(bundle); }

Bundle::Bundle(std::shared_ptr<FileSource> source) : source_(std::move(source)) {
  for (auto& path : source_->List()) {
    if (!path.ends_with(".sprites")) continue;
    if (auto content = source_->Read(path)) ReadIndex(path, *content);
  }
}

void Bundle::ReadIndex(const std::string& path, const std::string& content) {
  // Without a slash, npos + 1 gives 0 and the folder is empty.
  auto folder = path.substr(0, path.rfind('/') + 1);
  for (auto& line : base::ReadLines(content)) {
    std::istringstream words{std::string(line.text)};
    std::string name, word;
    Place place;
    Sprite& sprite = place.sprite;
    words >> name >> place.page >> sprite.x >> sprite.y >> sprite.width >> sprite.height;
    bool good = bool(words);
    while (good && words >> word) {
      if (word == "border" || word == "margin") {
        Border& edge = word == "border" ? sprite.border : sprite.margin;
        good = bool(words >> edge.left >> edge.top >> edge.right >> edge.bottom);
      } else if (word == "pivot") {
        good = bool(words >> sprite.pivot.x >> sprite.pivot.y);
      } else {
        good = false;
      }
    }
    if (!good) {
      Report(path + ":" + std::to_string(line.number), "this is no sprite's line");
      continue;
    }
    sprite.name = name;
    place.page = folder + place.page;
    places_[base::ToLower(name)] = place;
    // For names that several indexes have.
    places_[base::ToLower(path.substr(0, path.rfind('.')) + '/' + name)] = place;
  }
}

std::shared_ptr<Sprite> Bundle::FindSprite(std::string_view name) {
  if (auto sprite = FindOwnSprite(name)) return sprite;
  // Only the built-in bundle, the last to be asked, reports a missing sprite.
  if (this != &BuiltIn()) return BuiltIn().FindSprite(name);
  std::lock_guard lock(mutex_);
  Report(std::string(name), "there is no such sprite");
  return nullptr;
}

std::shared_ptr<Sprite> Bundle::FindOwnSprite(std::string_view name) {
  std::lock_guard lock(mutex_);
  auto key = base::ToLower(name);
  // The reference survives what FindPage adds to kept_, as a map doesn't move its elements.
  auto& kept = kept_["sprite " + key];
  if (auto sprite = std::static_pointer_cast<Sprite>(kept.lock())) return sprite;
  std::shared_ptr<Sprite> sprite;
  if (auto place = places_.find(key); place != places_.end()) {
    if (auto page = FindPage(place->second.page)) {
      // A copy gets the texture. If the one in places_ had it, the page would stay for as long as
      // the bundle.
      sprite = std::make_shared<Sprite>(place->second.sprite);
      sprite->texture = page;
    }
  } else if (auto page = FindPage(key + ".png")) {
    sprite = Sprite::Whole(std::string(name), page);
  }
  kept = sprite;
  return sprite;
}

std::shared_ptr<Texture> Bundle::FindPage(const std::string& path) {
  auto& kept = kept_["page " + path];
  if (auto page = std::static_pointer_cast<Texture>(kept.lock())) return page;
  try {
    auto png = source_->Read(path);
    if (!png) return nullptr;
    std::shared_ptr<Texture> page = Page::Open(std::move(*png), path);
    kept = page;
    return page;
  } catch (const std::exception& error) {
    Report(path, error.what());
    return nullptr;
  }
}

std::shared_ptr<Template> Bundle::FindTemplate(std::string_view path) {
  return Find<Template>(std::string(path) + ".txt", [&](const std::string& content, const std::string& file) {
    return std::make_shared<Template>(content, file, *this);
  });
}

std::optional<std::string> Bundle::ReadFile(std::string_view path) {
  if (auto content = source_->Read(path)) return content;
  return this == &BuiltIn() ? std::nullopt : BuiltIn().ReadFile(path);
}

std::shared_ptr<void> Bundle::FindAny(std::string_view path, std::string_view type, const MakeAny& make) {
  // Held while `make` runs, so that two threads don't make the same asset twice. The mutex is
  // recursive because a template that is being made asks for those it includes.
  std::lock_guard lock(mutex_);
  auto key = std::string(type) + " " + base::ToLower(path);
  if (auto found = kept_[key].lock()) return found;
  std::shared_ptr<void> made;
  try {
    // A file that comes from the built-in bundle is still made here, so a template's includes are
    // looked up in this bundle first.
    if (auto content = ReadFile(path)) {
      made = make(*content, std::string(path));
    } else {
      Report(std::string(path), "there is no such file");
    }
  } catch (const std::exception& error) {
    Report(std::string(path), error.what());
  }
  kept_[key] = made;
  return made;
}

void Bundle::Report(const std::string& name, std::string_view why) {
  // Only the first reason for a name is logged.
  if (!std::exchange(reported_[name], true)) base::Log::Mistake(name + ": " + std::string(why));
}

}
