#pragma once

#include "base/Members.h"
#include "base/Text.h"

namespace Vorn {

// Addresses outside the game, by what they are for.
struct SiteSettings {
  static constexpr const char* Section = "Sites";

  // Where a newer version can be got.
  base::Text Store = "https://store.vorn.example/app";
  // Also below it: /confirm?user_id=
  base::Text Official = "https://vorn.example";
  base::Text SocialAccount = "https://social.example/vorn";
  base::Text SupportMail = "support@vorn.example";
  base::Text SupportSubject = "【VORN 夜を守るカードバトル】";
  FIELDS(Store, Official, SocialAccount, SupportMail, SupportSubject)

  // The page on which players find out about their account.
  static void OpenConfirmation(uint64_t userCode);
};

}
