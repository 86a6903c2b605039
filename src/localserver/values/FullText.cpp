#include "localserver/values/FullText.h"
namespace korvelsql {
std::string ContainsQuery(std::string_view condition) { return std::string(condition); }
std::string FreeTextQuery(std::string_view text) { return std::string(text); }
std::string_view FullTextTokenizer() { return "tokenize = 'porter unicode61'"; }
}
