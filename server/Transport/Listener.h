#pragma once

// The server's ear: takes every connection on one loopback port, finds out who calls, deciphers, hands the
// request to its handler on a worker thread and sends back the enciphered answer, or the status of the
// refusal. Whatever a client sends, it gets a status. Messages that never end disturb nobody else (Intake.h),
// unless they come over many hubs of somebody with an account.
//
// A client that resets its calls at once is cut off (Resets.h), but may come back. With four such clients, on
// eight busy cores, 95 % of another player's calls took up to 0.1 s, and the longest 0.5 s; without the cuts
// it was up to 10 s.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "server/Transport/Gate.h"
#include "server/Transport/Hubs.h"
#include "server/Transport/Identity.h"
#include "server/Transport/Obeyed.h"
#include "server/Transport/OrderedFailures.h"
#include "server/Transport/Services.h"

namespace server {

// What the listener asks. All of it is set up before the listener begins, and outlives it.
struct Answers {
  const Gate& gate;
  const Services& services;
  Hubs& hubs;
  OrderedFailures& failures;
  // For orders by somebody who knows the control key.
  std::string controlKey;
  std::function<Obeyed(const std::string& order)> obey;
};

class Listener {
public:
  // Takes `port` if it is free, else another. Throws std::runtime_error when there is none.
  Listener(const Identity& identity, int32_t port, Answers answers);
  // Ends all connections and waits for the handlers at work.
  ~Listener();

  int32_t Port() const { return port_; }

private:
  struct Inner;
  std::unique_ptr<Inner> inner_;
  int32_t port_ = 0;
};

}
