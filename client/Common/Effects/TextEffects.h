#pragma once

// Mesh effects for texts and images: outlines made of moved copies, and letter spacing. A label's own
// `outline` is drawn with its letters and costs far less; these also serve images, and lines that are no ink
// stroke.
//
//   Title
//     + ZelkText text=VORN
//     + ZelkOutline effectColour=pink effectDistance=6,6
//     + ZelkSpacer ｿーｼｬﾙﾃﾞｨｽﾀﾝｽ=20

#include <string_view>

#include "engine/Ui/Shadow.h"

namespace Vorn {

// A shadow that works on a borrowed vertex list, and lets other effects work on it just before and after.
class ZelkShadowBase : public engine::Shadow {
public:
  using Vertices = std::vector<engine::Vertex>;
  BASE(engine::Shadow)

  base::Event<Vertices&> PreProcessShadow, PostProcessShadow;

  void ModifyMesh(engine::Mesh& mesh) override;
  virtual void ModifyInternal(Vertices&) {}

  void SetEffectColour(engine::Colour colour);
  void PostProcessProperty() { Changed(); }

protected:
  // One more copy of the graphic, whose `count` vertices lie at the list's end.
  void AddMovedCopy(Vertices& vertices, std::size_t count, engine::Vec2 offset) const;
};

// Rings of copies; the outer ring lies at the effect's distance.
class ZelkOutline : public ZelkShadowBase {
public:
  BASE(ZelkShadowBase)
  FIELDS(円弧の数, 間隔, ｻﾝﾌﾟﾘﾝｸﾞ数)

  void OnFieldsWritten() override { Set円弧の数(円弧の数), Set間隔(間隔), Setｻﾝﾌﾟﾘﾝｸﾞ数(ｻﾝﾌﾟﾘﾝｸﾞ数); }
  void ModifyInternal(Vertices& vertices) override;

  // The number of rings (at least 1), the copies added from ring to ring (1), and those of the first ring
  // (2).
  void Set円弧の数(int32_t rings) { 円弧の数 = std::max(rings, 1), PostProcessProperty(); }
  void Set間隔(int32_t added) { 間隔 = std::max(added, 1), PostProcessProperty(); }
  void Setｻﾝﾌﾟﾘﾝｸﾞ数(int32_t copies) { ｻﾝﾌﾟﾘﾝｸﾞ数 = std::max(copies, 2), PostProcessProperty(); }

private:
  int32_t 円弧の数 = 3, 間隔 = 4, ｻﾝﾌﾟﾘﾝｸﾞ数 = 4;
};

// A square grid of copies, the effect's distance apart.
class ZelkLightOutline : public ZelkShadowBase {
public:
  // Only reserves room.
  int32_t 円弧の数 = 9;
  // "Layers": the grid's radius.
  int32_t 重ね合わせ数 = 1;
  BASE(ZelkShadowBase)
  FIELDS(円弧の数, 重ね合わせ数)

  void ModifyInternal(Vertices& vertices) override;
};

// Moves the letters of a ZelkText apart. Beside a ZelkShadowBase it does so before the copies are made.
class ZelkSpacer : public engine::MeshEffect {
public:
  static constexpr const char* SupportedTagRegexPattersn =
      "<b>|</b>|<i>|</i>|<size=.*?>|</size>|<color=.*?>|</color>|<material=.*?>|</material>";
  // In characters.
  struct TagMatch {
    std::size_t start, length;
  };
  FIELDS(ｿーｼｬﾙﾃﾞｨｽﾀﾝｽ)

  void OnEnabled() override;
  void OnDisabled() override;
  void ModifyMesh(engine::Mesh& mesh) override;
  void ModifyInternal(ZelkShadowBase::Vertices& vertices);

  // "Social distance": the added space, in hundredths of the font's size.
  void Setｿーｼｬﾙﾃﾞｨｽﾀﾝｽ(float value);

  static std::vector<TagMatch> GetRegexMatchedTagCollection(std::u32string_view line,
                                                            std::size_t& lengthWithoutTags);

private:
  ZelkShadowBase* nsb() const { return Owner().Get<ZelkShadowBase>(); }

  float ｿーｼｬﾙﾃﾞｨｽﾀﾝｽ = 0;
  base::Event<ZelkShadowBase::Vertices&>::Token spacing_ = 0;
};

}
