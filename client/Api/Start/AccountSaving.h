#pragma once

#include <functional>

namespace Vorn {

// Writes the account's file by whatever `write` calls. When that fails the player is told and the answer is
// false; the record stays in memory, and the next login writes it before anything else.
bool SaveAccount(const std::function<void()>& write);

}
