/*
 * Creates an icon of a given class from the prefab that belongs to it, under an optional parent.
 */
#pragma once

#include "client/Common/Icons/CardIcon.h"
#include "client/Common/Icons/ItemIcon.h"
#include "client/Ui/Instantiate.h"

namespace Vorn {

// Makes an icon by its class.
struct IconCreater {
  static constexpr const char *IconBasePrefabPath = "IconBase", *CardIconPrefabPath = "CardIcon",
                              *ItemIconPrefabPath = "ItemIcon";

  template <class T> static const char* PrefabPath() {
    if (std::is_same_v<T, CardIcon>) return CardIconPrefabPath;
    // Only exact types match, so a class derived from ItemIcon, such as ChoiceItemIcon, gets the
    // IconBase prefab.
    return std::is_same_v<T, ItemIcon> ? ItemIconPrefabPath : IconBasePrefabPath;
  }
  template <class T> static T& Create(engine::Object* parent = nullptr) {
    return Instantiate<T>(PrefabPath<T>(), parent);
  }
};

}
