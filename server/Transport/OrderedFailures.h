#pragma once

#include <limits>
#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "base/Time.h"
#include "server/Transport/Refusal.h"

namespace server {

// Refusals, delays and lost connections that were ordered, so that plays and tests can see what a player sees
// when a call fails or a line is slow. An order is for SERVICE/METHOD, of hubs too, for SERVICE/*, or for
// "*", any method; the most exact one holds. A method can have a refusal and a delay at once.
class OrderedFailures {
public:
  static constexpr int32_t Always = std::numeric_limits<int32_t>::max();

  // The next `times` calls get this status. With SERVICE/METHOD/reply the server does its work first, as when
  // the answer is lost on its way: of a service's call the player gets the status, after a hub's call all hub
  // connections of the player end. With HUB/METHOD/lost they end before the call is carried out.
  void Order(const std::string& method, Vorn::RpcStatus status, int32_t times);

  // From `least` to `most`, anew for each call.
  struct Wait {
    base::TimeSpan least, most;
  };
  // The next `times` calls wait before they are carried out, or with SERVICE/METHOD/reply before their answer
  // goes out. A hub's answers and pushes never overtake one another: what the hub gives later waits at least
  // as long. Pushes go by HUB/* or "*".
  void Delay(const std::string& method, Wait wait, int32_t times);
  void EndDelays();

  // What is due for "/SERVICE/METHOD": waits, then throws the refusal.
  void Meet(const std::string& path) {
    Sleep(TakeDelay(path));
    Refuse(path);
  }
  void Refuse(const std::string& path) {
    if (auto status = Take(path)) throw Refusal(status->Code, status->Detail);
  }
  std::optional<Vorn::RpcStatus> Take(const std::string& path);
  base::TimeSpan TakeDelay(const std::string& path);
  static void Sleep(base::TimeSpan span);

private:
  template <class What> struct Ordered {
    What what;
    int32_t times;
  };
  template <class What> using Orders = std::map<std::string, Ordered<What>>;
  template <class What> std::optional<What> TakeFrom(Orders<What>& orders, const std::string& path);

  std::mutex mutex_;
  Orders<Vorn::RpcStatus> refusals_;
  Orders<Wait> delays_;
};

}
