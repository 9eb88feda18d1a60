#pragma once

// What the operators announce (content/server/Notices.txt).

#include "core/Shared/Services/BannerService.h"

namespace server {

class Notices {
public:
  static constexpr int32_t PageSize = 50;

  // Throws std::runtime_error that names the first line that makes no sense.
  void Read(std::string_view text);
  // Those that are published by now, the newest first. Pages count from 0.
  VORN::List<VORN::Ref<VORN::OshiraseInfo>> Page(int32_t page) const;

private:
  std::vector<VORN::OshiraseInfo> all_;
};

}
