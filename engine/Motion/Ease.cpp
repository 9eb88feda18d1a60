/*
 * Works out eased movement from one starting curve for each shape. Eased splits the Ease value
 * into a shape and a direction, then calls Start as it is, turned round, or half and half.
 */
#include "engine/Motion/Ease.h"

#include <cmath>
#include <numbers>

namespace engine {

namespace {

// Each curve is written once, as it starts; ends and middles are that curve turned round.
enum class Shape { Linear, Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic, Bounce };

float Bounce(float t) {
  // Four falls, each a quarter as high as the one before.
  if (t < 1 / 2.75f) return 7.5625f * t * t;
  if (t < 2 / 2.75f) return t -= 1.5f / 2.75f, 7.5625f * t * t + 0.75f;
  if (t < 2.5f / 2.75f) return t -= 2.25f / 2.75f, 7.5625f * t * t + 0.9375f;
  return t -= 2.625f / 2.75f, 7.5625f * t * t + 0.984375f;
}

float Start(Shape shape, float t) {
  constexpr float Pi = std::numbers::pi_v<float>;
  constexpr float Overshoot = 1.70158f; // a tenth of the way
  constexpr float Period = 0.3f;
  switch (shape) {
  case Shape::Linear: return t;
  case Shape::Sine: return 1 - std::cos(t * Pi / 2);
  case Shape::Quad: return t * t;
  case Shape::Cubic: return t * t * t;
  case Shape::Quart: return t * t * t * t;
  case Shape::Quint: return t * t * t * t * t;
  case Shape::Expo: return std::exp2(10 * (t - 1));
  case Shape::Circ: return 1 - std::sqrt(1 - t * t);
  case Shape::Back: return t * t * ((Overshoot + 1) * t - Overshoot);
  case Shape::Elastic: return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - Period / 4) * 2 * Pi / Period);
  // Bounce is written as it ends, so it is turned round here to give a start.
  case Shape::Bounce: return 1 - Bounce(1 - t);
  }
  return t;
}

}

float Eased(Ease ease, float time) {
  // Both ends are set outright, because not every curve meets them: Expo would give 2^-10 at 0.
  if (time <= 0) return 0;
  if (time >= 1) return 1;
  if (ease == Ease::Linear) return time;
  // After Linear come three eases for each shape, in the order of Shape. OutQuad is 5, so number
  // is 4: 4 / 3 + 1 is Quad and 4 % 3 is Out. Both lists must keep this order.
  int number = int(ease) - 1;
  Shape shape = Shape(number / 3 + 1);
  switch (number % 3) {
  case 0: return Start(shape, time);
  case 1: return 1 - Start(shape, 1 - time);
  // Quad at 0.75 gives 1 - 0.5 * 0.5 / 2 = 0.875.
  default: return time < 0.5f ? Start(shape, time * 2) / 2 : 1 - Start(shape, 2 - time * 2) / 2;
  }
}

}
