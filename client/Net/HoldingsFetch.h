#pragma once

// Fetches anew what the client keeps of its player: cards, decks, items, skins, balances, circles. The row of
// a call names the lists that the call may change (core/Shared/Service.h), and every call watches over them
// with a HoldingsChange, so no caller has to remember this:
//
//   the call was carried out    its lists are fetched while the caller goes on, unless the answer tells all.
//                               Who needs them at once awaits Finish
//   the answer got lost         the player waits under the loading overlay until the fetch has succeeded;
//                               after a while a dialog above it offers the way to the title, whose login
//                               fetches everything
//   the server refused          they are fetched too, since the screen may be out of date, but nobody waits
//   the caller has gone         the fetch comes when the call has ended, whatever scene stands then
//   another call reads a list   the list is fetched once more when it has been changed meanwhile
//
// A fetch goes on until it succeeds or the session ends. What it brings is dropped when a list has been
// changed meanwhile, and fetched once more.

#include <functional>
#include <optional>

#include "client/Frame/LoadingManager.h"
#include "core/Shared/Service.h"
#include "core/Wire/CallResults.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class HoldingsFetch {
public:
  // Fetches these lists without anybody waiting.
  static void Begin(VORN::Effect lists = VORN::Effect::Lists);
  // Ends when the caches hold what the server has said of the lists after this call. The loading overlay is
  // open meanwhile.
  static engine::Routine<> Complete(VORN::Effect lists);
  // The same for all that is being fetched already.
  static engine::Routine<> Finish() { return Complete(VORN::Effect::Plain); }
  // Forgets what is still to be fetched.
  static void Cancel();
};

// One call, from its start until its caller has the result.
class HoldingsChange {
public:
  struct Call;

  // Of a call that changes nothing.
  HoldingsChange() = default;
  // `hasEnded` tells whether the call has.
  HoldingsChange(VORN::Effect effect, std::function<bool()> hasEnded);
  HoldingsChange(HoldingsChange&&) = default;
  ~HoldingsChange();

  // The caller has the result now, and keeps in this very step what it tells. Returns the lists for which the
  // caller has to wait before, or Plain.
  VORN::Effect End(const ServiceOutcome& outcome);

private:
  std::shared_ptr<Call> call_;
  // A call after which the player may have to wait takes no taps from its start.
  std::optional<Loading> busy_;
};

}
