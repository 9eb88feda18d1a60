#pragma once

// Reads files of content/server whose lines are cells between bars:
//
//   # A comment.
//   welcome | Item 2301001 3, Gold 0 5000 | ようこそ

#include <functional>
#include <string>

#include "server/Possessions/Gift.h"

namespace server {

// `read` gets the trimmed cells of each line. What it throws is thrown on as in base::ForEachLine.
void ForEachRuleLine(std::string_view fileName, std::string_view text,
                     const std::function<void(const std::vector<std::string>& cells)>& read);

// Kind, id and quantity of each, between commas; none for an empty text. Throws std::invalid_argument.
std::vector<Gift> ReadGifts(std::string_view text);

}
