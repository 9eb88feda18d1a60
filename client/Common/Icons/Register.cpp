#include "client/Common/Icons/CircleIcon.h"
#include "client/Common/Icons/CountedIcon.h"
#include "client/Common/Icons/MultiIcon.h"
#include "client/Common/Icons/PlayerIcon.h"

namespace Vorn {

void RegisterCommonIcons() {
  engine::RegisterComponent<CircleIcon>("CircleIcon");
  engine::RegisterComponent<CountedIcon>("CountedIcon");
  engine::RegisterComponent<MultiIcon>("MultiIcon");
  engine::RegisterComponent<PlayerIcon>("PlayerIcon");
}

}
