// The shaders that come with the engine. Each is a function Paint() that gives one pixel's colour, multiplied
// by its alpha. All can use:
//
//   uv, Sample(uv)    the place in the element's texture, and its colour there
//   local, frame      the place within the element, 0 to 1 from the lower left, and its part of the texture
//   Painted(colour)   the same with the element's own colour, light and flatness
//   _Time, _TexelSize, _TargetSize
//
// Uniforms are the values that a material may carry; what is written here holds when it doesn't.

#include <unordered_map>

#include "engine/Draw/Program.h"

namespace engine {

namespace {

constexpr const char* Sprite = R"(
vec4 Paint() { return Painted(Sample(uv)); }
)";

// Five effects, each switched by its keyword: a swimming picture, colours that part, coarse pixels, a picture
// that burns away, and a veil of scan lines.
constexpr const char* Unified = R"(
uniform vec2 _DistortionStrength, _DistortionScrollVelocity;
uniform float _DistortionRotationVelocity, _DistortionScalingVelocity;
uniform vec2 _RGBShiftAmountR, _RGBShiftAmountG, _RGBShiftAmountB;
uniform vec2 _PixelationSteps = vec2(16.0);
uniform float _DissolveThreshold = 0.5, _DissolveTexLerp = 0.5, _DissolveTolerance = 0.1;
uniform float _MaskDensity = 1.0;

float Dice(vec2 at) { return fract(sin(dot(at, vec2(127.1, 311.7))) * 43758.5453); }

float Noise(vec2 at) {
  vec2 cell = floor(at), rest = fract(at);
  rest = rest * rest * (3.0 - 2.0 * rest);
  return mix(mix(Dice(cell), Dice(cell + vec2(1, 0)), rest.x),
             mix(Dice(cell + vec2(0, 1)), Dice(cell + vec2(1, 1)), rest.x), rest.y);
}

vec4 Look(vec2 at) {
  // Outside the picture lies its neighbour on the texture.
  if (at != clamp(at, 0.0, 1.0)) return vec4(0.0);
  return Sample(mix(frame.xy, frame.zw, at));
}

vec4 Paint() {
  vec2 at = local;
#ifdef _DISTORTION_ON
  float turn = _DistortionRotationVelocity * _Time;
  vec2 wave = mat2(cos(turn), -sin(turn), sin(turn), cos(turn)) * (at - 0.5);
  wave = wave * (1.0 + _DistortionScalingVelocity * _Time) * 6.0 + _DistortionScrollVelocity * _Time;
  at += (vec2(Noise(wave), Noise(wave + 17.0)) - 0.5) * 2.0 * _DistortionStrength;
#endif
#ifdef _PIXELATION_ON
  vec2 steps = max(_PixelationSteps, vec2(1.0));
  at = (floor(at * steps) + 0.5) / steps;
#endif
  vec4 texel = Look(at);
#ifdef _RGBSHIFT_ON
  vec4 red = Look(at + _RGBShiftAmountR), green = Look(at + _RGBShiftAmountG), blue = Look(at + _RGBShiftAmountB);
  texel = vec4(red.r, green.g, blue.b, max(red.a, max(green.a, blue.a)));
#endif
#ifdef _DISSOLVE_ON
  float grain = mix(Noise(at * 12.0), Noise(at * vec2(40.0, 6.0)), _DissolveTexLerp);
  float edge = max(_DissolveTolerance, 1e-4);
  // At 0 the whole picture stands, at 1 nothing is left.
  texel *= smoothstep(0.0, edge, grain - _DissolveThreshold * (1.0 + edge) + edge);
#endif
#ifdef _MASK_ON
  texel *= 1.0 - clamp(_MaskDensity, 0.0, 1.0) * step(0.5, fract(gl_FragCoord.y / 6.0));
#endif
  return Painted(texel);
}
)";

// Cells of a honeycomb that light up: x and y of each datum name the cell, z says how bright it is.
constexpr const char* Hologram = R"(
uniform vec4 _HologramData[31];

