#pragma once
#include <string>
#include <string_view>

/// The MD5 sum as 32 hex digits. Good for telling texts apart, not for keeping secrets.
std::string Md5(std::string_view text);
