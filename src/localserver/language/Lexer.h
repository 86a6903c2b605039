// Cuts a batch into words, literals and signs.
#pragma once

#include "localserver/values/Error.h"
#include "localserver/values/Value.h"

#include <string>
#include <string_view>
#include <vector>

namespace korvelsql
{
// An error that knows its line: what the parser and the binder throw.
struct LocatedError : Error {
    LocatedError(int line, int number, std::string text, int severity = 15, int state = 1)
        : Error(number, std::move(text), severity, state), line(line)
    {
    }
    int line;
};

enum class TokenKind : uint8_t { End, Word, QuotedWord, Variable, Text, Number, Binary, Sign };

struct Token {
    TokenKind kind = TokenKind::End;
    bool reserved = false; // a keyword of the language, not usable as a name without brackets
    bool unicode = false;  // N'...'
    int line = 1;
    int slot = -1;                  // of a literal that the plan takes as a parameter
    std::size_t start = 0, end = 0; // in the text
    std::string_view word;          // as written; a quoted word or text that holds no doubled quotes
    std::string unescaped;          // the same with its doubled quotes made single, when it has some
    std::string_view Word() const { return unescaped.empty() ? word : std::string_view(unescaped); }
};

struct LexerOptions {
    bool quotedIdentifier = true; // "..." is a name, else a text
};

// Throws LocatedError (105 unclosed quotation mark, 113 missing end comment mark).
std::vector<Token> Cut(std::string_view text, const LexerOptions &options);

// Whether an expression names a column.
bool Mentions(std::string_view expression, std::string_view column);

// The literal that a token of kind Text, Number or Binary stands for.
Value LiteralValue(const Token &token);

bool SameWord(std::string_view a, std::string_view b); // without case, as names are compared
std::string UpperCase(std::string_view word);
std::string LowerCase(std::string_view word);

} // namespace korvelsql
