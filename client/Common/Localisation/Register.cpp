/*
 * Registers the two localisation components under the names by which templates refer to them.
 */
#include "client/Common/Localisation/LocaleCustomiser.h"
#include "client/Common/Localisation/ZelkText.h"

namespace Vorn {

void RegisterCommonLocalisation() {
  engine::RegisterComponent<ZelkText>("ZelkText");
  engine::RegisterComponent<ロゲールカスタマイザー>("ロゲールカスタマイザー");
}

}
