#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "client/Ui/Dialogs/DialogContent.h"
#include "engine/Controls/Slider.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// One volume: a slider from 0 to 100 and its number.
class SoundSetting : public engine::Component {
public:
  engine::Handle<engine::Slider> soundSlider;
  engine::Handle<engine::Label> valueText;
  FIELDS(soundSlider, valueText)

  // From 0 to 1; the action is told of every change in the same way.
  void SetUp(float volume, std::function<void(float)> action);
  void VolumeSetting(float value);
  float BeforeVolume() const { return beforeVolume_; }

private:
  float beforeVolume_ = 0;
  std::function<void(float)> volumeAction_;
};

// The volumes of music, effects and voices, to be shown in a dialog with "キャンセル" and "設定する". What a
// slider is moved to is heard at once, but only Apply keeps it: however else the dialog closes, also when the
// connection is lost, the old volumes come back.
class SoundSettingContent : public DialogContent {
public:
  static SoundSettingContent& Create();

  engine::Handle<SoundSetting> bgmSetting, seSetting, voiceSetting;
  FIELDS(bgmSetting, seSetting, voiceSetting)

  void SetUp();
  void Apply();
  // Back to the volumes that there were before.
  void Cancel();
  void Close() override {
    if (!std::exchange(isDecided_, true)) Cancel();
  }
  // The scene may go while the dialog is open.
  void OnDestroyed() override { Close(); }

private:
  struct Row {
    SoundSetting& setting;
    float saved;
    std::function<void(float)> apply;
  };
  std::vector<Row> Rows() const;

  bool isDecided_ = false;
};

}
