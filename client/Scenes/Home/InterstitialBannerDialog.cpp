#include "client/Scenes/Home/InterstitialBannerDialog.h"

#include <algorithm>

#include "client/Common/Navigation/Destinations.h"
#include "client/Common/Navigation/ToSceneController.h"
#include "client/Loader/ResourcesLoader.h"
#include "client/Sound/SoundManager.h"
#include "client/Ui/Instantiate.h"
#include "engine/Draw/Device.h"

namespace Vorn {

namespace {

// The server's words for a poster are not quite those for the carousel.
struct Keyword {
  std::string_view move;
  std::string destination, name;
};
const Keyword Keywords[] = {{"Gacha", "Gacha", "ガチャ"},
                            {"Shop", "Shop", "ショップ"},
                            {"Mission", "Mission", "ミッション"},
                            {"Oshirase", "Oshirase", "お知らせ"},
                            {"Story", "ScenarioList", "記録"}};

const Keyword* FindKeyword(std::string_view move) {
  auto found = std::ranges::find(Keywords, move, &Keyword::move);
  return found == std::end(Keywords) ? nullptr : found;
}

}

InterstitialBannerDialog& InterstitialBannerDialog::Create() {
  return Instantiate<InterstitialBannerDialog>("home/InterstitialBannerDialog");
}

void InterstitialBannerDialog::SetUp(const VORN::AnnouncementBannerInfo& info) {
  info_ = info;
  auto picture = ResourcesLoader::LoadInterstitialBanner(info.ImageId);
  image->SetEnabled(picture != nullptr);
  image->SetSprite(picture);
  if (picture) image->TakeOwnSize();
  buttonText->SetText(Caption());
}

std::string InterstitialBannerDialog::Caption() const {
  if (info_.MoveType == VORN::BannerMoveType::WebSite) return "サイトへ";
  auto* keyword = FindKeyword(info_.Move);
  return (keyword ? keyword->name : "") + "へ";
}

void InterstitialBannerDialog::OnClickButton() {
  SoundManager::Instance().PlayOneShotSE(SoundId::SE_ClickButtonPositive);
  if (info_.MoveType == VORN::BannerMoveType::WebSite) {
    engine::Device::OpenAddress(info_.Move);
  } else if (auto* keyword = FindKeyword(info_.Move)) {
    ToSceneController::CheckToScene(keyword->destination, info_.Value);
  }
  Close();
}

}
