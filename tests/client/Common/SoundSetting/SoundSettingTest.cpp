/*
 * Moves the volume sliders in a dialog and watches the shared SystemSetting follow at once.
 * Whatever was not applied is put back when the content goes, whether its dialog closes or its
 * object is destroyed. Apply has to come before the closing for the new volumes to stay and be
 * saved.
 */
#include "base/Format.h"
#include "base/Home.h"
#include "client/Common/SoundSetting/SoundSettingContent.h"
#include "client/Frame/Modules.h"
#include "client/Ui/Dialogs/DialogManager.h"
#include "core/State/SaveDataUtility.h"
#include "tests/client/Ui/UiScreen.h"

namespace Vorn {

struct SoundSettings : UiScreen {
  void SetUp() override {
    UiScreen::SetUp();
    RegisterModules();
    Instantiate<engine::Object>("ui/Dialogs");
    // The setting is static, so each test starts from the defaults: 100, 50 and 75 as shown on the
    // labels.
    SaveDataUtility::SystemSetting = {};
    body = SoundSettingContent::Create();
    body->SetUp();
    SimpleDialogSetting setting("サウンド設定", {{0, "キャンセル", ButtonType::Negative}, {1, "設定する"}});
    DialogManager::Instance()->OpenDialog(std::move(setting), body);
    Run(0.4);
  }

  engine::Handle<SoundSettingContent> body;
};

TEST_F(SoundSettings, MoveTheVolumesUntilTheDialogGoes) {
  auto& saved = SaveDataUtility::SystemSetting;
  EXPECT_EQ(body->bgmSetting->valueText->GetText(), "100");
  EXPECT_EQ(body->seSetting->valueText->GetText(), "50");
  EXPECT_EQ(body->voiceSetting->valueText->GetText(), "75");

  // A tap right of the middle moves the slider up from its half.
  Tap(Middle(body->seSetting->soundSlider->Owner()) + engine::Vec2(150, 0));
  EXPECT_GT(saved.SEVolume, 0.6f);
  EXPECT_EQ(body->seSetting->valueText->GetText(), base::Format("{0}", saved.SEVolume * 100));
  EXPECT_EQ(saved.VoiceVolume, 0.75f);
  // The picture is written only if the variable names a folder.
  if (auto* folder = std::getenv("VORN_SHOTS")) {
    auto png = engine::Stage::Shoot().ToPng();
    base::ReplaceFile(std::filesystem::path(folder) / "sound-settings.png", png);
  }
  // As when the connection is lost.
  DialogManager::Instance()->AllClose();
  EXPECT_EQ(saved.SEVolume, 0.5f);

  auto& open = SoundSettingContent::Create();
  open.SetUp();
  open.seSetting->soundSlider->SetValue(80);
  EXPECT_EQ(saved.SEVolume, 0.8f);
  // As with its scene.
  open.Owner().Destroy();
  // Gives the destruction time to take effect before the volume is read.
  Run(0.1);
  EXPECT_EQ(saved.SEVolume, 0.5f);
}

TEST_F(SoundSettings, KeepTheVolumesThatAreApplied) {
  body->seSetting->soundSlider->SetValue(80);
  body->Apply();
  DialogManager::Instance()->AllClose();
  // Loading again shows that the volume was stored and not merely kept in memory.
  EXPECT_EQ(SystemSetting::Load()->SEVolume, 0.8f);
  EXPECT_EQ(SaveDataUtility::SystemSetting.SEVolume, 0.8f);
}

TEST_F(SoundSettings, ShowWholeNumbersForWhatWasSaved) {
  // As a float, 0.15 times 100 is slightly more than 15, so the label has to round it.
  SaveDataUtility::SystemSetting.BGMVolume = 0.15f;
  auto& other = SoundSettingContent::Create();
  other.SetUp();
  EXPECT_EQ(other.bgmSetting->valueText->GetText(), "15");
}

}
