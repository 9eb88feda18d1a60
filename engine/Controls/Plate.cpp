#include "engine/Controls/Plate.h"

#include "engine/Motion/Tweens.h"
#include "engine/Ui/CanvasGroup.h"

namespace engine {

namespace {

constexpr float SinkSeconds = 0.05f, RiseSeconds = 0.12f;

// Its own type, so that groups which belong to somebody else are left alone.
struct OffPart final : CanvasGroup {};

}

void Plate::Show(bool isPressed, bool isOn, bool atOnce) {
  ShowOff(!isOn);
  float aim = isPressed ? sinks : 0;
  if (aim == aim_ && !(atOnce && depth_ != aim)) return;
  aim_ = aim;
  sinking_.Kill();
  if (atOnce) return Sink(aim);
  sinking_ = Tweens::Count(*this, depth_, aim, isPressed ? SinkSeconds : RiseSeconds,
                           [this](float depth) { Sink(depth); });
}

// Parts that somebody else moves meanwhile, as a layout does, have a new place to come back to.
void Plate::Sink(float depth) {
  depth_ = depth;
  Changed();
  auto before = std::exchange(moved_, {});
  for (Object* part : Owner().Children()) {
    Vec2 rest = part->Offset();
    for (Moved& moved : before) {
      if (moved.part.Get() == part && moved.sunk == rest) rest = moved.rest;
    }
    Vec2 sunk = rest - Vec2(0, depth);
    if (part->Offset() != sunk) part->SetOffset(sunk);
    if (depth > 0) moved_.push_back({part, rest, sunk});
  }
}

void Plate::ShowOff(bool isOff) {
  if (auto* image = Owner().Get<Image>(); image && grey) {
    if (isOff && image->GetSprite() != grey) {
      normal = image->GetSprite();
      image->SetSprite(grey);
    } else if (!isOff && image->GetSprite() == grey) {
      image->SetSprite(normal);
    }
  }
  for (Object* part : Owner().Children()) {
    auto* group = part->Get<OffPart>();
    if (!group && (!isOff || part->Get<CanvasGroup>())) continue;
    if (!group) group = &part->Add<OffPart>();
    group->looksOff = isOff;
    Object::NoteChange();
  }
}

// The lower border of a sliced sprite holds the drop edge: its last row of corners stays.
void Plate::ModifyMesh(Mesh& mesh) {
  if (depth_ == 0) return;
  auto* image = dynamic_cast<Image*>(GetGraphic());
  bool hasEdge = image && image->GetSprite() && !image->GetSprite()->border.IsEmpty();
  float foot = mesh.Bounds().low.y;
  constexpr float Hair = 0.01f;
  for (Vertex& vertex : mesh.Edit()) {
    if (!hasEdge || vertex.position.y > foot + Hair) vertex.position.y -= depth_;
  }
}

}
