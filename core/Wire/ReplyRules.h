#pragma once

// Any record may be nil on the wire, and mostly that is an answer like any other. A few answers are of no use
// without their content, since the login builds on them; these count as failed calls.

#include "core/Shared/Services/HeaderService.h"
#include "core/Shared/Services/LoginServices.h"

namespace Vorn {

template <class Reply> bool IsUsable(Reply&) { return true; }

inline bool IsUsable(VORN::Ref<VORN::RequirementVersionInfo>& version) { return bool(version); }

inline bool IsUsable(VORN::Ref<VORN::SessionData>& session) {
  return session && !session->Token.empty() && !session->Key.empty() && !session->IV.empty();
}

// Counters and balance may be missing, which means that there is nothing in them.
inline bool IsUsable(VORN::Ref<VORN::HeaderInfo>& header) {
  if (!header || !header->UserInfo) return false;
  if (!header->UserInfo->UserPropertyInfo) header->UserInfo->UserPropertyInfo = VORN::UserPropertyInfo{};
  if (!header->GemInfo) header->GemInfo = VORN::GemInfo{};
  return true;
}

}
