#pragma once

// A circle's tags as chips.

#include <functional>

#include "core/Shared/Services/CircleInfo.h"
#include "engine/Ui/Label.h"

namespace Vorn {

class CircleHashTag : public engine::Component {
public:
  using Tag = VORN::Ref<VORN::HashTagInfo>;
  using TagAction = std::function<void(const Tag&)>;
  engine::Handle<engine::Label> name;
  FIELDS(name)

  void SetDatum(const Tag& info) {
    info_ = info;
    name->SetText(info->Name);
  }
  void SetDatum(const VORN::Ref<VORN::CircleHashTagInfo>& info) { SetDatum(info->HashTagInfo); }

protected:
  Tag info_ = VORN::HashTagInfo{};
};

class CircleHashTagWithButton : public CircleHashTag {
public:
  BASE(CircleHashTag)
  void OnClick() {
    if (onClickEvent_) onClickEvent_(info_);
  }
  OPERATIONS(OnClick)

  void SetClickEvent(TagAction action) { onClickEvent_ = std::move(action); }

private:
  TagAction onClickEvent_;
};

// The chips that its template has below it; tags beyond their number are not shown.
class CircleHashTagGroup : public engine::Component {
public:
  template <class Tags> void SetHashTags(const Tags& tags) {
    auto chips = Owner().GetAllBelow<CircleHashTag>(true);
    for (std::size_t i = 0; i < chips.size(); ++i) {
      chips[i]->Owner().SetActive(i < tags.size());
      if (i < tags.size()) chips[i]->SetDatum(tags[i]);
    }
  }
  void SetClickEvent(const CircleHashTag::TagAction& action) {
    for (auto* chip : Owner().GetAllBelow<CircleHashTagWithButton>(true)) chip->SetClickEvent(action);
  }
};

}
