#pragma once

// What the circle screens share: how they open one another and report a result.

#include "client/Api/Circles/CircleApiCaller.h"
#include "client/Common/Overlay/CirclePrefabBase.h"

namespace Vorn {

// The bridge data of the screens that work on members or applicants.
using MembersAndCircle = std::pair<CircleMemberRefs, CircleRef>;

// Opens an overlay screen without a curtain.
void OpenCircleScreen(const char* name, int32_t depth, base::Any bridgeData = {});
// Fetches the circle's tags, selects the circle and opens its chat. A failure is the screen's, if it is still
// there.
void OpenCircleChat(engine::Handle<CirclePrefabBase> screen, CircleRef circle);
// The player has come into a circle, which ends that lesson of the tutorial.
void ReportJoinedCircle();

// A sentence with "OK".
void ShowResult(const base::Text& title, const base::Text& text, std::function<void()> onClose = nullptr);

}
