// Any text as a script that can import itself. What compiles is written and read back.

#include <cstdlib>

#include "base/Utf.h"
#include "core/Bytecode/BeitCode.h"
#include "core/Bytecode/Parser.h"

using namespace Y4::Internal;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, std::size_t size) {
  auto lines = base::Split(std::string_view(reinterpret_cast<const char*>(data), size), "\n");
  Parser::Trace = nullptr;
  Parser parser;
  // Only "a" can be opened, and it is the script itself, so an import of "a" leads back into the
  // same lines.
  parser.OpenImportFileDelegaty = [&](const std::string& name) {
    return name == "a" ? std::optional(lines) : std::nullopt;
  };
  try {
    parser.Parse("main", lines);
  } catch (const std::runtime_error& error) {
    // A repeated module name is the one runtime_error a script may cause. Another message aborts,
    // so that the fuzzer keeps the input.
    if (!std::string_view(error.what()).starts_with("モジウル名が重複")) std::abort();
    return 0;
  }
  base::MemoryStream file;
  BeitCodeWriter::Write(file, *parser.Obzekt);
  // Writing has moved the position, and reading starts from it.
  file.SetPosition(0);
  if (BeitCodeReader::Read(file)->CodeSize() != parser.Obzekt->CodeSize()) std::abort();
  return 0;
}
