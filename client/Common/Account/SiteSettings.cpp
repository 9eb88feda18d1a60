#include "client/Common/Account/SiteSettings.h"

#include "core/Tools/Settings.h"
#include "engine/Draw/Device.h"

namespace Vorn {

void SiteSettings::OpenConfirmation(uint64_t userCode) {
  engine::Device::OpenAddress(Settings::Of<SiteSettings>().Official +
                              "/confirm?user_id=" + std::to_string(userCode));
}

}
