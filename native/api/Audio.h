#pragma once

// The library's audio part as both sides see it: media are opened from streams, playbacks sound them through
// one mixer. Positions and lengths count sample frames, times are never asked for.

#include "native/api/Entries.h"

namespace native {

class AudioContext;
class Media;
class Playback;
class VideoReader;

// How a media hands out its samples.
enum class AudioFormat : uint32_t { UNKNOWN = 0, INT = 1, FLOAT = 2, DEFAULT = INT };
// Decoded when it is opened, or while it plays.
enum class AudioStreamSourceType : uint32_t { Invalid = 1u << 31, Bufferd = 1u << 30, Stream = 1u << 29 };
enum class PlaybackStatus : uint32_t { INACTIVE = 0, PLAYING = 2, PAUSED = 4, STOPPED = 8 };
enum class PlaybackEvent : uint32_t { NONE = 0, START = 2, STOP = 4, PAUSE = 8, CONTINUE = 16 };
enum class PlaybackStreamEvent : uint32_t { END = 0 };
enum class PlaybackStreamResponse : uint32_t { STOP = 0, CONTINUE = 1, CHANGED = 2 };

// The bytes of a pixel, from the highest of its 32 bits.
enum class VideoPixelFormat : int32_t { ARGB, ABGR };

struct PlaybackFormat {
  int32_t Channels = 0, SampleRate = 0, BitsPerSample = 0;
  bool operator==(const PlaybackFormat&) const = default;
};

struct VorbisComment_t {
  const char *Raw, *Key, *Value;
};

struct SMPL_LOOP {
  int32_t CuePointID, Type, Start, End, Fraction, PlayCount;
};
struct SMPL_CHUNK {
  int32_t Manufacturer, Product, SamplePeriod, MIDI_UnityNote, MIDI_PitchFraction, SMPTEFormat, SMPTEOffset,
      NumSampleLoops, SamplerData;
  const SMPL_LOOP* Loops;
};
static_assert(sizeof(SMPL_LOOP) == 24 && sizeof(SMPL_CHUNK) == 48);

// A place in a media that is reported when playing reaches it.
struct AudioEvent {
  int64_t Sample;
  int32_t Tag;
};
static_assert(sizeof(AudioEvent) == 16);

struct RawMediaReference {
  const void* Sample;
  int64_t Frames, SizeInByte;
};

struct MediaBinderInfo {
  AudioStreamSourceType StreamType;
  AudioFormat Format;
  int32_t Channels, SampleRate, BitsPerSample;
};
static_assert(sizeof(MediaBinderInfo) == 20);

// Behind a media whose samples the game hands in. A request is answered by submitting some, and with their
// number; 0 ends the media.
struct MediaBinderContext {
  void* obzekt;
  void* stateObzekt;
  int64_t (*GetAudioDuration)(void* obzekt);
  int64_t (*SampleRequest)(void* obzekt);
  int32_t (*Seek)(void* obzekt, int64_t position);
  int32_t (*Reset)(void* obzekt);
  void (*Dispose)(void* obzekt);
};
static_assert(sizeof(MediaBinderContext) == 7 * sizeof(void*));

// These come on threads of the library, never on the one that mixes.
using AudioEventDelegaty = void (*)(const AudioEvent* event, void* client);
using PlaybackEventDelegaty = void (*)(PlaybackEvent event, Playback* playback, void* client);
using PlaybackStreamEventDelegaty = PlaybackStreamResponse (*)(PlaybackStreamEvent event, Playback* playback,
                                                               void* client);
using PlaybackSampleNotifyDelegaty = void (*)(Playback* playback, void* client, int64_t count);

#define TABLE "native/api/AudioTable.inc"
#include "native/api/Declare.inc"

}
