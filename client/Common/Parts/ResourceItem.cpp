/*
 * Fills a material's icon and count, and passes the icon's taps on to the callbacks. SetDatum
 * gives the icon handlers that read the stored callback at each tap, so a callback can be set or
 * replaced afterwards.
 */
#include "client/Common/Parts/ResourceItem.h"

#include "base/Format.h"
#include "client/Api/Cards/Holdings.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Files/Theme.h"

namespace Vorn {

void ResourceItem::OnClickItem(const ItemRow* row) {
  // Calls a copy, so a callback that replaces the stored one doesn't destroy itself while it runs.
  if (auto callback = onClickIconEvent_) callback(row);
}

void ResourceItem::OnClickSubButton(const ItemRow* row) {
  if (auto callback = onClickSubButtonEvent_) callback(row);
}

void ResourceItem::SetDatum(int64_t itemId) {
  auto* row = MasterDataCollection::FindItem(itemId);
  // An unknown id leaves the icon as it was.
  if (!row) return;
  icon->Setup(row, false, "", engine::Bound(*this, [this](const ItemRow* item) { OnClickItem(item); }));
  icon->SetClickSubButtonEvent(engine::Bound(*this, [this](const ItemRow* item) { OnClickSubButton(item); }));
}

void ResourceItem::SetCount(int64_t count) {
  count_ = count;
  if (requireCount_ < 1) return countText->SetText(std::to_string(count));
  // With 5 required and 3 owned this reads "5/3" in the too-few colour; from 5 owned on it is
  // white.
  countText->SetText(base::Format("{0}/{1}", requireCount_, count));
  countText->SetColour(engine::Theme::Colour(count < requireCount_ ? "too-few" : "white"));
}

void UserResourceItem::SetCount(int64_t count) {
  ResourceItem::SetCount(count);
  // Replaces the text the base has just written: 10 held and a count of 3 show 7. Count() still
  // returns 3. Without a holding the base's text stays.
  if (auto owned = Holdings::FindItem(Id())) countText->SetText(std::to_string(owned->Quantity - count));
}

}
