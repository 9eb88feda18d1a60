/*
 * Lets an object of this program act as a native media: the library asks for duration, samples,
 * seeking and reset through callbacks, which are passed on to the object's own methods. Create
 * registers a token and hands it over with the callbacks; Dispose releases the media and then the
 * token.
 */
#include "core/VoskAudio/MediaBinder.h"

#include <utility>

#include "core/QueltoSharp/Binding/Tokens.h"

namespace VoskAudio {

using Tokens = QueltoSharp::Tokens<MediaBinder>;

void MediaBinder::Create(const MediaBinderInfo& info) {
  info_ = info;
  // The object must already belong to a shared_ptr, otherwise shared_from_this throws
  // std::bad_weak_ptr.
  thisHandle_ = Tokens::Add(shared_from_this());
  // The callbacks capture nothing, as they have to become plain function pointers; the token is
  // their only way to the object. Once it can't be found, they answer 0 or do nothing.
  native::MediaBinderContext context{thisHandle_,
                                     nullptr,
                                     [](void* token) -> int64_t {
                                       auto self = Tokens::Find(token);
                                       return self ? self->GetDuration() : 0;
                                     },
                                     [](void* token) -> int64_t {
                                       auto self = Tokens::Find(token);
                                       return self ? self->OnSampleRequested() : 0;
                                     },
                                     [](void* token, int64_t position) -> int32_t {
                                       auto self = Tokens::Find(token);
                                       return self ? self->OnSeek(position) : 0;
                                     },
                                     [](void* token) -> int32_t {
                                       auto self = Tokens::Find(token);
                                       return self ? self->OnReset() : 0;
                                     },
                                     [](void* token) {
                                       if (auto self = Tokens::Find(token)) self->OnDispose();
                                     }};
  obzekt_ = NativeMethods::VoskAudioMediaBinderCreate(&info_, &context);
  // The token stays registered after this failure until Dispose removes it.
  if (!obzekt_) throw AudioStreamException("MediaBinderCreate失敗");
  RetrievePUID();
}

void MediaBinder::Dispose() {
  if (auto* handle = std::exchange(obzekt_, nullptr)) {
    NativeMethods::VoskAudioMediaBinderDispose(static_cast<native::Media*>(handle));
  }
  // Removed only after the native call, so that the token is still registered if the library
  // reports the disposal during it.
  Tokens::Remove(std::exchange(thisHandle_, nullptr));
}

}
