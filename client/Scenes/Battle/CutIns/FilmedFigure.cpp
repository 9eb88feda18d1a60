#include "client/Scenes/Battle/CutIns/FilmedFigure.h"

#include "base/Log.h"
#include "base/Utf.h"
#include "client/Common/BattleModels/FilmedModel.h"
#include "client/Common/BattleModels/Presentation.h"
#include "client/Common/Models/PieceUtility.h"
#include "client/Loader/ResourcesLoader.h"
#include "engine/Figures/Figure.h"
#include "engine/Files/LayerNames.h"
#include "engine/Ui/Canvas.h"

namespace Battle::UI {

using namespace engine;
using Vorn::ResourcesLoader;

namespace {

// Sets stand in a row high above the board, farther apart than their cameras see.
constexpr float SetHeight = 1000, SetSpacing = 100, CameraReach = 40;
constexpr int SetPlaces = 16;
// Before the cameras that draw into the window.
constexpr int CameraOrder = -20;

}

std::string AlignmentName(const Piece& piece) {
  auto name = Vorn::PieceUtility::GetAlignmentString(piece.Aliment);
  return name.empty() ? "beyond" : base::ToLower(name);
}

FilmedFigure::Rig FilmedFigure::CloseUpRig() {
  return ResourcesLoader::LoadPrefab("Prefab/Battle/Camera/CutinCamera");
}

void FilmedFigure::BuildSet() {
  static int nextPlace = 0;
  EndShot();
  modelParent = Object::Create("FilmSet");
  modelParent->SetLocalPosition({float(nextPlace++ % SetPlaces) * SetSpacing, SetHeight, 0});
}

void FilmedFigure::Film(const Unit& unit, const std::string& motion, const Rig& rig) {
  BuildSet();
  model = Presentation::LoadUnitModelWithSkin(unit, modelParent.Get(), Presentation::LargeCostume);
  if (!model) return base::Log::Error(unit.Name + "のモデルが存在しませんでした");
  PrepareForFilming(*model, unit.ModelPosY);
  PlayWithHair(*model, motion);
  if (!rig) base::Log::Error(unit.ModelName + "[" + unit.CostumeName + "]の特殊モデルが存在しませんでした");
  AddCamera(rig);
}

void FilmedFigure::FilmEnemy(const Piece& enemy, float scale) {
  BuildSet();
  auto source = ResourcesLoader::LoadEnemyModel(enemy.ModelName);
  if (!source) return;
  model = source->Build(modelParent.Get());
  model->SetLocalScale(Vec3(scale));
  AddCamera(ResourcesLoader::LoadPrefab("cameras/enemy"));
}

void FilmedFigure::AddCamera(const Rig& rig) {
  if (rig) inherenceCamera = rig->Build(modelParent.Get());
  SetLayerOfTree(*modelParent, "Model");
  auto* camera = inherenceCamera ? inherenceCamera->GetBelow<Camera>() : nullptr;
  if (!camera) return;
  Vec2 pixels = rawRect->Owner().Size() * Canvas::Of(rawRect->Owner())->PixelsPerUnit();
  int width = std::max(int(pixels.x), 1), height = std::max(int(pixels.y), 1);
  if (!TargetTexture) TargetTexture = std::make_shared<RenderTarget>(width, height);
  TargetTexture->Resize(width, height);
  camera->target = TargetTexture;
  camera->layers = Layers::Only(modelParent->layer);
  camera->farthest = CameraReach;
  camera->order = CameraOrder;
  rawRect->SetTexture(TargetTexture);
  rawRect->SetEnabled(true);
}

void FilmedFigure::SetFace(const std::string& face) {
  if (auto* figure = model ? model->Get<Figure>() : nullptr) figure->SetFace(face);
}

void FilmedFigure::EndShot() {
  if (modelParent.Lives()) modelParent->Destroy();
  modelParent = model = inherenceCamera = nullptr;
  if (rawRect.Lives()) rawRect->SetEnabled(false);
}

}
