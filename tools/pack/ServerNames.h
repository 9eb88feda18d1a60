#pragma once

// The words that the lines of content/server are made of. A word that names nothing is thrown as
// std::invalid_argument.

#include <set>
#include <string>
#include <vector>

#include <fmt/format.h>

#include "tools/pack/Pictures.h"
#include "tools/pack/World.h"

namespace pack {

struct Gift {
  std::string kind;
  int64_t id = 0, quantity = 0;

  // As the server reads it.
  std::string Text() const { return fmt::format("{} {} {}", kind, id, quantity); }
  bool operator==(const Gift&) const = default;
};

class ServerNames {
public:
  // `sets` are all pictures that the server's lines may name.
  ServerNames(const World& world, const std::vector<PictureSet>& sets);

  // The id behind a key; an id stands for itself.
  int64_t Row(std::string_view table, const std::string& name) const;
  // "Item tape-1 10"; currencies have no key, but 0 in its place.
  Gift ReadGift(const std::string& text) const;
  // Parted by commas; none for an empty text.
  std::vector<Gift> ReadGifts(const std::string& text) const;
  // "Gacha thunder", with the id in place of the key. One of these tables, which must have terms.
  std::string ReadTerm(const std::string& text, std::string_view tables) const;
  // "sprite/banner/thunder"
  void NeedPicture(const std::string& path) const;

  const World& world;

private:
  std::set<std::string> pictures_;
};

std::string TextOf(const std::vector<Gift>& gifts);
void Require(bool holds, const std::string& otherwise);
// The words between blanks.
std::vector<std::string> WordsOf(const std::string& text);
// At least 1.
int64_t ReadCount(const std::string& word);
// Japanese time, "2026-04-01" or "2026-04-01 12:00".
base::DateTime ReadDate(const std::string& text);
// `words` are parted by |.
void RequireOneOf(std::string_view words, const std::string& word);

}
