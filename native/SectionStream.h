#pragma once

// A part of another stream, to be read as if it were all there is. Closing it lets go of the other stream,
// which stays open.

#include <algorithm>
#include <limits>

#include "native/Stream.h"

namespace native {

class SectionStream : public Stream {
public:
  // The end must not lie beyond what 64 bits can count.
  SectionStream(Stream& source, int64_t begin, int64_t length)
      : source_(&source), begin_(begin), length_(length) {}

  int64_t Read(uint8_t* buffer, int64_t count) override {
    if (!source_) return -1;
    count = std::clamp<int64_t>(length_ - position_, 0, count);
    if (count == 0) return 0;
    if (source_->Seek(begin_ + position_, SEEK_ORIGIN::BEGIN) != begin_ + position_) return -1;
    int64_t done = source_->Read(buffer, count);
    if (done > 0) position_ += done;
    return done;
  }
  int64_t Seek(int64_t offset, SEEK_ORIGIN origin) override {
    int64_t from = origin == SEEK_ORIGIN::END ? length_ : origin == SEEK_ORIGIN::CURRENT ? position_ : 0;
    if (!source_ || offset < -from || offset > std::numeric_limits<int64_t>::max() - from) return -1;
    return position_ = from + offset;
  }
  int64_t Position() override { return position_; }
  int64_t Length() override { return length_; }
  bool CanRead() const override { return source_; }
  bool CanSeek() const override { return source_; }
  void Close() override { source_ = nullptr; }

private:
  Stream* source_;
  int64_t begin_, length_;
  int64_t position_ = 0;
};

}
