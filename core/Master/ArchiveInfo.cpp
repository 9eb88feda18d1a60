/*
 * Converts an ArchiveInfo to and from its sealed bytes. Seal serializes before it encodes, and
 * FromSidecar undoes this in reverse order; both take their key from DownloadResourceKey::Create,
 * so the two must change together.
 */
#include "core/Master/ArchiveInfo.h"

#include "core/Beit/BeitConvert.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/Tools/Assets/DownloadResourceKey.h"

namespace Vorn {

std::optional<ArchiveInfo> ArchiveInfo::FromSidecar(std::span<const uint8_t> datum) {
  auto key = DownloadResourceKey::Create();
  auto plain = QueltoSharp::Sidecar(*key).Decode(datum);
  return BeitLeader::BeitConvert::DeserializeObzekt<ArchiveInfo>(plain.Data);
}

base::List<uint8_t> ArchiveInfo::Seal() const {
  auto key = DownloadResourceKey::Create();
  auto plain = BeitLeader::BeitConvert::SerializeObzekt(*this);
  return QueltoSharp::Sidecar(*key).Encode(plain, QueltoSharp::ENCODE::HALVORNE_CBC).Data;
}

}
