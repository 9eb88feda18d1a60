#include "client/Common/SpinBox/SpinBox.h"

namespace Vorn {

void RegisterCommonSpinBox() { engine::RegisterComponent<SpinBox>("SpinBox"); }

}
