/*
 * Fills the scrolling list of members in steps. The first Setup fetches the contributions and
 * passes them to the second, which stores the data and sets `filled_` back to 0. FillRows carries
 * that count forward row by row, so a filling that was stopped goes on where it ended.
 */
#include "client/Common/Members/CircleMemberListScroll.h"

#include "base/Log.h"
#include "client/Api/Raids/CircleRaidApi.h"
#include "client/Frame/LoadingManager.h"

namespace Vorn {

namespace {
// A little more than a screen shows, so that the first frame is complete.
constexpr std::size_t RowsPerFrame = 10;
}

void CircleMemberListScroll::Setup(CircleMemberRefs members, const VORN::CircleInfo& circle) {
  // Ends an earlier request, so that its answer can't replace the members of this one.
  fetching_.Stop();
  fetching_ = Start(FetchContributions(std::move(members), circle.Id));
}

engine::Routine<> CircleMemberListScroll::FetchContributions(CircleMemberRefs members, int64_t circleId) {
  Loading busy;
  auto contributions = co_await CircleRaidApi::GetContributionList(circleId);
  if (!contributions) base::Log::Error("貢献度一覧の取得に失敗");
  Setup(members, contributions);
}

void CircleMemberListScroll::Setup(CircleMemberRefs members, ContributionsRef contributionList) {
  members_ = std::move(members);
  contributions_ = std::move(contributionList);
  filled_ = 0;
  auto& rows = scrollRect->content->Children();
  // Surplus rows are hidden and kept: with 3 members and 8 rows, rows 3 to 7 go off until a longer
  // list needs them.
  for (std::size_t i = members_.size(); i < rows.size(); ++i) rows[i]->SetActive(false);
  // An inactive list is left to OnEnabled, which fills it.
  if (IsActive()) Fill();
}

void CircleMemberListScroll::Fill() {
  // Two fillings at once would both advance `filled_`.
  filling_.Stop();
  filling_ = Start(FillRows());
}

engine::Routine<> CircleMemberListScroll::FillRows() {
  while (filled_ < members_.size()) {
    auto* object = scrollRect->content->Child(filled_);
    if (!object) object = &scrollItem->Owner().Copy(scrollRect->content.Get());
    object->SetActive(true);
    auto& row = *object->Get<CircleMemberItem>();
    row.SetCallback([this](auto& member) { OnClick(member); });
    row.SetDatum(members_[filled_], contributions_);
    // With 25 members it pauses after 10 and after 20. The count rises before the pause, so a
    // restart begins with the next member.
    if (++filled_ % RowsPerFrame == 0) co_await engine::NextFrame();
  }
}

}
