/*
 * Builds GLSL programs from a shader's text and the shared parts around it, and readies them for
 * drawing. Of finds or builds the program for a material and a kind, the constructor asks the card
 * which uniforms it has, and Use binds the textures and sends the values. A value comes from the
 * material, else from those set for all shaders, else from the shader itself. Unit 0 holds the
 * picture being drawn and a material's own textures follow from unit 1; joined runs take units 0
 * to 7 instead.
 */
#include "engine/Draw/Program.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <unordered_map>

#include <fmt/format.h>

#include "base/Log.h"

namespace engine {

namespace {

// The corner's third coordinate becomes w, by which the card divides x and y. With RUNS, a
// corner's run is the number of ends it has reached: with ends 6, 12, 12 and so on, corner 7 has
// passed one and belongs to run 1.
constexpr const char* VertexShader = R"(
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 cornerColour;
layout(location = 3) in vec4 cornerLook;
layout(location = 4) in vec2 cornerLocal;
layout(location = 5) in vec4 cornerFrame;
out vec2 uv;
out vec4 colour;
out vec4 look;
out vec2 local;
flat out vec4 frame;
#ifdef RUNS
uniform int _RunEnds[RUNS];
flat out int run;
#endif
void main() {
#ifdef RUNS
  run = 0;
  for (int i = 0; i < RUNS - 1; ++i) run += int(gl_VertexID >= _RunEnds[i]);
#endif
  gl_Position = vec4(corner.xy, 0.0, corner.z);
  uv = cornerUv;
  colour = cornerColour;
  look = cornerLook;
  local = cornerLocal;
  frame = cornerFrame;
}
)";

// What every shader can use. Textures hold colours multiplied by their alpha, and so does the result.
constexpr const char* Common = R"(
in vec2 uv;
in vec4 colour;
in vec4 look;
in vec2 local;
flat in vec4 frame;
out vec4 result;
uniform sampler2D _MainTex;
uniform vec2 _TexelSize;
uniform vec2 _TargetSize;
uniform float _Time;

// From one of the smaller copies: as told, else by how much the picture shrinks in both directions together.
vec4 SampleCopy(sampler2D picture, vec2 at, vec2 across, vec2 up) {
  vec2 size = vec2(textureSize(picture, 0)), x = across * size, y = up * size;
  float measured = 0.25 * log2(max(dot(x, x) * dot(y, y), 1.0));
  return textureLod(picture, at, look.w > 0.0 ? (look.w * 255.0 - 1.0) / 127.0 : measured);
}

#ifdef RUNS
uniform sampler2D _RunTex[RUNS];
flat in int run;
// Samplers can only be chosen by constants.
#define RUN(i) if (run == i) return SampleCopy(_RunTex[i], at, across, up);
#endif

vec4 Sample(vec2 at) {
#ifdef RUNS
  vec2 across = dFdx(at), up = dFdy(at);
  RUN(0) RUN(1) RUN(2) RUN(3) RUN(4) RUN(5) RUN(6) RUN(7)
  return vec4(0.0);
#elif defined(GLYPHS)
  // A letter in colour (GlyphPage::Coloured); it has no ink line.
  if (at.x >= 2.0) {
    ivec2 texel = ivec2((at - vec2(2.0, 0.0)) * vec2(textureSize(_MainTex, 0))) & ivec2(~1, ~0);
    if (look.z > 0.5) return vec4(0.0);
    return vec4(texelFetch(_MainTex, texel, 0).rg, texelFetch(_MainTex, texel + ivec2(1, 0), 0).rg);
  }
  vec2 letter = texture(_MainTex, at).rg;
  return vec4(look.z > 0.5 ? letter.g : letter.r);
#else
  return SampleCopy(_MainTex, at, dFdx(at), dFdy(at));
#endif
}

vec4 Painted(vec4 texel) {
  texel.rgb = mix(texel.rgb, vec3(texel.a), look.y);
  vec4 paint = texel * vec4(colour.rgb * colour.a, colour.a);
#ifdef GLYPHS
  if (uv.x >= 2.0) paint = texel * colour.a;
#endif
  paint.a *= 1.0 - look.x;
  return paint;
}
)";

