#pragma once

// Fetches what the player owns anew: cards, decks, items, skins, balances, circles. Every call that changes
// holdings watches over itself with a HoldingsChange, so nobody has to remember this:
//
//   the answer got lost     the player waits under the loading overlay until the fetch has succeeded; after a
//                           while a dialog above it offers the way to the title, whose login fetches
//                           everything
//   the server refused      it is fetched too, since the screen may be out of date, but nobody waits
//   the caller has gone     the fetch comes when the call has ended, whatever scene stands then
//
// A fetch goes on until it succeeds or the session ends. What it brings is dropped when holdings have changed
// meanwhile, and fetched once more.

#include <functional>
#include <optional>

#include "client/Frame/LoadingManager.h"
#include "core/Shared/Service.h"
#include "core/Wire/CallResults.h"
#include "engine/Core/Routine.h"

namespace Vorn {

class HoldingsFetch {
public:
  // Fetches without anybody waiting.
  static void Begin();
  // Ends when UserData and the header hold what the server has said after this call. The loading overlay is
  // open meanwhile.
  static engine::Routine<> Complete();
  // Forgets what is still to be fetched.
  static void Cancel();
};

// One call, from its start until its caller has the result.
class HoldingsChange {
public:
  // `hasEnded` tells whether the call has.
  HoldingsChange(VORN::Effect effect, std::function<bool()> hasEnded);
  HoldingsChange(HoldingsChange&& other) noexcept
      : effect_(std::exchange(other.effect_, VORN::Effect::Plain)), busy_(other.busy_) {}
  HoldingsChange& operator=(HoldingsChange&&) = delete;
  ~HoldingsChange();

  // The call has ended. When this returns true, the caller goes on only after HoldingsFetch::Complete.
  bool End(const ServiceOutcome& outcome);

private:
  VORN::Effect effect_;
  // A call after which the player may have to wait takes no taps from its start.
  std::optional<Loading> busy_;
};

}
