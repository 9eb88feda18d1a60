#pragma once

// Caret, selection and the lines under unconfirmed Japanese input, for a label whose frame this one shares.

#include "engine/Ui/Label.h"

namespace engine {

class TextMarks : public Graphic {
public:
  // Places are counted in the label's characters. A range of nothing draws nothing.
  struct Range {
    std::size_t start = 0, end = 0;
    bool operator==(const Range&) const = default;
  };
  void Show(Handle<Label> label, std::size_t caret, Range selection, Range composed, Range converted);
  void Hide();

  // The caret's place before a character: its left end, the line's middle and half its height, in the label's
  // units.
  struct Spot {
    Vec2 middle{0, 0};
    float half = 0;
  };
  static Spot At(const Label& label, std::size_t place);
  // The place nearest to a point of the label.
  static std::size_t Nearest(const Label& label, Vec2 point);

  void OnFrame() override;

protected:
  void Fill(Mesh& mesh, const Painter& painter) override;
  std::shared_ptr<Texture> GetTexture() const override { return Texture::White(); }
  bool IsColoured() const override { return true; }

private:
  void AddRange(Mesh& mesh, Range range, float low, float high, Colour colour) const;

  Handle<Label> label_;
  std::size_t caret_ = 0;
  Range selection_, composed_, converted_;
  double shownAt_ = 0;
  bool isShown_ = false, isLit_ = false;
};

}
