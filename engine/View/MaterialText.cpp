/*
 * Builds a material from lines of the form "name = value". ReadMaterial takes them in order: the
 * shader line makes the material and later lines fill it in, so nothing can be set before it.
 * Read, for templates, has the bundle find the text and passes that same bundle on, where the
 * textures are looked up too.
 */
#include "engine/View/MaterialText.h"

#include <sstream>

#include "base/TextLines.h"
#include "base/Utf.h"
#include "engine/Files/Assets.h"

namespace engine {

std::shared_ptr<Material> ReadMaterial(std::string_view text, const std::string& file, Bundle& bundle) {
  std::shared_ptr<Material> material;
  base::ForEachLine(text, file, [&](const base::TextLine& line) {
    auto sign = line.text.find('=');
    if (sign == line.text.npos) throw std::invalid_argument("a value needs a \"=\"");
    std::string name(base::Trim(line.text.substr(0, sign))), value(base::Trim(line.text.substr(sign + 1)));
    if (name == "shader") {
      // A second shader line starts over with a new material; what was set before it is dropped.
      material = std::make_shared<Material>(value);
      material->name = file;
      return;
    }
    if (!material) throw std::invalid_argument("the shader comes first");
    if (name == "blend") {
      auto blend = base::ParseEnum<Blend>(value);
      if (!blend) throw std::invalid_argument("no such blend: " + value);
      material->blend = *blend;
    } else if (name == "on") {
      material->SetKeyword(value, true);
    } else if (name.starts_with("texture ")) {
      auto sprite = bundle.FindSprite(value);
      if (!sprite) throw std::invalid_argument("no such picture: " + value);
      material->Set(base::Trim(std::string_view(name).substr(8)), sprite->texture);
    } else {
      Vec4 numbers(0);
      int count = 0;
      std::istringstream words(value);
      while (count < 4 && words >> numbers[count]) ++count;
      // After the numbers only blanks may follow: a word such as "x" or a fifth number throws.
      if (!count || (words >> std::ws, !words.eof()))
        throw std::invalid_argument("one to four numbers expected");
      // One number is set as a single value, more as a Vec4 whose missing places stay 0: "16 16"
      // becomes (16, 16, 0, 0).
      material->Set(std::string_view(name), count == 1 ? ShaderValue(numbers.x) : ShaderValue(numbers));
    }
  });
  if (!material) throw std::invalid_argument(file + ": the shader is missing");
  return material;
}

void FieldText<std::shared_ptr<Material>>::Read(std::shared_ptr<Material>& value, std::string_view text,
                                                const FieldContext& context) {
  value = context.bundle->Find<Material>(std::string(text) + ".txt",
                                         [&](const std::string& content, const std::string& file) {
                                           return ReadMaterial(content, file, *context.bundle);
                                         });
  if (!value) throw std::invalid_argument("no such material: " + std::string(text));
}

}
