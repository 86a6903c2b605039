#include "localserver/language/Lexer.h"

#include "localserver/values/Decimal.h"
#include "localserver/values/Text.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <limits>
#include <unordered_set>

namespace korvelsql
{
namespace
{
constexpr std::string_view reservedWords[] = {"ADD",
                                              "ALL",
                                              "ALTER",
                                              "AND",
                                              "ANY",
                                              "AS",
                                              "ASC",
                                              "AUTHORIZATION",
                                              "BACKUP",
                                              "BEGIN",
                                              "BETWEEN",
                                              "BREAK",
                                              "BROWSE",
                                              "BULK",
                                              "BY",
                                              "CASCADE",
                                              "CASE",
                                              "CHECK",
                                              "CHECKPOINT",
                                              "CLOSE",
                                              "CLUSTERED",
                                              "COALESCE",
                                              "COLLATE",
                                              "COLUMN",
                                              "COMMIT",
                                              "COMPUTE",
                                              "CONSTRAINT",
                                              "CONTAINS",
                                              "CONTAINSTABLE",
                                              "CONTINUE",
                                              "CONVERT",
                                              "CREATE",
                                              "CROSS",
                                              "CURRENT",
                                              "CURRENT_DATE",
                                              "CURRENT_TIME",
                                              "CURRENT_TIMESTAMP",
                                              "CURRENT_USER",
                                              "CURSOR",
                                              "DATABASE",
                                              "DBCC",
                                              "DEALLOCATE",
                                              "DECLARE",
                                              "DEFAULT",
                                              "DELETE",
                                              "DENY",
                                              "DESC",
                                              "DISK",
                                              "DISTINCT",
                                              "DISTRIBUTED",
                                              "DOUBLE",
                                              "DROP",
                                              "DUMP",
                                              "ELSE",
                                              "END",
                                              "ERRLVL",
                                              "ESCAPE",
                                              "EXCEPT",
                                              "EXEC",
                                              "EXECUTE",
                                              "EXISTS",
                                              "EXIT",
                                              "EXTERNAL",
                                              "FETCH",
                                              "FILE",
                                              "FILLFACTOR",
                                              "FOR",
                                              "FOREIGN",
                                              "FREETEXT",
                                              "FREETEXTTABLE",
                                              "FROM",
                                              "FULL",
                                              "FUNCTION",
                                              "GOTO",
                                              "GRANT",
                                              "GROUP",
                                              "HAVING",
                                              "HOLDLOCK",
                                              "IDENTITY",
                                              "IDENTITY_INSERT",
                                              "IDENTITYCOL",
                                              "IF",
                                              "IN",
                                              "INDEX",
                                              "INNER",
                                              "INSERT",
                                              "INTERSECT",
                                              "INTO",
                                              "IS",
                                              "JOIN",
                                              "KEY",
                                              "KILL",
                                              "LEFT",
                                              "LIKE",
                                              "LINENO",
                                              "LOAD",
                                              "MERGE",
                                              "NATIONAL",
                                              "NOCHECK",
                                              "NONCLUSTERED",
                                              "NOT",
                                              "NULL",
                                              "NULLIF",
                                              "OF",
                                              "OFF",
                                              "OFFSETS",
                                              "ON",
                                              "OPEN",
                                              "OPENDATASOURCE",
                                              "OPENQUERY",
                                              "OPENROWSET",
                                              "OPENXML",
                                              "OPTION",
                                              "OR",
                                              "ORDER",
                                              "OUTER",
                                              "OVER",
                                              "PERCENT",
                                              "PIVOT",
                                              "PLAN",
                                              "PRIMARY",
                                              "PRINT",
                                              "PROC",
                                              "PROCEDURE",
                                              "PUBLIC",
                                              "RAISERROR",
                                              "READ",
                                              "READTEXT",
                                              "RECONFIGURE",
                                              "REFERENCES",
                                              "REPLICATION",
                                              "RESTORE",
                                              "RESTRICT",
                                              "RETURN",
                                              "REVERT",
                                              "REVOKE",
                                              "RIGHT",
                                              "ROLLBACK",
                                              "ROWCOUNT",
                                              "ROWGUIDCOL",
                                              "RULE",
                                              "SAVE",
                                              "SCHEMA",
                                              "SECURITYAUDIT",
                                              "SELECT",
                                              "SEMANTICKEYPHRASETABLE",
                                              "SEMANTICSIMILARITYDETAILSTABLE",
                                              "SEMANTICSIMILARITYTABLE",
                                              "SESSION_USER",
                                              "SET",
                                              "SETUSER",
                                              "SHUTDOWN",
                                              "SOME",
                                              "STATISTICS",
                                              "SYSTEM_USER",
                                              "TABLE",
                                              "TABLESAMPLE",
                                              "TEXTSIZE",
                                              "THEN",
                                              "TO",
                                              "TOP",
                                              "TRAN",
                                              "TRANSACTION",
                                              "TRIGGER",
                                              "TRUNCATE",
                                              "TRY_CONVERT",
                                              "TSEQUAL",
                                              "UNION",
                                              "UNIQUE",
                                              "UNPIVOT",
                                              "UPDATE",
                                              "UPDATETEXT",
                                              "USE",
                                              "USER",
                                              "VALUES",
                                              "VARYING",
                                              "VIEW",
                                              "WAITFOR",
                                              "WHEN",
                                              "WHERE",
                                              "WHILE",
                                              "WITH",
                                              "WRITETEXT"};

constexpr std::size_t longestReserved = 17;

bool IsReserved(std::string_view word)
{
    static const std::unordered_set<std::string_view> words(std::begin(reservedWords), std::end(reservedWords));
    if (word.size() < 2 || word.size() > longestReserved)
        return false;
    char upper[longestReserved];
    for (std::size_t i = 0; i < word.size(); ++i)
        upper[i] = static_cast<char>(word[i] >= 'a' && word[i] <= 'z' ? word[i] - 32 : word[i]);
    return words.contains(std::string_view(upper, word.size()));
}

bool IsDigit(char c)
{
    return c >= '0' && c <= '9';
}
bool IsHex(char c)
{
    return IsDigit(c) || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F');
}
bool StartsWord(char c)
{
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || c == '#' ||
           static_cast<unsigned char>(c) >= 0x80;
}
bool ContinuesWord(char c)
{
    return StartsWord(c) || IsDigit(c) || c == '@' || c == '$';
}

class Cutter
{
public:
    Cutter(std::string_view text, const LexerOptions &options) : text(text), options(options) {}

