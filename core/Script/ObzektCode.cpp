#include "core/Script/ObzektCode.h"

#include "core/Beit/BeitConvert.h"

namespace Y4 {

using BeitLeader::BeitConvert;

base::List<uint8_t> ObzektIO::Serialize(const ObzektCode& code) { return BeitConvert::SerializeObzekt(code); }

std::optional<ObzektCode> ObzektIO::Deserialize(const base::List<uint8_t>& buf) {
  return BeitConvert::DeserializeObzekt<ObzektCode>(buf);
}

}
