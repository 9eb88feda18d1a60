/*
 * Puts the gacha screens' component classes on record with the engine, each under a text name that
 * repeats its class name. One function holds the whole list, and the included headers supply the
 * types that its template calls need. WinningRate.h alone brings four of them: the dialog's
 * opener, its content, the header row and the rate list.
 */
#include "client/Common/CardDetail/CharacterCardDetail.h"
#include "client/Common/GachaViews/GachaDrawButton.h"
#include "client/Common/GachaViews/GachaDrawDialogContent.h"
#include "client/Common/GachaViews/GachaExchangeFlow.h"
#include "client/Common/GachaViews/GachaPreview.h"
#include "client/Common/GachaViews/WinningRate.h"
#include "client/Common/Parts/CaptionLabel.h"
#include "engine/Controls/ScrollView.h"

namespace Vorn {

// The registrations happen when this is called. The names are plain text, so renaming a class in
// C++ leaves its registered name as it was until the string is changed too.
void RegisterCommonGachaViews() {
  using engine::RegisterComponent;
  RegisterComponent<GachaBanner>("GachaBanner");
  RegisterComponent<GachaBannerScroll>("GachaBannerScroll");
  RegisterComponent<GachaBannerSpinBox>("GachaBannerSpinBox");
  RegisterComponent<GachaButtonGroup>("GachaButtonGroup");
  RegisterComponent<GachaDrawButton>("GachaDrawButton");
  RegisterComponent<GachaDrawDialogContent>("GachaDrawDialogContent");
  RegisterComponent<GachaExchangeDrawDialogContent>("GachaExchangeDrawDialogContent");
  RegisterComponent<GachaExchangeFlow>("GachaExchangeFlow");
  RegisterComponent<GachaExchangeListItem>("GachaExchangeListItem");
  RegisterComponent<GachaExchangePointGaugeBar>("GachaExchangePointGaugeBar");
  RegisterComponent<GachaExchangeShopContent>("GachaExchangeShopContent");
  RegisterComponent<GachaExchangeShopFooter>("GachaExchangeShopFooter");
  RegisterComponent<GachaExchangeShopScroll>("GachaExchangeShopScroll");
  RegisterComponent<GachaPickupList>("GachaPickupList");
  RegisterComponent<GachaPointExchangeListItem>("GachaPointExchangeListItem");
  RegisterComponent<GachaPreview>("GachaPreview");
  RegisterComponent<GachaRateList>("GachaRateList");
  RegisterComponent<RateHeader>("RateHeader");
  RegisterComponent<WinningRate>("WinningRate");
  RegisterComponent<WinningRateDialogContent>("WinningRateDialogContent");
}

}
