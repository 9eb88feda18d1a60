#pragma once

#include "client/Api/Callbacks.h"
#include "core/Shared/Services/ItemInfo.h"
#include "engine/Core/Routine.h"

namespace Vorn {

// What the player has collected. Items and skins are kept in UserData.
class ItemBoxApi {
public:
  static engine::Routine<> GetItemBoxInfo(Callback<VORN::Ref<VORN::ItemBoxInfo>> callback,
                                          ErrorCallback errorCallback);
};

}
