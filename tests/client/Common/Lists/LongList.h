/*
 * A list for tests that fills its placeholders with images from a pool. When a placeholder comes
 * into view, an image is taken from the pool, or made if there is none; when it leaves, the image
 * goes back.
 */
#pragma once

#include "client/Common/Lists/GameObjectPool.h"
#include "client/Common/Lists/ListItemController.h"
#include "engine/Controls/ScrollView.h"
#include "engine/Ui/Image.h"
#include "tests/client/Screen.h"

namespace Vorn {

// Lends a pooled image to each placeholder in view.
struct LongList : engine::Component, IListItemEventReceiver {
  // In a grid of five columns that fills the screen.
  static LongList& Create() {
    engine::Template source(R"(
Sheet
  + Canvas
  + GameObjectPool
  Grid from=parts/grid box=0,0,1080,1920
    Content
      + GridLayout cellSize=180,180 columns=5
      + ListItemController itemSize=180,180
)",
                            "test", engine::Bundle::BuiltIn());
    // Added to the root, where the pool sits too, so Owner() finds the pool beside it and the
    // controller and scroll view below.
    return source.Build().Add<LongList>();
  }

  // Counts new images, not reused ones, so it shows how many were needed at once.
  int made = 0;

  ListItemController& Controller() { return *Owner().GetBelow<ListItemController>(); }
  GameObjectPool& Pool() { return *Owner().Get<GameObjectPool>(); }
  engine::ScrollView& Scroll() { return *Owner().GetBelow<engine::ScrollView>(); }

  void BecameVisibleEvent(ListItemCornerstone* place, int32_t index) override {
    auto* item = Pool().GetObject<engine::Image>();
    if (!item) item = &engine::Object::Create("").Add<engine::Image>(), ++made;
    // Tests find an item by this name, so a reused image must take the new index.
    item->Owner().SetName("Item" + std::to_string(index));
    item->Owner().SetActive(true);
    place->AddItem(item);
  }
  void BecameInvisibleEvent(ListItemCornerstone* place, int32_t) override {
    Pool().AddObject(place->GetItem<engine::Image>());
  }
};

}
