#pragma once

#include <memory>
#include <string>

#include "base/Task.h"
#include "engine/Draw/Texture.h"

namespace engine {

// A picture that a worker decodes while the frames go on. Its size is known at once; only who draws it before
// it is ready has to wait.
class Page final : public Texture {
public:
  // Throws std::runtime_error that begins with `name` for what is no PNG. One that turns out to be broken
  // further on is logged, and shows nothing.
  static std::shared_ptr<Page> Open(std::string png, const std::string& name);

  bool IsDecoded() const override { return decoded_.IsDone(); }
  unsigned Name() override { return decoded_.Result()->Name(); }

private:
  using Decoded = base::Task<std::shared_ptr<Texture>>;
  Page(int width, int height, Decoded decoded) : Texture(width, height), decoded_(std::move(decoded)) {}

  Decoded decoded_;
};

}