    std::vector<Token> Run()
    {
        tokens.reserve(text.size() / 5 + 8);
        while (SkipBlanks()) {
            Token token;
            token.line = line;
            token.start = at;
            Next(token);
            token.end = at;
            tokens.push_back(std::move(token));
            FollowOption();
        }
        Token end;
        end.line = line;
        end.start = end.end = text.size();
        tokens.push_back(end);
        return std::move(tokens);
    }

private:
    // SET QUOTED_IDENTIFIER changes the meaning of what stands behind it, while the batch is read.
    void FollowOption()
    {
        const std::size_t count = tokens.size();
        if (count < 3 || !SameWord(tokens[count - 2].word, "QUOTED_IDENTIFIER") ||
            !SameWord(tokens[count - 3].word, "SET"))
            return;
        if (SameWord(tokens.back().word, "ON") || SameWord(tokens.back().word, "OFF"))
            options.quotedIdentifier = SameWord(tokens.back().word, "ON");
    }

    char Peek(std::size_t ahead = 0) const { return at + ahead < text.size() ? text[at + ahead] : '\0'; }

    bool SkipBlanks()
    {
        while (at < text.size()) {
            const char c = text[at];
            if (c == '\n') {
                ++line;
                ++at;
            } else if (static_cast<unsigned char>(c) <= ' ') {
                ++at;
            } else if (c == '\xC2' && Peek(1) == '\xA0') {
                at += 2; // a no-break space pasted from somewhere
            } else if (c == '-' && Peek(1) == '-') {
                while (at < text.size() && text[at] != '\n')
                    ++at;
            } else if (c == '/' && Peek(1) == '*') {
                SkipComment();
            } else {
                return true;
            }
        }
        return false;
    }

    void SkipComment()
    {
        const int first = line;
        int depth = 0;
        do {
            if (at >= text.size())
                throw LocatedError(first, 113, "Missing end comment mark '*/'.");
            if (Peek() == '/' && Peek(1) == '*') {
                ++depth;
                at += 2;
            } else if (Peek() == '*' && Peek(1) == '/') {
                --depth;
                at += 2;
            } else {
                line += text[at++] == '\n';
            }
        } while (depth > 0);
    }

