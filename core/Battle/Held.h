#pragma once

// A screen sees the battle as `const`, and so must everything be that it reaches through it: what one client
// alone changed would part it from the others. Plain pointers don't pass `const` on; what the battle holds
// its pieces by does.

#include <experimental/propagate_const>
#include <vector>

namespace Battle {

// A pointer, or a std::unique_ptr.
template <class Pointer> using Held = std::experimental::propagate_const<Pointer>;

// A list of pieces that others own.
template <class Kind> class Pieces : std::vector<Kind*> {
  using List = std::vector<Kind*>;

public:
  using List::clear, List::empty, List::size, List::reserve, List::push_back, List::insert, List::erase;
  using typename List::value_type;

  Pieces() = default;
  Pieces(Pieces&&) = default;
  Pieces& operator=(Pieces&&) = default;
  // Only such copies: a plain one would not be const.
  operator std::vector<const Kind*>() const { return {begin(), end()}; }

  auto begin() { return List::begin(); }
  auto end() { return List::end(); }
  const Kind* const* begin() const { return List::data(); }
  const Kind* const* end() const { return List::data() + size(); }
  Kind* operator[](std::size_t place) { return List::operator[](place); }
  const Kind* operator[](std::size_t place) const { return List::operator[](place); }
  Kind* front() { return List::front(); }
  const Kind* front() const { return List::front(); }
};

}
