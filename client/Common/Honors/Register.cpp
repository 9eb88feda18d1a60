/*
 * Registers the honor cell, the dialog for picking one and the single view under their class
 * names.
 */
#include "client/Common/Honors/Honor.h"
#include "client/Common/Honors/HonorDialogContent.h"
#include "client/Common/Honors/HonorView.h"

namespace Vorn {

void RegisterCommonHonors() {
  using engine::RegisterComponent;
  RegisterComponent<Honor>("Honor");
  RegisterComponent<HonorDialogContent>("HonorDialogContent");
  RegisterComponent<HonorView>("HonorView");
}

}
