#include "core/Tools/Http/QueltoContent.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

#include <fmt/format.h>

#include "core/QueltoSharp/Streams/UltraQueltoStream.h"

namespace ツール {
namespace {

// As a browser sends a form.
std::string Encode(std::string_view text) {
  std::string encoded;
  for (unsigned char c : text) {
    if (std::isalnum(c) || c == '-' || c == '_' || c == '.' || c == '~') {
      encoded += char(c);
    } else if (c == ' ') {
      encoded += '+';
    } else {
      encoded += fmt::format("%{:02X}", c);
    }
  }
  return encoded;
}

bool IsMediaType(std::string_view text) {
  auto isLetter = [](unsigned char c) {
    return std::isalnum(c) || std::string_view("!#$%&'*+-.^_`|~").find(char(c)) != std::string_view::npos;
  };
  auto slash = text.find('/');
  if (slash == text.npos) return false;
  auto type = text.substr(0, slash), subtype = text.substr(slash + 1);
  return !type.empty() && !subtype.empty() && std::ranges::all_of(type, isLetter) &&
         std::ranges::all_of(subtype, isLetter);
}

}

QueloContent::QueloContent(Bytes content, int32_t length)
    : Content(std::move(content)), Length(length < 0 ? int32_t(Content.size()) : length) {
  ContentType = "application/octet-stream";
}

std::shared_ptr<HttpContent> QueloContent::ToContent() {
  if (std::size_t(Length) > Content.size()) throw std::out_of_range("Length");
  if (!content_) {
    content_ =
        std::make_shared<HttpContent>(HttpContent{.Bytes = {Content.begin(), Content.begin() + Length}});
  }
  return content_;
}

QueltoFormContent::QueltoFormContent(const std::vector<std::pair<base::Text, base::Text>>& form) {
  std::string text;
  for (auto& [name, value] : form) text += (text.empty() ? "" : "&") + Encode(name) + "=" + Encode(value);
  content_ = std::make_shared<HttpContent>(
      HttpContent{"application/x-www-form-urlencoded", {text.begin(), text.end()}});
}

void QueltoPartContent::Add(const base::Text& name, const base::Text& text) {
  if (assembled_) return;
  content_->Parts.push_back(
      {.Name = name, .Mime = "text/plain; charset=utf-8", .Data = {text.begin(), text.end()}});
}

HttpPart& QueltoPartContent::AddFile(const base::Text& name, const base::Text& fileName,
                                     const base::Text& mime) {
  if (!mime.IsNull() && !IsMediaType(mime)) throw std::invalid_argument(mime);
  return content_->Parts.emplace_back(name, fileName, mime);
}
void QueltoPartContent::Add(const base::Text& name, const base::Text& fileName, const base::Text& mime,
                            Bytes data) {
  if (!assembled_) AddFile(name, fileName, mime).Data = std::move(data);
}
void QueltoPartContent::Add(const base::Text& name, const base::Text& fileName, const base::Text& mime,
                            std::shared_ptr<base::Stream> stream) {
  if (assembled_) return;
  auto& part = AddFile(name, fileName, mime);
  part.Start = stream->CanSeek() ? stream->Position() : 0;
  part.Source = std::move(stream);
}
void QueltoPartContent::Add(const base::Text& name, const base::Text& fileName, const base::Text& mime,
                            const std::filesystem::path& fileInfo) {
  if (assembled_) return;
  std::shared_ptr<base::Stream> file = QueltoSharp::UltraQueltoStream::OpenRead(fileInfo);
  Add(name, fileName, mime, std::move(file));
}

void QueltoPartContent::Dispose() {
  if (!content_) return;
  for (auto& part : content_->Parts) {
    try {
      if (part.Source) part.Source->Dispose();
    } catch (const std::exception&) {
      // It was only read, so nothing is lost, and the others must go too.
    }
  }
  content_ = nullptr;
  assembled_ = true;
}

}
