#include "tools/look/Content.h"

#include "tools/pack/Packer.h"

namespace look {

std::shared_ptr<engine::Bundle> OpenContent() {
  pack::Cache cache(pack::Cache::UsualFolder());
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content" / "built-in";
  pack::FillFolder(folder, pack::BuiltInJobs("content"), cache, [](std::size_t) {});
  return std::make_shared<engine::Bundle>(std::make_shared<engine::FolderSource>(folder));
}

}
