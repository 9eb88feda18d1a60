/*
 * Turns a list of resources into sealed bytes and back. Both directions use the key without a
 * hint, so a list opens under any file name.
 */
#include "core/Tools/Assets/DownloadResource.h"

#include "base/Home.h"
#include "core/Beit/Beit.h"
#include "core/QueltoSharp/Ciphers/Sidecar.h"
#include "core/Tools/Assets/DownloadResourceKey.h"

namespace Vorn {

base::List<uint8_t> DownloadResource::Seal(const List& resources) {
  auto key = DownloadResourceKey::Create();
  // Load refuses a result without a list, so a null list is sealed as an empty one.
  auto plain = BeitLeader::BeitConvert::SerializeObzekt(resources.IsNull() ? List::Empty() : resources);
  return QueltoSharp::Sidecar(*key).Encode(plain, QueltoSharp::ENCODE::HALVORNE_CBC).Data;
}

void DownloadResource::Save(const List& resources, const std::filesystem::path& path) {
  base::ReplaceFile(path, std::span<const uint8_t>(Seal(resources)));
}

DownloadResource::List DownloadResource::Load(const std::filesystem::path& path) {
  auto text = base::ReadFile(path);
  // The span only points into `text`, which lives until the inner Load has returned.
  return Load(std::span(reinterpret_cast<const uint8_t*>(text.data()), text.size()));
}

DownloadResource::List DownloadResource::Load(std::span<const uint8_t> bytes) {
  auto key = DownloadResourceKey::Create();
  auto plain = QueltoSharp::Sidecar(*key).Decode(bytes);
  auto resources = BeitLeader::BeitConvert::DeserializeList<DownloadResource>(plain.Data);
  if (!resources) throw std::runtime_error("ﾃﾞーﾀﾑが壊れてます");
  return std::move(*resources);
}

}
