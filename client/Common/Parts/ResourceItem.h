#pragma once

#include "client/Common/Icons/ItemIcon.h"

namespace Vorn {

// A material with its count: "required/owned" once a requirement is set (parts/resource-item).
class ResourceItem : public engine::Component {
public:
  engine::Handle<ChoiceItemIcon> icon;
  engine::Handle<engine::Label> countText;
  FIELDS(icon, countText)

  void OnClickItem(const ItemRow* row);
  void OnClickSubButton(const ItemRow* row);

  void SetDatum(int64_t itemId);
  // Shows at the next SetCount.
  void SetRequireCount(int64_t count) { requireCount_ = count; }
  virtual void SetCount(int64_t count);
  virtual void SetClickItemEvent(ItemCallback callback) { onClickIconEvent_ = std::move(callback); }
  virtual void SetClickSubButtonEvent(ItemCallback callback) { onClickSubButtonEvent_ = std::move(callback); }
  void EnableTooltip() { icon->EnableTooltip(); }
  void ActiveSubButton() { icon->ActiveSubButton(); }
  void InactiveSubButton() { icon->InactiveSubButton(); }

  int64_t Count() const { return count_; }
  int64_t RequireCount() const { return requireCount_; }
  int64_t Id() const { return icon->Id(); }
  int64_t Rarity() const { return icon->Rarity(); }

private:
  int64_t count_ = 0, requireCount_ = 0;
  ItemCallback onClickIconEvent_, onClickSubButtonEvent_;
};

// Shows what the player would have left after spending the count (parts/user-resource-item).
class UserResourceItem : public ResourceItem {
public:
  BASE(ResourceItem)

  void SetCount(int64_t count) override;
};

}
