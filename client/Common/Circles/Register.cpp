#include "client/Common/Circles/CircleList.h"
#include "client/Common/Circles/CircleListItem.h"
#include "client/Common/Circles/CircleParts.h"

namespace Vorn {

void RegisterCommonCircles() {
  engine::RegisterComponent<CircleCell>("CircleCell");
  engine::RegisterComponent<CircleList>("CircleList");
  engine::RegisterComponent<CircleListItem>("CircleListItem");
  engine::RegisterComponent<CircleListPrefab>("CircleListPrefab");
  engine::RegisterComponent<CircleTitlePart>("CircleTitlePart");
  engine::RegisterComponent<DummyIcon>("DummyIcon");
}

}
