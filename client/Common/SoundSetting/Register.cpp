#include "client/Common/SoundSetting/SoundSettingContent.h"

namespace Vorn {

void RegisterCommonSoundSetting() {
  engine::RegisterComponent<SoundSetting>("SoundSetting");
  engine::RegisterComponent<SoundSettingContent>("SoundSettingContent");
}

}
