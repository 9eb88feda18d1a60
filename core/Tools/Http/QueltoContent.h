#pragma once

// The bodies that a request can send: plain bytes, a form, or a form of several parts with files among them.

#include <filesystem>
#include <memory>
#include <span>
#include <utility>
#include <vector>

#include "core/Tools/Http/HttpClient.h"

namespace ツール {

class IQueloContent {
public:
  virtual ~IQueloContent() = default;
  // The same one each time; null after Dispose.
  virtual std::shared_ptr<HttpContent> ToContent() = 0;
  virtual void Dispose() = 0;

  // Replaces the type that the content has of itself.
  base::Text ContentType;
};

class QueloContent : public IQueloContent {
public:
  using Bytes = base::List<uint8_t>;

  explicit QueloContent(Bytes content) : QueloContent(std::move(content), -1) {}
  // Only the first `length` bytes are sent.
  QueloContent(Bytes content, int32_t length);

  const Bytes Content;
  const int32_t Length;

  // Throws std::out_of_range when the length exceeds the array.
  std::shared_ptr<HttpContent> ToContent() override;
  void Dispose() override { content_ = nullptr; }

private:
  std::shared_ptr<HttpContent> content_;
};

class QueltoFormContent : public IQueloContent {
public:
  explicit QueltoFormContent(const std::vector<std::pair<base::Text, base::Text>>& form);

  std::shared_ptr<HttpContent> ToContent() override { return content_; }
  void Dispose() override { content_ = nullptr; }

private:
  std::shared_ptr<HttpContent> content_;
};

// Takes parts until it is assembled, by Assemble or by the first send; later ones are ignored. A file name or
// media type that is absent isn't sent. What is no plain media type throws std::invalid_argument.
class QueltoPartContent : public IQueloContent {
public:
  using Bytes = base::List<uint8_t>;

  void Add(const base::Text& name, const base::Text& text);
  void Add(const base::Text& name, const base::Text& fileName, const base::Text& mime, Bytes data);
  // The stream goes with the body. One that can't seek can't be sent again.
  void Add(const base::Text& name, const base::Text& fileName, const base::Text& mime,
           std::shared_ptr<base::Stream> stream);
  // Throws FileNotFoundException.
  void Add(const base::Text& name, const base::Text& fileName, const base::Text& mime,
           const std::filesystem::path& fileInfo);

  void Assemble() { assembled_ = true; }
  std::shared_ptr<HttpContent> ToContent() override { return Assemble(), content_; }
  void Dispose() override;

private:
  HttpPart& AddFile(const base::Text& name, const base::Text& fileName, const base::Text& mime);

  std::shared_ptr<HttpContent> content_ = std::make_shared<HttpContent>(HttpContent{.IsMultipart = true});
  bool assembled_ = false;
};

}
