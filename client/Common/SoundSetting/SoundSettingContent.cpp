#include "client/Common/SoundSetting/SoundSettingContent.h"

#include "base/Format.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Instantiate.h"
#include "core/State/SaveDataUtility.h"

namespace Vorn {

void SoundSetting::SetUp(float volume, std::function<void(float)> action) {
  soundSlider->changed.Add(Life(), [this](float value) { VolumeSetting(value); });
  volumeAction_ = std::move(action);
  soundSlider->SetValue(volume * 100);
  // The slider's number: 0.15 a hundred times is a little more than 15.
  valueText->SetText(base::Format("{0}", soundSlider->Value()));
  beforeVolume_ = volume;
}
void SoundSetting::VolumeSetting(float value) {
  valueText->SetText(base::Format("{0}", value));
  if (volumeAction_) volumeAction_(value / 100);
}

SoundSettingContent& SoundSettingContent::Create() {
  return Instantiate<SoundSettingContent>("ui/SoundSettingContent");
}

std::vector<SoundSettingContent::Row> SoundSettingContent::Rows() const {
  auto& saved = SaveDataUtility::SystemSetting;
  auto& sounds = SoundManager::Instance();
  return {{*bgmSetting, saved.BGMVolume, [&sounds](float volume) { sounds.ApplyBgmVolume(volume); }},
          {*seSetting, saved.SEVolume, [&sounds](float volume) { sounds.ApplySeVolume(volume); }},
          {*voiceSetting, saved.VoiceVolume, [&sounds](float volume) { sounds.ApplyVoiceVolume(volume); }}};
}

void SoundSettingContent::SetUp() {
  for (auto& row : Rows()) row.setting.SetUp(row.saved, row.apply);
}
void SoundSettingContent::Apply() {
  isDecided_ = true;
  SaveDataUtility::CommitSystemSetting();
}
void SoundSettingContent::Cancel() {
  for (auto& row : Rows()) row.apply(row.setting.BeforeVolume());
}

}