    void Next(Token &token)
    {
        const char c = text[at];
        if ((c == 'N' || c == 'n') && Peek(1) == '\'') {
            ++at;
            token.unicode = true;
            Quoted(token, '\'', TokenKind::Text);
        } else if (c == '\'') {
            Quoted(token, '\'', TokenKind::Text);
        } else if (c == '"') {
            Quoted(token, '"', options.quotedIdentifier ? TokenKind::QuotedWord : TokenKind::Text);
        } else if (c == '[') {
            Quoted(token, ']', TokenKind::QuotedWord);
        } else if (StartsMoney()) {
            Number(token);
        } else if (StartsWord(c) || (c == '$' && StartsWord(Peek(1)))) {
            Run(token, TokenKind::Word);
            token.reserved = IsReserved(token.word);
        } else if (c == '@') {
            Run(token, TokenKind::Variable);
        } else if (c == '0' && (Peek(1) == 'x' || Peek(1) == 'X')) {
            at += 2;
            while (IsHex(Peek()))
                ++at;
            token.kind = TokenKind::Binary;
            token.word = text.substr(token.start, at - token.start);
        } else if (IsDigit(c) || (c == '.' && IsDigit(Peek(1)))) {
            Number(token);
        } else {
            Sign(token);
        }
    }

    bool StartsMoney()
    {
        if (text[at] != '$' && static_cast<unsigned char>(text[at]) < 0x80)
            return false;
        std::size_t next = at;
        if (!IsCurrency(NextCharacter(text, next)))
            return false;
        next += next < text.size() && text[next] == '-'; // $-1.50
        return next < text.size() && (IsDigit(text[next]) || text[next] == '.');
    }

    void Run(Token &token, TokenKind kind)
    {
        ++at;
        while (at < text.size() && ContinuesWord(text[at]))
            ++at;
        token.kind = kind;
        token.word = text.substr(token.start, at - token.start);
    }

    void Number(Token &token)
    {
        if (StartsMoney()) {
            NextCharacter(text, at);
            at += Peek() == '-';
        }
        while (IsDigit(Peek()))
            ++at;
        if (Peek() == '.') {
            ++at;
            while (IsDigit(Peek()))
                ++at;
        }
        const bool signedExponent = (Peek(1) == '+' || Peek(1) == '-') && IsDigit(Peek(2));
        if ((Peek() == 'e' || Peek() == 'E') && (IsDigit(Peek(1)) || signedExponent)) {
            at += 2;
            while (IsDigit(Peek()))
                ++at;
        } else if ((Peek() == 'e' || Peek() == 'E') && !ContinuesWord(Peek(1))) {
            ++at; // "1E" is 1 as a float
        }
        token.kind = TokenKind::Number;
        token.word = text.substr(token.start, at - token.start);
    }

    void Quoted(Token &token, char quote, TokenKind kind)
    {
        const int first = line;
        const std::size_t begin = ++at;
        bool changes = false;
        for (;; ++at) {
            if (at >= text.size())
                throw LocatedError(first, 105,
                                   "Unclosed quotation mark after the character string '" +
                                       std::string(text.substr(begin, 128)) + "'.");
            if (text[at] == '\n')
                ++line;
            changes = changes || (kind == TokenKind::Text && JoinedLine(text, at));
            if (text[at] != quote)
                continue;
            if (Peek(1) != quote)
                break;
            changes = true;
            ++at;
        }
        token.kind = kind;
        token.word = text.substr(begin, at - begin);
        ++at;
        if (!changes)
            return;
        token.unescaped.reserve(token.word.size());
        for (std::size_t i = 0; i < token.word.size(); ++i) {
            if (const std::size_t length = kind == TokenKind::Text ? JoinedLine(token.word, i) : 0) {
                i += length - 1;
                continue;
            }
            token.unescaped += token.word[i];
            i += token.word[i] == quote;
        }
    }

    // A backslash at the end of a line of a text goes with the line's end: how many characters that are.
    static std::size_t JoinedLine(std::string_view text, std::size_t at)
    {
        return text[at] != '\\' ? 0 : text.substr(at + 1, 1) == "\n" ? 2 : text.substr(at + 1, 2) == "\r\n" ? 3 : 0;
    }

    void Sign(Token &token)
    {
        static constexpr std::string_view pairs[] = {
            "<>", "<=", ">=", "!=", "!<", "!>", "+=", "-=", "*=", "/=", "%=", "&=", "|=", "^=", "::"};
        const std::string_view two = text.substr(at, 2);
        const bool isPair = std::find(std::begin(pairs), std::end(pairs), two) != std::end(pairs);
        token.kind = TokenKind::Sign;
        token.word = text.substr(at, isPair ? 2 : 1);
        at += token.word.size();
    }

