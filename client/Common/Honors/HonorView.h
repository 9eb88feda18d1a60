#pragma once

#include "client/Loader/ResourcesLoader.h"
#include "core/Master/MasterDataCollection.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"

namespace Vorn {

// An honor by itself: its ribbon, its name and how it is earned.
class HonorView : public engine::Component {
public:
  engine::Handle<engine::Image> honorImage;
  engine::Handle<engine::Label> honorName, honorConditions;
  FIELDS(honorImage, honorName, honorConditions)

  void SetHonor(const HonorObzekt::Obzekt& row) {
    honorImage->SetSprite(ResourcesLoader::LoadHonorImage(std::to_string(row.imageId)));
    honorName->SetText(row.name);
    honorConditions->SetText(row.conditions);
  }
};

}
