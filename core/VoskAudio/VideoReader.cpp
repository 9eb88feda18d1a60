/*
 * Opens a film from a stream and closes it. The native reader is made on top of input_, so Dispose
 * ends the reader first and the stream after it.
 */
#include "core/VoskAudio/VideoReader.h"

#include <utility>

namespace VoskAudio {

bool VideoReader::Open(std::shared_ptr<base::Stream> stream) {
  input_ = std::make_unique<QueltoSharp::HyperQueltoStream>(std::move(stream));
  obzekt_ = NativeMethods::VoskVodeoReaderCreate(input_->Obzekt());
  if (obzekt_) RetrievePUID();
  return obzekt_ != nullptr;
}
void VideoReader::Dispose() {
  if (auto* handle = std::exchange(obzekt_, nullptr)) {
    NativeMethods::VoskVodeoReaderDispose(static_cast<native::VideoReader*>(handle));
  }
  if (auto input = std::exchange(input_, nullptr)) input->Dispose();
}

}