// For a mask only the shape counts: discarded pixels touch neither colour nor stencil, and Paint
// isn't called, so a shader's effects don't change the shape.
constexpr const char* MainFunction = R"(
void main() {
#ifdef MASK
  if (Sample(uv).a * colour.a < 0.5) discard;
  result = vec4(0.0);
#else
  result = Paint();
#endif
}
)";

GLuint Compile(GLenum kind, const std::string& source) {
  GLuint shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint isFine = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
  if (!isFine) {
    char log[1024] = "";
    // The log goes with the shader, so it is fetched before the deletion. A longer one is cut to
    // fit.
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    glDeleteShader(shader);
    throw std::runtime_error(log);
  }
  return shader;
}

std::unordered_map<std::string, std::unique_ptr<Program>>& Programs() {
  static std::unordered_map<std::string, std::unique_ptr<Program>> programs;
  return programs;
}

// How many of a Vec4's numbers a uniform takes; types not listed take all four.
int Floats(GLenum type) {
  switch (type) {
  case GL_FLOAT: return 1;
  case GL_FLOAT_VEC2: return 2;
  case GL_FLOAT_VEC3: return 3;
  default: return 4;
  }
}

}

// The reference holds until Close: the map owns programs by pointer, so new entries don't move
// them.
Program& Program::Of(const Material* material, Kind kind) {
  static const std::string plain = "Sprite";
  const std::string& shader = material ? material->Shader() : plain;
  std::string switches;
  if (kind.isMask) switches += "#define MASK\n";
  if (kind.hasGlyphs) switches += "#define GLYPHS\n";
  if (kind.joinsRuns) switches += fmt::format("#define RUNS {}\n", MostRuns);
  const std::string* source = FindShader(shader);
  // The keywords come sorted, so the same ones give the same key in whatever order they were
  // switched on.
  if (material && source) {
    // Keywords that the shader never mentions make no difference.
    for (auto& keyword : material->Keywords()) {
      if (source->find(keyword) != std::string::npos) switches += "#define " + keyword + "\n";
    }
  }
  std::unique_ptr<Program>& program = Programs()[shader + "\n" + switches];
  if (program) return *program;
  try {
    // Thrown so that an unknown shader takes the same way as one that doesn't compile.
    if (!source) throw std::runtime_error("there is no such shader");
    program.reset(new Program(*source, switches));
  } catch (const std::exception& error) {
    // The plain shader has nothing to fall back on, so its failure goes to the caller. For others
    // the replacement is stored under the failing key, and the next call finds it without building
    // or logging again.
    if (shader == plain) throw;
    base::Log::Mistake(fmt::format("The shader \"{}\" can't be used: {}", shader, error.what()));
    program.reset(new Program(*FindShader(plain), kind.hasGlyphs ? "#define GLYPHS\n" : ""));
  }
  return *program;
}

void Program::Close() { Programs().clear(); }

Program::Program(const std::string& source, const std::string& switches) {
  // GLSL wants #version before all else, and the switches have to stand before the code that tests
  // them.
  GLuint vertex = Compile(GL_VERTEX_SHADER, "#version 330 core\n" + switches + VertexShader);
  GLuint fragment =
      Compile(GL_FRAGMENT_SHADER, "#version 330 core\n" + switches + Common + source + MainFunction);
  name_ = glCreateProgram();
  glAttachShader(name_, vertex);
  glAttachShader(name_, fragment);
  glLinkProgram(name_);
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  GLint isFine = 0, count = 0;
  glGetProgramiv(name_, GL_LINK_STATUS, &isFine);
  if (!isFine) throw std::runtime_error("its parts don't fit together");
  // The glUniform calls below act on the current program.
  glUseProgram(name_);
  glGetProgramiv(name_, GL_ACTIVE_UNIFORMS, &count);
  for (GLint i = 0; i < count; ++i) {
    char text[128] = "";
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(name_, GLuint(i), sizeof text, nullptr, &size, &type, text);
    GLint place = glGetUniformLocation(name_, text);
    // Arrays are listed as "_RunTex[0]"; without the bracket the name fits the comparisons below
    // and a material's properties.
    if (char* bracket = std::strchr(text, '[')) *bracket = 0;
    std::string_view name = text;
    if (name == "_TexelSize") {
      texelSize_ = place;
    } else if (name == "_TargetSize") {
      targetSize_ = place;
    } else if (name == "_MainTex") {
      glUniform1i(place, 0);
    } else if (name == "_RunTex") {
      // Entry i reads unit i, where Use binds the texture of run i. The program remembers this, so
      // once is enough.
      constexpr GLint Units[MostRuns] = {0, 1, 2, 3, 4, 5, 6, 7};
      glUniform1iv(place, size, Units);
    } else if (name == "_RunEnds") {
      runEnds_ = place;
    } else {
      Uniform uniform{name, place, type, size, std::vector<Vec4>(size, Vec4(0))};
      // Reads back the default in the shader's text, which Send falls back on. Arrays fall back on
      // zeros.
      if (type != GL_SAMPLER_2D && size == 1) glGetUniformfv(name_, place, &uniform.initial[0].x);
      uniforms_.push_back(std::move(uniform));
    }
  }
}

