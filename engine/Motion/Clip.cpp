#include "engine/Motion/Clip.h"

#include <algorithm>

#include "base/TextLines.h"
#include "engine/Core/FieldText.h"

namespace engine {

float Arrived(Arrival arrival, float time) {
  float left = time - 1;
  switch (arrival) {
  case Arrival::lin: return time;
  case Arrival::in: return time * time * time;
  case Arrival::out: return 1 + left * left * left;
  case Arrival::soft: return time * time * (3 - 2 * time);
  case Arrival::back: return 1 + left * left * (2.7f * left + 1.7f);
  case Arrival::hold: return time < 1 ? 0 : 1;
  }
  return time;
}

namespace {

// Numbers joined by commas, or a colour; 0 if it is a word.
int ReadValue(std::string_view text, Vec4& numbers) {
  if (text.starts_with('#')) {
    Colour colour = ReadColour(text, {});
    numbers = {colour.r, colour.g, colour.b, colour.a};
    return 4;
  }
  if (text.find_first_not_of("0123456789.,+-") != text.npos) return 0;
  int count = 1 + int(std::ranges::count(text, ','));
  if (count > 4) throw std::invalid_argument("no more than four numbers: " + std::string(text));
  ReadNumbers(text, {&numbers.x, std::size_t(count)});
  return count;
}

// The lines of one table, while it is read.
struct Columns {
  std::vector<float> times;
  std::vector<Arrival> arrivals;
};

void ReadRow(Clip& clip, const Columns& columns, const base::TextLine& line) {
  if (line.words.size() != columns.times.size() + 1) {
    throw std::invalid_argument(std::to_string(columns.times.size()) + " columns expected");
  }
  Clip::Row row{.name = std::string(line.words[0]), .line = line.number};
  for (std::size_t i = 0; i < columns.times.size(); ++i) {
    std::string_view word = line.words[i + 1];
    if (word == ".") continue;
    if (row.name == "event") {
      auto place = std::ranges::upper_bound(clip.events, columns.times[i], {}, &Clip::Event::time);
      clip.events.insert(place, {columns.times[i], std::string(word), line.number});
      continue;
    }
    Clip::Key key{.time = columns.times[i], .arrival = columns.arrivals[i]};
    int count = ReadValue(word, key.numbers);
    if (!count) key.word = word;
    if (!row.keys.empty() && count != row.count) throw std::invalid_argument("the columns don't match");
    row.count = count;
    row.keys.push_back(std::move(key));
  }
  if (!row.keys.empty()) clip.rows.push_back(std::move(row));
}

}

Vec4 Clip::Row::NumbersAt(float seconds) const {
  auto next = std::ranges::upper_bound(keys, seconds, {}, &Key::time);
  if (next == keys.begin()) return next->numbers;
  const Key& from = *(next - 1);
  if (next == keys.end()) return from.numbers;
  float share = (seconds - from.time) / (next->time - from.time);
  return from.numbers + (next->numbers - from.numbers) * Arrived(next->arrival, share);
}

const std::string& Clip::Row::WordAt(float seconds) const {
  auto next = std::ranges::upper_bound(keys, seconds, {}, &Key::time);
  return (next == keys.begin() ? next : next - 1)->word;
}

const Clip::Row* Clip::Find(std::string_view row) const {
  auto found = std::ranges::find(rows, row, &Row::name);
  return found == rows.end() ? nullptr : &*found;
}

ClipBook::ClipBook(std::string_view text, std::string file) : file_(std::move(file)) {
  Columns columns;
  base::ForEachLine(text, file_, [&](const base::TextLine& line) {
    std::string_view first = line.words[0];
    if (first == "clip") {
      if (line.words.size() < 3) throw std::invalid_argument("clip NAME SECONDS expected");
      Clip clip{.name = std::string(line.words[1]), .seconds = ReadNumber(line.words[2])};
      if (!(clip.seconds > 0)) throw std::invalid_argument("a clip lasts longer than 0 seconds");
      for (std::string_view word : std::span(line.words).subspan(3)) {
        if (word == "loop")
          clip.loops = true;
        else if (word == "cut")
          clip.cuts = true;
        else if (word == "rest")
          clip.rests = true;
        else
          throw std::invalid_argument("loop, cut or rest expected, not " + std::string(word));
      }
      if (!places_.emplace(clip.name, clips_.size()).second) {
        throw std::invalid_argument("there are two clips named " + clip.name);
      }
      clips_.push_back(std::move(clip));
      columns = {};
      return;
    }
    if (clips_.empty()) throw std::invalid_argument("clip NAME SECONDS expected");
    if (first == "time") {
      for (std::size_t i = 1; i < line.words.size(); ++i) {
        columns.times.push_back(ReadNumber(line.words[i]));
        if (i > 1 && columns.times[i - 1] <= columns.times[i - 2]) {
          throw std::invalid_argument("the moments must grow");
        }
      }
      columns.arrivals.assign(columns.times.size(), Arrival::soft);
    } else if (first == "ease") {
      if (line.words.size() != columns.times.size() + 1)
        throw std::invalid_argument("as many columns as times");
      for (std::size_t i = 1; i < line.words.size(); ++i) {
        auto arrival = base::ParseEnum<Arrival>(line.words[i]);
        if (!arrival) throw std::invalid_argument("no such ease: " + std::string(line.words[i]));
        columns.arrivals[i - 1] = *arrival;
      }
    } else {
      ReadRow(clips_.back(), columns, line);
    }
  });
}

const Clip* ClipBook::Find(std::string_view name, std::string_view kind) const {
  if (!kind.empty()) {
    auto own = places_.find(std::string(name) + "." + std::string(kind));
    if (own != places_.end()) return &clips_[own->second];
  }
  auto found = places_.find(name);
  return found == places_.end() ? nullptr : &clips_[found->second];
}

}
