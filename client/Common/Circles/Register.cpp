#include "client/Common/Circles/CircleList.h"
#include "client/Common/Circles/CircleListItem.h"

namespace Vorn {

void RegisterCommonCircles() {
  engine::RegisterComponent<CircleCell>("CircleCell");
  engine::RegisterComponent<CircleList>("CircleList");
  engine::RegisterComponent<CircleListItem>("CircleListItem");
}

}