void Program::Use(const Material* material, Texture& texture, Vec2 target) {
  glUseProgram(name_);
  if (texelSize_ >= 0) glUniform2f(texelSize_, 1.0f / float(texture.Width()), 1.0f / float(texture.Height()));
  if (targetSize_ >= 0) glUniform2f(targetSize_, target.x, target.y);
  int unit = 1;
  for (const Uniform& uniform : uniforms_) {
    const ShaderValue* value = material ? material->Find(uniform.property) : nullptr;
    Send(uniform, value ? value : Material::FindGlobal(uniform.property), unit);
  }
  // Comes after the values, since Send switches the active unit.
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, texture.Name());
}

void Program::Use(std::span<const Run> runs) {
  glUseProgram(name_);
  GLint ends[MostRuns];
  // Backwards, which leaves the first unit the active one.
  for (std::size_t i = MostRuns; i-- > 0;) {
    // Missing runs are filled up with the last one: ends 6 and 18 are sent as 6 and seven times
    // 18, so corner 17 is in run 1 and all eight units have a texture. There must be at least one
    // run, or size() - 1 wraps around.
    auto& run = runs[std::min(i, runs.size() - 1)];
    ends[i] = run.end;
    glActiveTexture(GLenum(GL_TEXTURE0 + i));
    glBindTexture(GL_TEXTURE_2D, run.texture->Name());
  }
  glUniform1iv(runEnds_, MostRuns, ends);
}

void Program::Send(const Uniform& uniform, const ShaderValue* value, int& unit) {
  if (uniform.type == GL_SAMPLER_2D) {
    auto* texture = value ? std::get_if<std::shared_ptr<Texture>>(value) : nullptr;
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    // An absent or null texture, or a value of another kind, shows as white. It still uses up a
    // unit, so samplers don't share one.
    glBindTexture(GL_TEXTURE_2D, (texture && *texture ? *texture : Texture::White())->Name());
    glUniform1i(uniform.place, unit++);
    return;
  }
  std::vector<Vec4> vectors = uniform.initial;
  if (auto* number = value ? std::get_if<float>(value) : nullptr) {
    // Fills all four parts, so a single number given for a vec3 is sent three times.
    vectors[0] = Vec4(*number);
  } else if (auto* vector = value ? std::get_if<Vec4>(value) : nullptr) {
    vectors[0] = *vector;
  } else if (auto* list = value ? std::get_if<std::vector<Vec4>>(value) : nullptr) {
    // A longer list is cut; after a shorter one the rest keeps the shader's own values.
    std::copy_n(list->begin(), std::min(list->size(), vectors.size()), vectors.begin());
  }
  int floats = Floats(uniform.type);
  std::vector<float> numbers;
  // The card wants the numbers packed: two vec2 values go as x, y, x, y, without the unused z and
  // w.
  for (const Vec4& vector : vectors) numbers.insert(numbers.end(), &vector.x, &vector.x + floats);
  switch (floats) {
  case 1: glUniform1fv(uniform.place, uniform.count, numbers.data()); break;
  case 2: glUniform2fv(uniform.place, uniform.count, numbers.data()); break;
  case 3: glUniform3fv(uniform.place, uniform.count, numbers.data()); break;
  default: glUniform4fv(uniform.place, uniform.count, numbers.data()); break;
  }
}

}
