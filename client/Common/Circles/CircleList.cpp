#include "client/Common/Circles/CircleList.h"

#include "client/Api/Delivery.h"

namespace Vorn {

void CircleCell::SetInfo(const VORN::CircleInfo& info) {
  Owner().SetActive(true);
  circleName->SetText(info.Name);
  officialMark->SetActive(info.CircleType == VORN::CircleType::Official);
  gauge->StartTimer(info.Id);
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
    if (keepStamina_.contains(circle->Id)) cells[used++]->Get<CircleCell>()->SetInfo(*circle);
  }
  for (; used < cells.size(); ++used) cells[used]->SetActive(false);
}

}
