#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/Draw/GraphicsCard.h"
#include "engine/Draw/Material.h"

namespace engine {

// A shader as the card runs it, with the keywords of one material built in.
class Program {
public:
  struct Kind {
    bool isMask = false, hasGlyphs = false;
    // Draws several runs of corners in one call, each with its own texture.
    bool joinsRuns = false;
  };
  struct Run {
    Texture* texture;
    // The corner behind its last one.
    GLint end;
  };
  static constexpr std::size_t MostRuns = 8;
  // Built at the first use. An unknown or broken shader is logged once and drawn as "Sprite".
  static Program& Of(const Material* material, Kind kind);
  static void Close();

  // Makes it the current one, with the values of the material (none: the plain one).
  void Use(const Material* material, Texture& texture, Vec2 target);
  // The same for one that joins runs.
  void Use(std::span<const Run> runs);

private:
  struct Uniform {
    Property property;
    GLint place;
    GLenum type;
    GLint count;
    // What the shader itself says.
    std::vector<Vec4> initial;
  };

  Program(const std::string& source, const std::string& switches);
  void Send(const Uniform& uniform, const ShaderValue* value, int& unit);

  GLuint name_ = 0;
  std::vector<Uniform> uniforms_;
  GLint texelSize_ = -1, runEnds_ = -1, targetSize_ = -1;
};

// The text of a shader, null when nobody added it.
const std::string* FindShader(const std::string& name);

}
