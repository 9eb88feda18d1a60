/*
 * Adds movements for colour, transparency, fill and typed labels by pairing functions that read
 * and write a component's value as a Vec4 with the general tweens.
 */
#include "engine/Motion/UiTweens.h"

namespace engine {

namespace {

// The fourth component, where GraphicColour keeps its alpha.
constexpr uint8_t Alpha = 8;

// The casts are unchecked: use this only with a Graphic, as the functions below do through their
// parameter types.
const Movable GraphicColour = {
    [](const Entity& target) {
      Colour colour = static_cast<const Graphic&>(target).GetColour();
      return Vec4(colour.r, colour.g, colour.b, colour.a);
    },
    [](Entity& target, const Vec4& colour) {
      static_cast<Graphic&>(target).SetColour({colour.r, colour.g, colour.b, colour.a});
    },
};
// One number fills all four components and only x is written back.
const Movable GroupAlpha = {
    [](const Entity& target) { return Vec4(static_cast<const CanvasGroup&>(target).GetAlpha()); },
    [](Entity& target, const Vec4& alpha) { static_cast<CanvasGroup&>(target).SetAlpha(alpha.x); },
};
const Movable ImageFill = {
    [](const Entity& target) { return Vec4(static_cast<const Image&>(target).GetFill()); },
    [](Entity& target, const Vec4& fill) { static_cast<Image&>(target).SetFill(fill.x); },
};

}

Tween FadeTo(Graphic& graphic, float alpha, float seconds) {
  return Tweens::To(graphic, GraphicColour, {0, 0, 0, alpha}, seconds, Alpha);
}
Tween FadeTo(CanvasGroup& group, float alpha, float seconds) {
  return Tweens::To(group, GroupAlpha, Vec4(alpha), seconds);
}
Tween ColourTo(Graphic& graphic, Colour colour, float seconds) {
  return Tweens::To(graphic, GraphicColour, {colour.r, colour.g, colour.b, colour.a}, seconds);
}
Tween FillTo(Image& image, float fill, float seconds) {
  return Tweens::To(image, ImageFill, Vec4(fill), seconds);
}

Tween TypeText(Label& label, std::string text, float seconds) {
  // The cast picks the overload for entities; without it this function would call itself. The
  // label is also the owner, so the tween stops before it could write to a dead one.
  return TypeText(static_cast<Entity&>(label), std::move(text), seconds,
                  [&label](std::string part) { label.SetText(std::move(part)); });
}

}
