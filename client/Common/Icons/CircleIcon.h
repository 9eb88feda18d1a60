/*
 * Shows a round icon picked by numeric id, turned into text for the loader.
 */
#pragma once

#include "client/Common/Icons/IconBase.h"
#include "client/Loader/ResourcesLoader.h"

namespace Vorn {

class CircleIcon : public IconBase {
public:
  BASE(IconBase)

  void SetImage(int64_t id) { IconBase::SetImage(ResourcesLoader::LoadCircleIcon(std::to_string(id))); }
};

}
