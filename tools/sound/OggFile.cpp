/*
 * Encodes a wave into an Ogg Vorbis file held in a string. The Encoder's constructor writes the
 * headers, Write takes the samples in pieces, and End closes the stream, in this order. Write and
 * End both call TakePages, which turns finished blocks into packets and pages and appends those to
 * the file.
 */
#include "tools/sound/OggFile.h"

#include <algorithm>
#include <stdexcept>

#include <vorbis/vorbisenc.h>

namespace sound {

namespace {

// The encoder's five objects, which build on each other.
class Encoder {
public:
  Encoder(const Wave& wave, const Comments& comments) {
    // Some 128 kbit a second: nobody hears a difference on a phone.
    constexpr float Quality = 0.4f;
    vorbis_info_init(&info_);
    if (vorbis_encode_init_vbr(&info_, long(wave.size()), Rate, Quality) != 0) {
      // The destructor doesn't run when a constructor throws.
      vorbis_info_clear(&info_);
      throw std::runtime_error("the Vorbis encoder refuses its settings");
    }
    vorbis_comment_init(&comment_);
    for (auto& [key, value] : comments) vorbis_comment_add_tag(&comment_, key.c_str(), value.c_str());
    vorbis_analysis_init(&state_, &info_);
    vorbis_block_init(&state_, &block_);
    // A fixed serial number keeps the bytes the same from run to run.
    ogg_stream_init(&stream_, 1);
    ogg_packet head, words, books;
    vorbis_analysis_headerout(&state_, &comment_, &head, &words, &books);
    for (auto* packet : {&head, &words, &books}) ogg_stream_packetin(&stream_, packet);
    // Flushing closes the page, since Vorbis wants the sound to begin on a new one.
    for (ogg_page page; ogg_stream_flush(&stream_, &page);) Add(page);
  }
  ~Encoder() {
    // Taken down in the reverse order of building, as later objects refer to earlier ones.
    ogg_stream_clear(&stream_);
    vorbis_block_clear(&block_);
    vorbis_dsp_clear(&state_);
    vorbis_comment_clear(&comment_);
    vorbis_info_clear(&info_);
  }
  Encoder(const Encoder&) = delete;

  void Write(const Wave& wave, std::size_t from, std::size_t count) {
    auto** channels = vorbis_analysis_buffer(&state_, int(count));
    for (std::size_t i = 0; i < wave.size(); ++i) {
      std::transform(wave[i].begin() + std::ptrdiff_t(from), wave[i].begin() + std::ptrdiff_t(from + count),
                     channels[i], [](double sample) { return float(sample); });
    }
    vorbis_analysis_wrote(&state_, int(count));
    TakePages();
  }
  void End() {
    // Zero samples mark the end of the stream; the encoder then hands out what it still holds.
    vorbis_analysis_wrote(&state_, 0);
    TakePages();
  }

  std::string file;

private:
  void Add(const ogg_page& page) {
    // A page points into the stream's own memory, so its bytes are copied before the next call.
    file.append(reinterpret_cast<char*>(page.header), std::size_t(page.header_len));
    file.append(reinterpret_cast<char*>(page.body), std::size_t(page.body_len));
  }
  void TakePages() {
    while (vorbis_analysis_blockout(&state_, &block_) == 1) {
      vorbis_analysis(&block_, nullptr);
      vorbis_bitrate_addblock(&block_);
      for (ogg_packet packet; vorbis_bitrate_flushpacket(&state_, &packet);) {
        ogg_stream_packetin(&stream_, &packet);
        for (ogg_page page; ogg_stream_pageout(&stream_, &page);) Add(page);
      }
    }
  }

  vorbis_info info_;
  vorbis_comment comment_;
  vorbis_dsp_state state_;
  vorbis_block block_;
  ogg_stream_state stream_;
};

}

std::string ToOgg(const Wave& wave, const Comments& comments) {
  constexpr std::size_t Step = 4096;
  Encoder encoder(wave, comments);
  // 10000 samples go as 4096, 4096 and 1808. No piece is empty, which would end the stream early.
  for (std::size_t from = 0; from < Length(wave); from += Step) {
    encoder.Write(wave, from, std::min(Step, Length(wave) - from));
  }
  encoder.End();
  // A member isn't moved by itself on return; the file would be copied.
  return std::move(encoder.file);
}

}
