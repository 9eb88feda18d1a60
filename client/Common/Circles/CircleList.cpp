#include "client/Common/Circles/CircleList.h"

#include "client/Api/Circles/Delivery.h"
#include "client/Common/Navigation/Destinations.h"

namespace Vorn {

void CircleCell::ToChat() { Destinations::Open("CircleChat", info_); }
void CircleCell::ToRaid() { Destinations::Open("CircleRaid", info_); }

void CircleCell::SetInfo(VORN::Ref<VORN::CircleInfo> info) {
  info_ = std::move(info);
  Owner().SetActive(true);
  circleName->SetText(info_->Name);
  officialMark->SetActive(info_->CircleType == VORN::CircleType::Official);
  gauge->StartTimer(info_->Id);
}

void CircleList::SetStaminaInfo(const VORN::HeaderInfo& header) {
  for (auto& info : header.CircleStaminaInfoList) keepStamina_.insert(info->CircleId);
}

void CircleList::SetupList() {
  auto& cells = circleCells->Children();
  std::size_t used = 0;
  for (auto& circle : Delivery::Circle::SubscribedCircles()) {
    // The server may know more circles than there are rows.
    if (used == cells.size()) break;
    if (keepStamina_.contains(circle->Id)) cells[used++]->Get<CircleCell>()->SetInfo(circle);
  }
  for (; used < cells.size(); ++used) cells[used]->SetActive(false);
}

}
