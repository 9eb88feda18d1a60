#pragma once

#include <functional>
#include <string>

namespace server {

// What an order is answered, and what it does once the answer has gone out.
struct Obeyed {
  std::string answer;
  std::function<void()> afterwards;
};

}
