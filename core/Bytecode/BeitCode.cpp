#include "core/Bytecode/BeitCode.h"

#include "core/Beit/Beit.h"
#include "core/Beit/SequentialBeit.h"

namespace Y4::Internal {

using namespace BeitLeader;

static constexpr uint16_t CodeMark = 0x3939;

void BeitCodeWriter::Write(base::Stream& stream, const VirtualObzekt& image) {
  BeitWriter body;
  body.Write(image);
  body.Flush();
  SequentialBeitWriter head;
  head.WriteStructure(LH2(CodeMark));
  head.WriteInt32(CodeMark);
  head.WriteInt32(body.Length());
  stream.Write(head.Content());
  stream.Write(body.Content());
}

std::shared_ptr<VirtualObzekt> BeitCodeReader::Read(base::Stream& stream) {
  auto bytes = base::ReadToEnd(stream);
  auto expect = [](bool fits) {
    if (!fits) throw BeitError("コードサイズがおかしい");
  };
  SequentialBeitReader head(bytes, 0);
  expect(bytes.size() >= sizeof(uint16_t));
  // Behind the header and the mark.
  head.offset = head.ReadUInt16() + 4;
  expect(int64_t(bytes.size()) >= head.offset + 4);
  int32_t size = head.ReadInt32();
  expect(size == int64_t(bytes.size()) - head.offset);

  BeitReader body(std::span<const uint8_t>(bytes).subspan(std::size_t(head.offset)));
  if (!body.Read()) throw BeitError("The code file holds no image");
  auto image = std::make_shared<VirtualObzekt>();
  body.ReadClass(*image);
  return image;
}

}
