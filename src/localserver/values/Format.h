#pragma once

#include "localserver/values/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace korvelsql
{
// FORMAT (value, 'N2'): .NET's patterns, as people in the United States write numbers and dates. Nothing when the
// pattern doesn't suit the value.
std::optional<std::string> FormattedNumber(const Value &value, std::string_view pattern);
std::optional<std::string> FormattedDate(const Value &value, std::string_view pattern, int offset); // of local time

} // namespace korvelsql
