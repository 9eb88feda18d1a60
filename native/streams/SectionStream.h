#pragma once

// A part of another stream, to be read as if it were all there is. Closing it lets go of the other stream,
// which stays open. When that one ends before the part does, the read fails: half a part is no part.

#include <algorithm>
#include <limits>

#include "native/streams/Stream.h"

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
    int64_t place = begin_ + position_;
    int64_t done = source_->Seek(place, SEEK_ORIGIN::BEGIN) == place ? source_->Read(buffer, count) : -1;
    isCut_ = done == 0;
    hasFailed_ = done < 0;
    if (done <= 0) return -1;
    position_ += done;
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

  // Why the last read failed: the other stream had ended, or it failed itself.
  bool IsCut() const { return isCut_; }
  bool HasFailed() const { return hasFailed_; }

private:
  Stream* source_;
  int64_t begin_, length_;
  int64_t position_ = 0;
  bool isCut_ = false;
  bool hasFailed_ = false;
};

}
