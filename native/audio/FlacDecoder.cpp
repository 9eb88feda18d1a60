/*
 * Turns a FLAC stream into interleaved floats with libFLAC. The library pushes whole blocks
 * through callbacks, while Read is asked for any number of frames, so ready_ buffers what is left
 * of a block between calls. The constructor runs the metadata, from which OnInfo fills Format and
 * Length, and OpenFlac then rejects what IsSound doesn't accept. The callbacks find their object
 * through the client pointer.
 */
#include <algorithm>

#include <FLAC/stream_decoder.h>

#include "native/audio/Decoder.h"

namespace native {

namespace {

class FlacDecoder : public Decoder {
public:
  explicit FlacDecoder(Stream& stream) : stream_(stream), decoder_(FLAC__stream_decoder_new()) {
    if (!decoder_) return;
    auto started = FLAC__stream_decoder_init_stream(decoder_, OnRead, OnSeek, OnTell, OnLength, OnEnd,
                                                    OnFrame, OnInfo, OnError, this);
    if (started != FLAC__STREAM_DECODER_INIT_STATUS_OK) return;
    // Clears what OnInfo may have stored already, so that a file whose metadata breaks off isn't
    // accepted for its first block.
    if (!FLAC__stream_decoder_process_until_end_of_metadata(decoder_)) Format = {};
  }
  ~FlacDecoder() override {
    if (decoder_) FLAC__stream_decoder_delete(decoder_);
  }

  int64_t Read(float* frames, int64_t count) override {
    int64_t done = 0;
    while (done < count) {
      auto width = size_t(Format.Channels);
      // Counts whole frames: with 8,192 stereo samples ready and 8,000 used, 96 frames are left.
      // IsSound has ruled out a width of 0.
      auto take = std::min<int64_t>(count - done, int64_t((ready_.size() - used_) / width));
      std::copy_n(ready_.begin() + int64_t(used_), take * int64_t(width), frames + done * int64_t(width));
      used_ += size_t(take) * width, done += take;
      if (done == count) break;
      // Reached only when the buffer is used up, so nothing unread is lost and OnFrame appends
      // from the start.
      ready_.clear(), used_ = 0;
      // One step may deliver no samples without having failed, hence the loop.
      if (!FLAC__stream_decoder_process_single(decoder_) || isBroken_) break;
      // The end may be reached in the same step that delivered samples; those are still handed out
      // in the next round.
      if (FLAC__stream_decoder_get_state(decoder_) == FLAC__STREAM_DECODER_END_OF_STREAM && ready_.empty())
        break;
    }
    return done;
  }
  bool Seek(int64_t frame) override {
    // Must come before the seek: libFLAC delivers the samples from the target frame on during the
    // call itself, and clearing later would drop them.
    ready_.clear(), used_ = 0;
    if (frame >= 0 && FLAC__stream_decoder_seek_absolute(decoder_, FLAC__uint64(frame))) return true;
    // A failed seek can leave libFLAC in an error state, which a flush lifts so that decoding can
    // go on.
    FLAC__stream_decoder_flush(decoder_);
    return false;
  }

private:
  static FlacDecoder& Self(void* client) { return *static_cast<FlacDecoder*>(client); }

  static FLAC__StreamDecoderReadStatus OnRead(const FLAC__StreamDecoder*, FLAC__byte* buffer, size_t* size,
                                              void* client) {
    auto read = Self(client).stream_.ReadFully(buffer, int64_t(*size));
    *size = read > 0 ? size_t(read) : 0;
    return read > 0    ? FLAC__STREAM_DECODER_READ_STATUS_CONTINUE
           : read == 0 ? FLAC__STREAM_DECODER_READ_STATUS_END_OF_STREAM
                       : FLAC__STREAM_DECODER_READ_STATUS_ABORT;
  }
  static FLAC__StreamDecoderSeekStatus OnSeek(const FLAC__StreamDecoder*, FLAC__uint64 offset, void* client) {
    return Self(client).stream_.Seek(int64_t(offset), SEEK_ORIGIN::BEGIN) < 0
               ? FLAC__STREAM_DECODER_SEEK_STATUS_ERROR
               : FLAC__STREAM_DECODER_SEEK_STATUS_OK;
  }
  static FLAC__StreamDecoderTellStatus OnTell(const FLAC__StreamDecoder*, FLAC__uint64* offset,
                                              void* client) {
    *offset = FLAC__uint64(Self(client).stream_.Position());
    return FLAC__STREAM_DECODER_TELL_STATUS_OK;
  }
  static FLAC__StreamDecoderLengthStatus OnLength(const FLAC__StreamDecoder*, FLAC__uint64* length,
                                                  void* client) {
    *length = FLAC__uint64(Self(client).stream_.Length());
    return FLAC__STREAM_DECODER_LENGTH_STATUS_OK;
  }
  static FLAC__bool OnEnd(const FLAC__StreamDecoder*, void* client) {
    auto& stream = Self(client).stream_;
    return stream.Position() >= stream.Length();
  }
  static FLAC__StreamDecoderWriteStatus OnFrame(const FLAC__StreamDecoder*, const FLAC__Frame* frame,
                                                const FLAC__int32* const channels[], void* client) {
    auto& self = Self(client);
    // Read and the layout of ready_ rely on one channel count for the whole file, so a block with
    // another one ends decoding.
    if (int32_t(frame->header.channels) != self.Format.Channels) {
      self.isBroken_ = true;
      return FLAC__STREAM_DECODER_WRITE_STATUS_ABORT;
    }
    // Scales by the block's own depth: at 16 bits the factor is 1/32,768, and -32,768 becomes -1.
    float scale = 1.0f / float(1u << (frame->header.bits_per_sample - 1));
    for (uint32_t i = 0; i < frame->header.blocksize; ++i) {
      for (uint32_t channel = 0; channel < frame->header.channels; ++channel) {
        self.ready_.push_back(float(channels[channel][i]) * scale);
      }
    }
    return FLAC__STREAM_DECODER_WRITE_STATUS_CONTINUE;
  }
  static void OnInfo(const FLAC__StreamDecoder*, const FLAC__StreamMetadata* data, void* client) {
    if (data->type != FLAC__METADATA_TYPE_STREAMINFO) return;
    auto& info = data->data.stream_info;
    // The 32 bits describe the floats handed out, not the depth in the file. A total of 0 means
    // unknown in FLAC, as it does in Length.
    Self(client).Format = {int32_t(info.channels), int32_t(info.sample_rate), 32};
    Self(client).Length = int64_t(info.total_samples);
  }
  static void OnError(const FLAC__StreamDecoder*, FLAC__StreamDecoderErrorStatus, void*) {}

  Stream& stream_;
  FLAC__StreamDecoder* decoder_;
  std::vector<float> ready_;
  // Counts samples, not frames.
  size_t used_ = 0;
  bool isBroken_ = false;
};

}

std::unique_ptr<Decoder> OpenFlac(Stream& stream) {
  auto decoder = std::make_unique<FlacDecoder>(stream);
  return decoder->IsSound() ? std::move(decoder) : nullptr;
}

}
