#include "localserver/language/Parser.h"

#include <algorithm>
#include <atomic>

namespace korvelsql
{
// ---------------------------------------------------------------- the tree's own

Expr::Expr(ExprKind kind, int line) : kind(kind), line(line) {}
Expr::~Expr() = default;
InsertStatement::~InsertStatement() = default;

std::uint64_t TableDef::NextSerial()
{
    static std::atomic<std::uint64_t> last;
    return ++last;
}

std::string ObjectName::ToString() const
{
    std::string result;
    if (!database.empty())
        result = database + "." + schema + ".";
    else if (!schema.empty())
        result = schema + ".";
    return result + name;
}

// ---------------------------------------------------------------- tokens

Parser::Nesting::Nesting(Parser &parser) : parser(parser)
{
    if (++parser.depth <= 300)
        return;
    --parser.depth;
    throw LocatedError(
        parser.Peek().line, 191,
        "Some part of your SQL statement is nested too deeply. Rewrite the query or break it up into smaller queries.");
}

const Token &Parser::Next()
{
    const Token &token = Peek();
    if (at < tokens.size() - 1)
        ++at;
    return token;
}

bool Parser::Is(std::string_view word, std::size_t ahead) const
{
    const Token &token = Peek(ahead);
    return token.kind == TokenKind::Word && SameWord(token.word, word);
}

bool Parser::IsSign(std::string_view sign, std::size_t ahead) const
{
    const Token &token = Peek(ahead);
    return token.kind == TokenKind::Sign && token.word == sign;
}

bool Parser::Take(std::string_view word)
{
    if (!Is(word))
        return false;
    Next();
    return true;
}

bool Parser::Take(std::string_view first, std::string_view second)
{
    if (!Is(first) || !Is(second, 1))
        return false;
    Next();
    Next();
    return true;
}

bool Parser::TakeSign(std::string_view sign)
{
    if (!IsSign(sign))
        return false;
    Next();
    return true;
}

bool Parser::TakeAny(std::initializer_list<std::string_view> words)
{
    return std::any_of(words.begin(), words.end(), [&](std::string_view word) { return Take(word); });
}

void Parser::Expect(std::string_view word)
{
    if (!Take(word))
        Fail();
}

void Parser::ExpectSign(std::string_view sign)
{
    if (!TakeSign(sign))
        Fail();
}

void Parser::Fail() const
{
    const Token &token = Peek();
    if (token.kind == TokenKind::Word && token.reserved)
        throw LocatedError(token.line, 156, "Incorrect syntax near the keyword '" + std::string(token.word) + "'.");
    // At the end SQL Server names the last thing that it read.
    const Token &named = token.kind == TokenKind::End && at > 0 ? tokens[at - 1] : token;
    throw LocatedError(named.line, 102, "Incorrect syntax near '" + std::string(named.Word()) + "'.");
}

void Parser::Refuse(std::string_view construct) const
{
    throw LocatedError(Peek().line, 40510, std::string(construct) + " is not supported by the local server.", 16);
}

void Parser::RefuseSubquery(int line)
{
    throw LocatedError(line, 1046, "Subqueries are not allowed in this context. Only scalar expressions are allowed.");
}

bool Parser::IsWholeBracket() const
{
    if (!IsSign("("))
        return false;
    int open = 0;
    std::size_t ahead = 0;
    do {
        open += IsSign("(", ahead) - IsSign(")", ahead);
        ++ahead;
    } while (open > 0 && Peek(ahead).kind != TokenKind::End);
    while (IsSign(";", ahead))
        ++ahead;
    return open == 0 && Peek(ahead).kind == TokenKind::End;
}

// A computed column, a default or a condition stands in its table's database, and reads nothing but its row.
void Parser::CheckStored(const Expr &expr, int line)
{
    if (expr.Holds([](const Expr &part) { return part.query != nullptr; }))
        RefuseSubquery(line);
    if (expr.Holds([](const Expr &part) { return part.kind == ExprKind::Function && part.parts.size() > 2; }))
        throw LocatedError(line, 4120,
                           "A user-defined function name cannot be prefixed with a database name in this context.");
}

std::string Parser::TextFrom(std::size_t firstToken) const
{
    const std::size_t start = tokens[firstToken].start;
    return std::string(text.substr(start, tokens[at - 1].end - start));
}

void Parser::SkipBrackets()
{
    ExpectSign("(");
    for (int open = 1; open > 0;) {
        if (IsEnd())
            Fail();
        open += IsSign("(") - IsSign(")");
        Next();
    }
}

// ---------------------------------------------------------------- names and types

bool Parser::IsName(std::size_t ahead) const
{
    const Token &token = Peek(ahead);
    return token.kind == TokenKind::QuotedWord || (token.kind == TokenKind::Word && !token.reserved);
}

std::string Parser::Name()
{
    if (!IsName())
        Fail();
    if (Peek().Word().empty())
        throw LocatedError(Peek().line, 1038, noName);
    if (Peek().Word().size() > 128)
        throw LocatedError(Peek().line, 103,
                           "The identifier that starts with '" + std::string(Peek().Word().substr(0, 128)) +
                               "' is too long. Maximum length is 128.");
    return std::string(Next().Word());
}

std::string Parser::Alias()
{
    if (Peek().kind != TokenKind::Text)
        return Name();
    if (Peek().Word().empty())
        throw LocatedError(Peek().line, 1038, noName);
    return std::string(Next().Word());
}

std::string Parser::NameOrVariable()
{
    return Peek().kind == TokenKind::Variable ? std::string(Next().word) : Name();
}

std::vector<std::string> Parser::NameList()
{
    std::vector<std::string> names;
    ExpectSign("(");
    do {
        names.push_back(Name());
    } while (TakeSign(","));
    ExpectSign(")");
    return names;
}

ObjectName Parser::Object()
{
    if (Peek().kind == TokenKind::Variable)
        return {{}, {}, std::string(Next().word)};
    std::vector<std::string> parts{Name()};
    while (TakeSign(".")) {
        while (TakeSign("."))
            parts.emplace_back();
        parts.push_back(Name());
    }
    if (parts.size() > 3)
        Refuse("A name with a linked server");
    ObjectName name;
    name.name = std::move(parts.back());
    if (parts.size() > 1)
        name.schema = std::move(parts[parts.size() - 2]);
    if (parts.size() > 2)
        name.database = std::move(parts[0]);
    return name;
}

std::int64_t Parser::Integer()
{
    const bool negative = TakeSign("-");
    if (!negative)
        TakeSign("+");
    if (Peek().kind != TokenKind::Number)
        Fail();
    const Value value = LiteralValue(Peek());
    if (value.GetType().scale != 0 || value.GetType().IsFloat() || value.GetType().precision > 18)
        Fail();
    Next();
    return negative ? -value.Int64() : value.Int64();
}

TypeName Parser::ParseType()
{
    TypeName type;
    if (Take("DOUBLE")) {
        Expect("PRECISION");
        type.name = "float";
        return type;
    }
    const bool national = Take("NATIONAL");
    if (Peek().kind == TokenKind::Word && Peek().reserved)
        Fail();
    type.name = Name();
    if (TakeSign(".")) {
        type.schema = std::move(type.name);
        type.name = Name();
    }
    if (SameWord(type.name, "char") || SameWord(type.name, "character") || SameWord(type.name, "nchar") ||
        SameWord(type.name, "binary")) {
        if (Take("VARYING"))
            type.name = SameWord(type.name, "nchar")    ? "nvarchar"
                        : SameWord(type.name, "binary") ? "varbinary"
                                                        : "varchar";
        else if (SameWord(type.name, "character"))
            type.name = "char";
    }
    if (national)
        type.name = SameWord(type.name, "text") ? "ntext" : "n" + type.name;
    if (IsSign("(")) {
        Next();
        if (Take("MAX")) {
            type.first = Type::max;
        } else {
            type.first = static_cast<int>(std::clamp<std::int64_t>(Integer(), -1000000, 1000000));
            if (TakeSign(","))
                type.second = static_cast<int>(std::clamp<std::int64_t>(Integer(), -1000000, 1000000));
        }
        ExpectSign(")");
    }
    return type;
}

// ---------------------------------------------------------------- entrances

Batch Parser::ParseBatch()
{
    Batch batch;
    while (TakeSign(";"))
        ;
    // A batch may begin with the bare name of a procedure.
    if (IsName() && !IsSign(":", 1) && !Is("THROW") && !Is("ENABLE") && !Is("DISABLE"))
        batch.statements.push_back(ParseCall());
    ParseStatements(batch.statements, {});
    batch.statementCount = statementCount;
    return batch;
}

std::unique_ptr<ModuleStatement> Parser::ParseModule()
{
    Batch batch = ParseBatch();
    if (batch.statements.size() != 1 || batch.statements[0]->kind != StatementKind::CreateModule)
        throw Error(102, "The stored text is not the definition of one object.");
    return std::unique_ptr<ModuleStatement>(static_cast<ModuleStatement *>(batch.statements[0].release()));
}

ExprPtr Parser::ParseLoneExpression()
{
    ExprPtr expr = ParseExpression();
    if (!IsEnd())
        Fail();
    return expr;
}

TypeName Parser::ParseLoneType()
{
    TypeName type = ParseType();
    if (!IsEnd())
        Fail();
    return type;
}

std::vector<ParameterDef> Parser::ParseParameterList()
{
    std::vector<ParameterDef> parameters;
    if (IsEnd())
        return parameters;
    do {
        parameters.push_back(ParseParameter());
    } while (TakeSign(","));
    if (!IsEnd())
        Fail();
    return parameters;
}

std::shared_ptr<const TableDef> ParseTableText(std::string_view text)
{
    const std::vector<Token> tokens = Cut(text, {});
    return std::make_shared<TableDef>(Parser(text, tokens).ParseTableDef());
}

ExprPtr ParseExpressionText(std::string_view text)
{
    const std::vector<Token> tokens = Cut(text, {});
    return Parser(text, tokens).ParseLoneExpression();
}

} // namespace korvelsql
