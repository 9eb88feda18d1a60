#include "client/Common/Honors/Honor.h"
#include "client/Common/Honors/HonorDialogContent.h"

namespace Vorn {

void RegisterCommonHonors() {
  engine::RegisterComponent<Honor>("Honor");
  engine::RegisterComponent<HonorDialogContent>("HonorDialogContent");
}

}
