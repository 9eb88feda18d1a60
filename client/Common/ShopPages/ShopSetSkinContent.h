#pragma once

// The page of skin sets (shop/sets): a carousel with one set an entry, each worn by a live figure. The figure
// stands under a model root, whose camera films it for the entry. Roots come from a fixed pool; an entry
// takes one when the carousel makes it, and gives it back when it leaves.

#include <deque>

#include "client/Common/Buying/ShopContentBase.h"
#include "client/Common/Buying/ShopLineupItem.h"
#include "client/Common/SpinBox/SpinBox.h"
#include "engine/Ui/RawImage.h"
#include "engine/View/Camera.h"

namespace Vorn {

class ShopSetSkinModelRoot : public engine::Component {
public:
  // Draws into a picture of its own.
  engine::Handle<engine::Camera> camera;
  engine::Handle<engine::Object> root;
  FIELDS(camera, root)

  // The camera sees that layer only, and rests until the root is taken.
  void Setup(const std::string& layerName);
  // Destroys the figure, also one that is still being fetched.
  void Clear();
};

// Lies outside of every canvas (shop/ModelRoots).
class ShopSetSkinModelRootController : public engine::Component {
public:
  using Root = engine::Handle<ShopSetSkinModelRoot>;

  std::vector<Root> modelRoots;
  FIELDS(modelRoots)

  void Initialize(const std::string& layerName);
  // None when all are in use.
  Root GetModelRootQueue();
  // Does nothing for one that is free.
  void ReleaseModelRoot(Root root);

  std::vector<Root> GetAllUseRoot() const;

private:
  std::deque<Root> queue_;
};

struct ShopSetSkinItemDatum {
  ShopLineupItemDatum Datum;
  // None for an entry without a preview.
  engine::Handle<ShopSetSkinModelRoot> Root;
};

class ShopSetSkinItem : public ShopLineupItemBase {
public:
  engine::Handle<engine::Image> bg;
  engine::Handle<engine::RawImage> modelImage;
  engine::Handle<engine::Label> timeText, equippableText;
  std::string skinDetailDialogContent;
  BASE(ShopLineupItemBase)
  FIELDS(bg, modelImage, timeText, equippableText, skinDetailDialogContent)

  void OnClickSkinDetail();
  OPERATIONS(OnClickSkinDetail)

  using ShopLineupItemBase::Setup;
  void Setup(const ShopSetSkinItemDatum& itemDatum);
  // The entry no longer holds it afterwards.
  engine::Handle<ShopSetSkinModelRoot> TakeRoot() { return std::exchange(skinDatum_.Root, nullptr); }

  const ShopSetSkinItemDatum& Datum() const { return skinDatum_; }

private:
  ShopSetSkinItemDatum skinDatum_;
};

// What the carousel tells and asks its page.
struct ShopSetSkinEvents {
  std::function<ShopSetSkinItemDatum(int32_t index)> onRequestContent = [](int32_t) {
    return ShopSetSkinItemDatum();
  };
  std::function<void(int32_t index)> onSelectContent = [](int32_t) {};
  std::function<void(engine::Object& entry)> onBackContent = [](auto&) {};
  ShopRowAction onClick = [](auto&) {};
};

// Makes and destroys the entries.
class ShopSetSkinSpinBoxReceiver : public engine::Component, public ISpinBoxEventReceiver {
public:
  // The template of a ShopSetSkinItem.
  std::string entry;
  FIELDS(entry)

  ShopSetSkinEvents Events;

  engine::Object* RequestContent(int32_t index) override;
  void BackContent(engine::Object* content) override;
  void SelectContent(int32_t index) override;

private:
  int32_t currentIndex_ = -1;
};

class ShopSetSkinSpinBox : public engine::Component {
public:
  engine::Handle<SpinBox> spinBox;
  engine::Handle<ShopSetSkinSpinBoxReceiver> receiver;
  // Shown while there is another set to turn to, and while there is none at all.
  engine::Handle<engine::Object> arrows, empty;
  FIELDS(spinBox, receiver, arrows, empty)

  void Initialize(ShopSetSkinEvents events) { receiver->Events = std::move(events); }
  // Starts on the last entry.
  void Setup(int32_t contentCount);
};

class ShopSetSkinContent : public ShopContentBase {
public:
  engine::Handle<ShopSetSkinSpinBox> shopSetSkinSpinBox;
  engine::Handle<engine::Image> animation;
  BASE(ShopContentBase)
  FIELDS(shopSetSkinSpinBox, animation)

  // The first card of the character whose skin the row begins with; 0 when there is none.
  static int64_t CardIdOf(const ShopLineupItemDatum& row);

  void SetModelSetting(engine::Handle<ShopSetSkinModelRootController> skinModelRoot, std::string layerName);
  void Initialize() override;
  void SetDatum(const ShopDatum& datum) override;
  // Covers the page for a second, then fades.
  void PlayAnimation() { Start(Animate()); }

  // The cameras rest while the page is hidden.
  void OnEnabled() override { RunCameras(true); }
  void OnDisabled() override { RunCameras(false); }

private:
  ShopSetSkinItemDatum OnRequestContent(int32_t index);
  void OnBackContent(engine::Object& entry);
  static engine::Routine<> CreateModel(ShopLineupItemDatum row, engine::Handle<engine::Object> root,
                                       std::string layerName);
  void DeleteModel(engine::Handle<ShopSetSkinModelRoot> root);
  void RunCameras(bool isRunning);
  engine::Routine<> Animate();

  engine::Handle<ShopSetSkinModelRootController> skinModelRoot_;
  std::string modelLayerName_ = "Model";
};

}
