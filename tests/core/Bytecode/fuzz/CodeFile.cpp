// Any bytes as a code file, and as changes to a true one, whose sizes then still fit.

#include "core/Bytecode/BeitCode.h"
#include "core/Bytecode/Parser.h"

using namespace Y4::Internal;

// The import delegate answers with the same four lines whatever name is asked, so the true file is
// made without touching the disk.
static base::List<uint8_t> TrueFile() {
  Parser::Trace = nullptr;
  Parser parser;
  parser.OpenImportFileDelegaty = [](auto&) {
    return Lines{".module m", "<-- f(a :INT) :INT", "LOAD %a", "-->"};
  };
  parser.Parse("main", {".import m", "VAR x :INT", "*a", "/hi", "there", "", "SEL", "ACTION", "go, a", "",
                        "ADD %x, 1", "@m.f('s')", "JE a"});
  base::MemoryStream file;
  BeitCodeWriter::Write(file, *parser.Obzekt);
  return file.Take();
}

static void Read(base::List<uint8_t> bytes) {
  base::MemoryStream file(std::move(bytes));
  try {
    // A refusal with BeitError is a proper answer to broken bytes. Anything else that is thrown
    // leaves the function and ends the fuzzer.
    BeitCodeReader::Read(file)->ResetVars(true);
  } catch (const BeitLeader::BeitError&) {
  }
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, std::size_t size) {
  Read(base::List<uint8_t>(data, data + size));
  static const auto whole = TrueFile();
  auto changed = whole;
  // Three bytes make one change, a big-endian position and a value: in a file of 200 bytes, 01 02
  // FF sets byte 258 % 200 = 58 to 255. One or two bytes left over change nothing.
  for (std::size_t at = 0; at + 3 <= size; at += 3)
    changed[std::size_t(data[at] << 8 | data[at + 1]) % changed.size()] = data[at + 2];
  Read(changed);
  return 0;
}
