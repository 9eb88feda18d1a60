#include "tools/pack/ServerNames.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include <fmt/format.h>

#include "base/Enum.h"
#include "base/ParseNumber.h"
#include "base/Utf.h"
#include "core/Shared/Services/RewardInfo.h"
#include "tools/pack/RowReader.h"
#include "tools/pack/Rules.h"

namespace pack {

ServerNames::ServerNames(const World& world, const std::vector<PictureSet>& sets) : world(world) {
  for (auto& set : sets) {
    pictures_.insert(set.name);
    for (auto& picture : set.pictures) pictures_.insert(set.name + "/" + picture.name);
  }
}

int64_t ServerNames::Row(std::string_view table, const std::string& name) const {
  auto& rows = world.Of(table);
  auto key = rows.keys.find(name);
  auto id = key == rows.keys.end() ? base::ParseNumber<int64_t>(name) : key->second;
  Require(id && rows.places.contains(*id), fmt::format("{} has no {}", table, name));
  return *id;
}

Gift ServerNames::ReadGift(const std::string& text) const {
  auto words = WordsOf(text);
  Require(words.size() == 3 && base::ParseEnum<VORN::RewardContentType>(words[0]),
          fmt::format("\"{}\" is not a kind, a name and a quantity", text));
  Gift gift{words[0], 0, ReadCount(words[2])};
  if (auto target = ContentTarget(gift.kind)) {
    gift.id = Row(target->substr(0, target->find('.')), words[1]);
    auto* card = gift.kind == "CharacterCard" ? world.Find<CharacterCardObzekt>(gift.id) : nullptr;
    Require(!card || card->uniqueCardId == gift.id, words[1] + " is an evolved card");
  } else {
    Require(words[1] == "0", gift.kind + " has no names: expected 0");
  }
  return gift;
}

std::vector<Gift> ServerNames::ReadGifts(const std::string& text) const {
  std::vector<Gift> gifts;
  if (text.empty()) return gifts;
  for (auto& part : base::Split(text, ",")) gifts.push_back(ReadGift(part));
  return gifts;
}

std::string ServerNames::ReadTerm(const std::string& text, std::string_view tables) const {
  auto words = WordsOf(text);
  Require(words.size() == 2, "a table and the name of its row expected");
  RequireOneOf(tables, words[0]);
  return fmt::format("{} {}", words[0], Row(words[0], words[1]));
}

void ServerNames::NeedPicture(const std::string& path) const {
  Require(pictures_.contains(path), "there is no picture " + path);
}

std::string TextOf(const std::vector<Gift>& gifts) {
  std::string text;
  for (auto& gift : gifts) text += (text.empty() ? "" : ", ") + gift.Text();
  return text;
}

void Require(bool holds, const std::string& otherwise) {
  if (!holds) throw std::invalid_argument(otherwise);
}

std::vector<std::string> WordsOf(const std::string& text) {
  std::istringstream stream(text);
  std::vector<std::string> words;
  for (std::string word; stream >> word;) words.push_back(word);
  return words;
}

int64_t ReadCount(const std::string& word) {
  auto count = base::ParseNumber<int64_t>(word);
  Require(count && *count > 0, fmt::format("\"{}\" is no number from 1 on", word));
  return *count;
}

base::DateTime ReadDate(const std::string& text) {
  try {
    if (std::isdigit(static_cast<unsigned char>(text[0]))) return ReadTime(text, {});
  } catch (const std::logic_error&) {
    // Told below.
  }
  throw std::invalid_argument(
      fmt::format("\"{}\" is no date; expected 2026-04-01 or 2026-04-01 12:00", text));
}

void RequireOneOf(std::string_view words, const std::string& word) {
  auto known = base::Split(words, "|");
  Require(std::ranges::count(known, word), fmt::format("\"{}\" is none of {}", word, words));
}

}