vec4 Paint() {
  vec4 texel = Sample(uv);
#ifdef _HOLOGRAMIZE_ON
  // The 31 cells lie in rows of four and five, from the upper right.
  vec2 grid = vec2((1.0 - local.x) * 4.0 - 0.5, (1.0 - local.y) * 6.0);
  int row = int(clamp(floor(grid.y + 0.5), 0.0, 6.0));
  bool isOdd = row % 2 == 1;
  float place = grid.x + (isOdd ? 0.5 : 0.0);
  int column = int(clamp(floor(place + 0.5), 0.0, isOdd ? 4.0 : 3.0));
  float glow = _HologramData[row / 2 * 9 + (isOdd ? 4 : 0) + column].z;
  vec2 inner = vec2(place - float(column), grid.y - float(row));
  float rim = smoothstep(0.5, 0.4, max(abs(inner.x), abs(inner.x) * 0.5 + abs(inner.y) * 0.75));
  float hue = local.x * 0.7 + local.y * 0.9 + _Time * 0.1;
  vec3 rainbow = 0.5 + 0.5 * cos(6.2832 * (hue + vec3(0.0, 0.33, 0.67)));
  // Ink lines and shadows stay dark.
  float light = smoothstep(0.2, 0.5, max(texel.r, max(texel.g, texel.b)));
  texel.rgb = min(texel.rgb + rainbow * glow * rim * 0.45 * light * texel.a, vec3(texel.a));
#endif
  return Painted(texel);
}
)";

// One of several passes: nine samples, the outer ones `_offset` pixels of the source away.
constexpr const char* Blur = R"(
uniform float _offset = 1.0;

vec4 Paint() {
  vec2 far = _offset * _TexelSize, near = far * 0.5;
  vec4 sum = Sample(uv) * 2.0;
  sum += Sample(uv + vec2(far.x, 0)) + Sample(uv - vec2(far.x, 0));
  sum += Sample(uv + vec2(0, far.y)) + Sample(uv - vec2(0, far.y));
  sum += (Sample(uv + near) + Sample(uv - near)) * 2.0;
  sum += (Sample(uv + vec2(near.x, -near.y)) + Sample(uv + vec2(-near.x, near.y))) * 2.0;
  return Painted(sum / 14.0);
}
)";

// Frosted glass: the element's shape, filled with the blurred picture that lies behind it.
constexpr const char* Blurred = R"(
uniform sampler2D _blurTexture;

vec4 Paint() {
  vec4 behind = texture(_blurTexture, gl_FragCoord.xy / _TargetSize);
  return Painted(vec4(behind.rgb, 1.0) * Sample(uv).a);
}
)";

// A worn tape: colours bleed to the right, part at the edges, and every other line is darker.
constexpr const char* Video = R"(
uniform float _BleedTaps, _BleedDelta, _FringeDelta, _Scanline;

vec4 Paint() {
  vec4 texel = Sample(uv);
  vec3 bleed = texel.rgb;
  float weight = 1.0;
  for (float i = 1.0; i <= _BleedTaps; i += 1.0) {
    float share = 1.0 - i / (_BleedTaps + 1.0);
    bleed += Sample(uv - vec2(_BleedDelta * i, 0)).rgb * share;
    weight += share;
  }
  bleed /= weight;
  // Brightness stays sharp, only the colour runs.
  const vec3 Bright = vec3(0.299, 0.587, 0.114);
  texel.rgb = clamp(bleed + dot(texel.rgb - bleed, Bright), 0.0, 1.0);
  texel.r = mix(texel.r, Sample(uv + vec2(_FringeDelta, 0)).r, 0.5);
  texel.b = mix(texel.b, Sample(uv - vec2(_FringeDelta, 0)).b, 0.5);
  texel.rgb *= 1.0 - _Scanline * 0.3 * step(0.5, fract(gl_FragCoord.y / 4.0));
  return Painted(texel);
}
)";

std::unordered_map<std::string, std::string>& Shaders() {
  static std::unordered_map<std::string, std::string> shaders{
      {"Sprite", Sprite}, {"Unified", Unified}, {"Hologram", Hologram},
      {"Blur", Blur},     {"Blurred", Blurred}, {"Zelk/ZelkVideo", Video},
  };
  return shaders;
}

}

void Material::AddShader(std::string_view name, std::string_view source) {
  Shaders().insert_or_assign(std::string(name), std::string(source));
}

const std::string* FindShader(const std::string& name) {
  auto found = Shaders().find(name);
  return found == Shaders().end() ? nullptr : &found->second;
}

}