    std::string_view text;
    LexerOptions options;
    std::vector<Token> tokens;
    std::size_t at = 0;
    int line = 1;
};

Value NumberValue(const Token &token)
{
    std::string_view digits = token.word;
    const bool isMoney = !IsDigit(digits.front()) && digits.front() != '.';
    if (isMoney) {
        std::size_t sign = 0;
        NextCharacter(digits, sign);
        digits.remove_prefix(sign);
    }
    const bool isNegative = digits.front() == '-';
    digits.remove_prefix(isNegative);
    if (!isMoney && digits.find_first_of("eE") != digits.npos) {
        const bool hasExponent = IsDigit(digits.back()); // "1E" is 1
        const double number = ParseDouble(hasExponent ? digits : digits.substr(0, digits.size() - 1)).value_or(0);
        if (!std::isfinite(number))
            throw LocatedError(token.line, 168,
                               "The floating point value '" + std::string(digits) +
                                   "' is out of the range of computer representation (8 bytes).");
        return Value::Float(number);
    }

    Int128 number = 0;
    int count = 0, scale = 0;
    bool afterPoint = false;
    for (const char c : digits) {
        if (c == '.') {
            afterPoint = true;
            continue;
        }
        if (isMoney && scale == 4) {
            if (c >= '5')
                ++number;
            break;
        }
        if (count == 38)
            throw LocatedError(token.line, 1007,
                               "The number '" + std::string(token.word) +
                                   "' is out of the range for numeric representation (maximum precision 38).");
        number = number * 10 + (c - '0');
        scale += afterPoint;
        count += number != 0 || afterPoint;
    }
    if (isMoney) {
        for (; scale < 4 && count < 20; ++scale)
            number *= 10;
        if (number > std::numeric_limits<std::int64_t>::max())
            throw LocatedError(token.line, 1007,
                               "The number '" + std::string(token.word) + "' is out of the range for money.");
        return Value::Number(TypeId::Money, isNegative ? -number : number);
    }
    if (!afterPoint && number <= 2147483647) {
        Type type(TypeId::Int);
        type.precision = static_cast<uint8_t>(std::max(count, 1));
        return Value::Number(type, number);
    }
    return Value::Number(Type::Decimal(std::max(count, 1), scale), number);
}

Value BinaryValue(const Token &token)
{
    const auto digit = [](char c) { return IsDigit(c) ? c - '0' : (c | 32) - 'a' + 10; };
    std::string digits(token.word.substr(2));
    if (digits.size() % 2)
        digits.insert(digits.begin(), '0');
    std::string bytes;
    for (std::size_t i = 0; i < digits.size(); i += 2)
        bytes += static_cast<char>(digit(digits[i]) * 16 + digit(digits[i + 1]));
    const int length = std::max<int>(1, static_cast<int>(bytes.size()));
    return Value::Bytes(Type(TypeId::VarBinary, length), std::move(bytes));
}

} // namespace

std::vector<Token> Cut(std::string_view text, const LexerOptions &options)
{
    return Cutter(text, options).Run();
}

Value LiteralValue(const Token &token)
{
    if (token.kind == TokenKind::Number)
        return NumberValue(token);
    if (token.kind == TokenKind::Binary)
        return BinaryValue(token);
    Value text = Value::Text(std::string(token.Word()));
    if (!token.unicode)
        return text;
    return Value::Bytes(Type(TypeId::NVarChar, text.GetType().length), text.Bytes());
}

bool Mentions(std::string_view expression, std::string_view column)
{
    const std::vector<Token> tokens = Cut(expression, {});
    return std::any_of(tokens.begin(), tokens.end(), [&](const Token &token) {
        return (token.kind == TokenKind::Word || token.kind == TokenKind::QuotedWord) && SameWord(token.Word(), column);
    });
}

bool SameWord(std::string_view a, std::string_view b)
{
    if (a.size() != b.size())
        return false;
    for (std::size_t i = 0; i < a.size(); ++i) {
        const char x = a[i], y = b[i];
        if (x != y && ((x ^ y) != 32 || (x | 32) < 'a' || (x | 32) > 'z'))
            return false;
    }
    return true;
}

std::string UpperCase(std::string_view word)
{
    std::string result(word);
    for (char &c : result)
        if (c >= 'a' && c <= 'z')
            c -= 32;
    return result;
}

std::string LowerCase(std::string_view word)
{
    std::string result(word);
    for (char &c : result)
        if (c >= 'A' && c <= 'Z')
            c += 32;
    return result;
}

} // namespace korvelsql
