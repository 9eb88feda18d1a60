#pragma once

namespace Vorn {

// For a player who has paid and doesn't have the goods yet. The purchase is restored later.
inline constexpr const char* ReceiptValidationFailedText =
    "購入レシートの検証に失敗しました。\nお手数ですが、暫く時間をおいてから再度お試しください。";

}
