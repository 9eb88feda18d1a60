#pragma once

// Small views that lists of circles are made of.

#include "core/Shared/Services/CircleInfo.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// With the id 0 the image keeps what it shows.
void ShowCircleIcon(engine::Image& image, int64_t iconId);

class CircleTitlePart : public engine::Component {
public:
  engine::Handle<engine::Label> title;
  FIELDS(title)

  void SetTitle(const base::Text& text) { title->SetText(text); }
};

// An early row of a list of circles, which shows nothing of its circle.
class CircleListPrefab : public engine::Component {
public:
  engine::Handle<engine::Label> title, userName, comment;
  FIELDS(title, userName, comment)

  void SetData(const VORN::CircleInfo&) { title->SetText("称号"); }
};

// Stands in for a player's face in the developers' rooms.
class DummyIcon : public engine::Component {
public:
  static constexpr const char* path[] = {"Sprite/Enemy/1-1", "Sprite/Enemy/1-2", "Sprite/Enemy/1-3",
                                         "Sprite/Enemy/1-5"};
  engine::Handle<engine::Image> image;
  engine::Handle<engine::Label> text;
  FIELDS(image, text)

  // The template's picture stays when the program has no such sprite.
  void SetDefault();
  void SetText(const base::Text& words) { text->SetText(words); }
};

}
