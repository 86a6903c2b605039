#pragma once
#include <string>
#include <string_view>
namespace korvelsql {
std::string ContainsQuery(std::string_view condition);
std::string FreeTextQuery(std::string_view text);
std::string_view FullTextTokenizer();
}
