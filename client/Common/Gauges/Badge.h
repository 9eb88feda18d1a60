#pragma once

#include "base/Text.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// The red badge on a button that leads to something new. It shows how many new things there are, or "!", and
// hides when there are none.
class Badge : public engine::Component {
public:
  engine::Handle<engine::Label> badgeText;
  int32_t maxCount = 9, maxMessageCount = 9;
  FIELDS(badgeText, maxCount, maxMessageCount)

  void SetBadgeCount(int32_t count) { ShowCount(keepCount_, count, maxCount); }
  void UpdateUnreadChatNumber(int32_t num) { ShowCount(keepMessageCount_, num, maxMessageCount); }
  void SetBadgeChcek(bool isActive) { isActive ? Show("!") : ResetUnreadChat(); }
  void ResetUnreadChat() {
    keepCount_ = keepMessageCount_ = 0;
    badgeText->SetText("");
    Owner().SetActive(false);
  }

private:
  void ShowCount(int32_t& kept, int32_t count, int32_t most) {
    if (count == 0) return ResetUnreadChat();
    kept = count;
    Show(count > most ? std::to_string(most) + "+" : std::to_string(count));
  }
  void Show(const base::Text& text) {
    badgeText->SetText(text);
    Owner().SetActive(true);
  }

  int32_t keepCount_ = 0, keepMessageCount_ = 0;
};

}
