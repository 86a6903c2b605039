#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
// Full-text search on SQLite's FTS5: conditions of CONTAINS and FREETEXT become its query language, documents its
// texts.

// The words of an index that begin with a text; needed for phrases of several beginnings ("local wine*").
using WordsWithPrefix = std::function<std::vector<std::string>(std::string_view prefix)>;

// Words, "phrases", "beginnings*", AND, OR, AND NOT, NEAR, FORMSOF, ISABOUT. Throws Error: 7603 for a condition that
// isn't one, 7619 for a clause of ignored words only, 7645 for an empty one. An index without a stoplist ignores none.
std::string ContainsQuery(std::string_view condition, const WordsWithPrefix &words = {}, bool hasStoplist = true);

// Any word of the text in any of its forms. Throws Error 7619.
std::string FreeTextQuery(std::string_view text, bool hasStoplist = true);

// Words so common that a search for them alone finds nothing.
bool IsIgnoredWord(std::string_view word);

// The forms of an English word: manage, manages, managed, managing.
std::vector<std::string> FormsOfWord(std::string_view word);

// What FTS5 is told about cutting texts into words.
std::string_view FullTextTokenizer();

// The readable text of a document kept as bytes. extension: "rtf", ".doc", "html" ..., or empty, then the bytes tell.
std::string DocumentText(std::string_view bytes, std::string_view extension);

} // namespace korvelsql
