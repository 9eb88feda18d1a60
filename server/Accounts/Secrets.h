#pragma once

#include <string>
#include <string_view>

namespace server {

// For secrets that nobody can guess, such as a device's identifier: a mark that tells them apart but not what
// they are.
std::string MarkOfSecret(std::string_view secret);

// For passwords that people make up: slow to try out, and no two marks alike. Both refuse while too many
// others ask.
std::string MarkOfPassword(std::string_view password);
bool IsPassword(std::string_view password, const std::string& mark);

}
