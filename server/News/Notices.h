#pragma once

// What the operators announce (content/server/Notices.txt).

#include "core/Shared/Services/BannerService.h"
#include "server/Content/Calendar.h"

namespace server {

class Notices {
public:
  static constexpr int32_t PageSize = 50;

  explicit Notices(World& world) : Notices(world.Get<Calendar>()) {}
  explicit Notices(const Calendar& calendar) : calendar_(calendar) {}

  // Throws std::runtime_error that names the first line that makes no sense.
  void Read(std::string_view text);
  // Those that are shown now, the newest first. Pages count from 0.
  VORN::List<VORN::Ref<VORN::OshiraseInfo>> Page(int32_t page) const;

private:
  struct Notice {
    VORN::OshiraseInfo info;
    // The name of the term (Calendar) with which it comes and goes; empty for one that stays.
    std::string term;
  };

  const Calendar& calendar_;
  std::vector<Notice> all_;
};

}
