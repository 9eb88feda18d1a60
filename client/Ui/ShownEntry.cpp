/*
 * Remembers on each row the key it last showed and reports a change to the input; a first key
 * replaces nothing and is only stored.
 */
#include "client/Ui/ShownEntry.h"

#include "engine/Input/Input.h"

namespace Vorn {

void ShownEntry::SetKey(engine::Object& row, std::string key) {
  auto* shown = row.Get<ShownEntry>();
  if (!shown) shown = &row.Add<ShownEntry>();
  if (shown->key_ == key) return;
  if (shown->key_) engine::Input::Replaced(row);
  shown->key_ = std::move(key);
}

}
