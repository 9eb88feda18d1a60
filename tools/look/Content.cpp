#include "tools/look/Content.h"

#include "tools/pack/Packer.h"

namespace look {

std::shared_ptr<engine::Bundle> OpenContent() {
  pack::Cache cache(pack::Cache::UsualFolder());
  // A folder of its own: a game may be reading the packer's, which also holds sounds.
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content" / "look";
  pack::FillFolder(folder, pack::BuiltInJobs("content"), cache, [](std::size_t) {});
  return std::make_shared<engine::Bundle>(std::make_shared<engine::FolderSource>(folder));
}

}
