/*
 * Ties the names that templates write to the classes of canvas, layout, effect and camera
 * components. RegisterUi has to run before a template that uses one of these names is read.
 */
#include "engine/Ui/Register.h"

#include "engine/Ui/Canvas.h"
#include "engine/Ui/CanvasGroup.h"
#include "engine/Ui/ContentFitter.h"
#include "engine/Ui/Gradient.h"
#include "engine/Ui/Image.h"
#include "engine/Ui/Label.h"
#include "engine/Ui/LayoutElement.h"
#include "engine/Ui/LayoutGroup.h"
#include "engine/Ui/Lean.h"
#include "engine/Ui/Masks.h"
#include "engine/Ui/RawImage.h"
#include "engine/Ui/Shadow.h"
#include "engine/View/WorldLine.h"
#include "engine/View/WorldMesh.h"
#include "engine/View/WorldSprite.h"

namespace engine {

void RegisterUi() {
  // The name is a string of its own: a class can be renamed without touching templates as long as
  // its string stays. Bases such as LayoutGroup and MeshEffect are abstract and have no entry.
  RegisterComponent<Camera>("Camera");
  RegisterComponent<Canvas>("Canvas");
  RegisterComponent<CanvasGroup>("CanvasGroup");
  RegisterComponent<ContentFitter>("ContentFitter");
  RegisterComponent<Gradient>("Gradient");
  RegisterComponent<GridLayout>("GridLayout");
  RegisterComponent<HorizontalLayout>("HorizontalLayout");
  RegisterComponent<Image>("Image");
  RegisterComponent<Label>("Label");
  RegisterComponent<LayoutElement>("LayoutElement");
  RegisterComponent<Lean>("Lean");
  RegisterComponent<RawImage>("RawImage");
  RegisterComponent<RectMask>("RectMask");
  RegisterComponent<Shadow>("Shadow");
  RegisterComponent<ShapeMask>("ShapeMask");
  RegisterComponent<VerticalLayout>("VerticalLayout");
  RegisterComponent<WorldLine>("WorldLine");
  RegisterComponent<WorldMesh>("WorldMesh");
  RegisterComponent<WorldSprite>("WorldSprite");
}

}
