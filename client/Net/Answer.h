#pragma once

// What a call to the server was answered, or nothing: false for `void`, an absent record for a record, else
// an empty optional.
//
//   Asking<VORN::Ref<VORN::GachaInfo>> Find(int64_t id);     // a routine that asks the server
//   if (auto gacha = co_await Find(3)) Show(*gacha);         // no answer: the player has been told why

#include <optional>

#include "core/Shared/Ref.h"
#include "core/Shared/WireTypes.h"
#include "engine/Core/Routine.h"

namespace Vorn {

namespace detail {
template <class Reply> struct AnswerOf {
  using Type = std::optional<Reply>;
};
template <class T> struct AnswerOf<VORN::Ref<T>> {
  using Type = VORN::Ref<T>;
};
template <> struct AnswerOf<VORN::Nil> {
  using Type = bool;
};
template <> struct AnswerOf<void> {
  using Type = bool;
};
}

template <class Reply> using Answer = typename detail::AnswerOf<Reply>::Type;
template <class Reply> using Asking = engine::Routine<Answer<Reply>>;

}
