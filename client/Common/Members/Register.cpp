/*
 * Registers the member row, its role mark and the scrolling list under their names for templates.
 */
#include "client/Common/Members/CircleMemberListScroll.h"

namespace Vorn {

void RegisterCommonMembers() {
  engine::RegisterComponent<CircleHierarchy>("CircleHierarchy");
  engine::RegisterComponent<CircleMemberItem>("CircleMemberItem");
  engine::RegisterComponent<CircleMemberListScroll>("CircleMemberListScroll");
}

}
