#pragma once

#include <memory>
#include <string>
#include <vector>

#include "tools/pack/ServerNames.h"

namespace pack {

// Reads one file of content/server. Each kind of file has a class of its own, which puts ids into the cells
// of a line and throws std::invalid_argument for a wrong one.
class ServerFile {
public:
  using Cells = std::vector<std::string>;

  explicit ServerFile(const ServerNames& names) : names_(names) {}
  virtual ~ServerFile() = default;

  std::string Read(const std::string& file, const std::string& text, Problems& problems);

protected:
  virtual void ReadLine(Cells& cells) = 0;
  // What only the whole file can tell.
  virtual void Finish() {}
  int Line() const { return line_; }
  void Fail(int line, std::string reason) { Fail({file_, line, std::move(reason)}); }
  void Fail(Problem problem) { problems_->push_back(std::move(problem)); }

  const ServerNames& names_;

private:
  std::string file_;
  int line_ = 0;
  Problems* problems_ = nullptr;
};

std::unique_ptr<ServerFile> MakeShopFile(const ServerNames& names);

}
