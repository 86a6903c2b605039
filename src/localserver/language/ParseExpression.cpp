#include "localserver/language/Parser.h"

namespace korvelsql
{
ExprPtr Parser::ParseExpression()
{
    Nesting nesting(*this);
    ExprPtr first = ParseAnd();
    if (!Is("OR"))
        return first;
    ExprPtr either = New(ExprKind::Or);
    either->args.push_back(std::move(first));
    while (Take("OR"))
        either->args.push_back(ParseAnd());
    return either;
}

ExprPtr Parser::ParseAnd()
{
    ExprPtr first = ParseNot();
    if (!Is("AND"))
        return first;
    ExprPtr both = New(ExprKind::And);
    both->args.push_back(std::move(first));
    while (Take("AND"))
        both->args.push_back(ParseNot());
    return both;
}

ExprPtr Parser::ParseNot()
{
    if (!Is("NOT"))
        return ParsePredicate();
    Nesting nesting(*this);
    ExprPtr negation = New(ExprKind::Not);
    Next();
    negation->args.push_back(ParseNot());
    return negation;
}

ExprPtr Parser::ParsePredicate()
{
    ExprPtr left = ParseSum();
    for (;;) {
        static constexpr struct {
            std::string_view sign;
            CompareOp op;
        } comparisons[] = {
            {"=", CompareOp::Equal},         {"<>", CompareOp::NotEqual},     {"!=", CompareOp::NotEqual},
            {"<=", CompareOp::LessEqual},    {">=", CompareOp::GreaterEqual}, {"!>", CompareOp::LessEqual},
            {"!<", CompareOp::GreaterEqual}, {"<", CompareOp::Less},          {">", CompareOp::Greater}};
        const int line = Peek().line;
        ExprPtr result;
        if (Peek().kind == TokenKind::Sign) {
            for (const auto &comparison : comparisons) {
                if (!TakeSign(comparison.sign))
                    continue;
                CompareOp op = comparison.op;
                if (op == CompareOp::Less && TakeSign(">")) // "< >" with a blank between
                    op = CompareOp::NotEqual;
                else if ((op == CompareOp::Less || op == CompareOp::Greater) && TakeSign("="))
                    op = op == CompareOp::Less ? CompareOp::LessEqual : CompareOp::GreaterEqual;
                const bool all = Is("ALL");
                if (TakeAny({"ALL", "ANY", "SOME"})) {
                    result = std::make_unique<Expr>(ExprKind::Quantified, line);
                    result->all = all;
                    result->args.push_back(std::move(left));
                    ExpectSign("(");
                    result->query = ParseQuery();
                    ExpectSign(")");
                } else {
                    result = std::make_unique<Expr>(ExprKind::Compare, line);
                    result->args.push_back(std::move(left));
                    result->args.push_back(ParseSum());
                }
                result->compare = op;
                break;
            }
            if (!result)
                return left;
        } else if (Take("IS")) {
            result = std::make_unique<Expr>(ExprKind::IsNull, line);
            result->negated = Take("NOT");
            Expect("NULL");
            result->args.push_back(std::move(left));
        } else {
            const bool negated = Is("NOT") && (Is("IN", 1) || Is("LIKE", 1) || Is("BETWEEN", 1));
            if (negated)
                Next();
            if (Take("IN")) {
                result = std::make_unique<Expr>(ExprKind::In, line);
                result->args.push_back(std::move(left));
                ExpectSign("(");
                const bool inBrackets = IsSign("(");
                if (StartsQuery())
                    result->query = ParseQuery();
                else
                    result->args.push_back(ParseSum());
                if (inBrackets && result->query && IsSign(",")) { // the first of several values
                    result->args.push_back(New(ExprKind::Subquery));
                    result->args.back()->query = std::move(result->query);
                }
                while (!result->query && TakeSign(","))
                    result->args.push_back(ParseSum());
                ExpectSign(")");
            } else if (Take("LIKE")) {
                result = std::make_unique<Expr>(ExprKind::Like, line);
                result->args.push_back(std::move(left));
                result->args.push_back(ParseSum());
                if (Take("ESCAPE"))
                    result->args.push_back(ParseSum());
            } else if (Take("BETWEEN")) {
                result = std::make_unique<Expr>(ExprKind::Between, line);
                result->args.push_back(std::move(left));
                result->args.push_back(ParseSum());
                Expect("AND");
                result->args.push_back(ParseSum());
            } else {
                return left;
            }
            result->negated = negated;
        }
        left = std::move(result);
    }
}

ExprPtr Parser::ParseSum()
{
    ExprPtr left = ParseProduct();
    int count = 0;
    while (Peek().kind == TokenKind::Sign && Peek().word.size() == 1 &&
           std::string_view("+-&|^").find(Peek().word[0]) != std::string_view::npos) {
        if (++count > 800)
            throw LocatedError(
                Peek().line, 191,
                "Some part of your SQL statement is nested too deeply. Rewrite the query or break it up into smaller queries.");
        ExprPtr sum = New(ExprKind::Binary);
        sum->op = Next().word[0];
        sum->args.push_back(std::move(left));
        sum->args.push_back(ParseProduct());
        left = std::move(sum);
    }
    return left;
}

ExprPtr Parser::ParseProduct()
{
    ExprPtr left = ParseUnary();
    int count = 0;
    while (IsSign("*") || IsSign("/") || IsSign("%")) {
        if (++count > 800)
            Fail();
        ExprPtr product = New(ExprKind::Binary);
        product->op = Next().word[0];
        product->args.push_back(std::move(left));
        product->args.push_back(ParseUnary());
        left = std::move(product);
    }
    return left;
}

ExprPtr Parser::ParseUnary()
{
    if (!IsSign("-") && !IsSign("+") && !IsSign("~"))
        return ParsePrimary();
    Nesting nesting(*this);
    ExprPtr unary = New(ExprKind::Unary);
    unary->op = Next().word[0];
    // A minus binds weaker than * and /: -60 / -12 * 5 is -(60 / -(12 * 5)).
    unary->args.push_back(unary->op == '~' ? ParseUnary() : ParseProduct());
    return unary;
}

ExprPtr Parser::Literal()
{
    ExprPtr literal = New(ExprKind::Literal);
    literal->slot = Peek().slot;
    literal->value = LiteralValue(Peek());
    Next();
    return literal;
}

ExprPtr Parser::ParsePlainValue()
{
    const TokenKind kind = Peek().kind;
    if (IsSign("-") || IsSign("+"))
        return ParseUnary();
    if (kind != TokenKind::Variable && kind != TokenKind::Text && kind != TokenKind::Number &&
        kind != TokenKind::Binary && !Is("NULL"))
        Fail();
    return ParsePrimary();
}

ExprPtr Parser::ParsePrimary()
{
    ExprPtr result;
    switch (Peek().kind) {
    case TokenKind::Text:
    case TokenKind::Number:
    case TokenKind::Binary:
        result = Literal();
        break;
    case TokenKind::Variable:
        result = New(ExprKind::Variable);
        result->name = Next().word;
        break;
    case TokenKind::Word:
    case TokenKind::QuotedWord:
        result = ParseWord();
        break;
    case TokenKind::Sign:
        if (IsSign("(")) {
            result = ParseBrackets();
            if (IsSign(".") && Peek(1).word == "value" && result->query && result->query->xmlPath)
                result = ParseXmlValue(std::move(result));
            break;
        }
        Fail();
    case TokenKind::End:
        Fail();
    }
    while (Take("COLLATE")) {
        ExprPtr collated = New(ExprKind::Collate);
        collated->name = Name();
        collated->args.push_back(std::move(result));
        result = std::move(collated);
    }
    return result;
}

ExprPtr Parser::ParseBrackets()
{
    Nesting nesting(*this);
    if (IsSign("(", 1) || Is("SELECT", 1) || Is("WITH", 1)) {
        // "((SELECT ..." may open a query or an expression: a query when SELECT follows the last bracket and its
        // bracket is closed right before ours or before a set operation.
        std::size_t ahead = 1;
        while (IsSign("(", ahead))
            ++ahead;
        if (Is("SELECT", ahead)) {
            const std::size_t start = at;
            const int count = statementCount;
            if (ahead > 1) {
                try {
                    ExprPtr subquery = New(ExprKind::Subquery);
                    Next();
                    subquery->query = ParseQuery();
                    ExpectSign(")");
                    return subquery;
                } catch (const LocatedError &error) {
                    if (error.number != 102 && error.number != 156)
                        throw;
                    at = start;
                    statementCount = count;
                }
            } else {
                ExprPtr subquery = New(ExprKind::Subquery);
                Next();
                subquery->query = ParseQuery();
                ExpectSign(")");
                return subquery;
            }
        }
    }
    Next();
    ExprPtr inner = ParseExpression();
    ExpectSign(")");
    return inner;
}

// (SELECT ... FOR XML PATH (''), TYPE).value('.', 'nvarchar(max)'): the text of all rows without the marks of XML.
ExprPtr Parser::ParseXmlValue(ExprPtr xml)
{
    static constexpr std::string_view wholes[] = {".",           ".[1]",        "text()[1]",
                                                  "./text()[1]", "(text())[1]", "(./text())[1]"};
    const auto text = [this] {
        if (Peek().kind != TokenKind::Text)
            Fail();
        return std::string(Next().Word());
    };
    ExprPtr cast = New(ExprKind::Cast);
    Next();
    Next();
    ExpectSign("(");
    const std::string path = text();
    if (std::ranges::find(wholes, path) == std::end(wholes))
        Refuse("Another path than '.' in the method value of XML");
    xml->query->isXmlText = true;
    ExpectSign(",");
    const std::string type = text();
    const std::vector<Token> words = Cut(type, {});
    cast->type = Parser(type, words).ParseLoneType();
    ExpectSign(")");
    cast->args.push_back(std::move(xml));
    return cast;
}

ExprPtr Parser::ParseWord()
{
    const Token &token = Peek();
    const int line = token.line;
    if (token.kind == TokenKind::Word && token.reserved) {
        if (Is("NULL")) {
            ExprPtr null = New(ExprKind::Literal);
            Next();
            return null;
        }
        if (Is("CASE"))
            return ParseCase();
        if (Is("DEFAULT")) {
            ExprPtr word = New(ExprKind::Default);
            Next();
            return word;
        }
        if (Is("EXISTS")) {
            ExprPtr exists = New(ExprKind::Exists);
            Next();
            ExpectSign("(");
            exists->query = ParseQuery();
            ExpectSign(")");
            return exists;
        }
        if (Is("CONVERT") || Is("TRY_CONVERT"))
            return ParseCast(Next().word);
        if (Is("CONTAINS") || Is("FREETEXT"))
            return ParseFullText();
        if (Is("CURRENT") && Is("OF", 1)) {
            ExprPtr current = New(ExprKind::CurrentOf);
            Next();
            Next();
            Take("GLOBAL");
            current->name = NameOrVariable();
            return current;
        }
        for (const std::string_view word : {"CURRENT_TIMESTAMP", "CURRENT_USER", "SESSION_USER", "SYSTEM_USER", "USER",
                                            "CURRENT_DATE", "CURRENT_TIME"}) {
            if (Is(word)) {
                ExprPtr call = New(ExprKind::Function);
                call->parts.push_back(UpperCase(Next().word));
                return call;
            }
        }
        if (Is("IDENTITYCOL") || Is("ROWGUIDCOL")) {
            ExprPtr column = New(ExprKind::Column);
            column->parts.push_back("$" + UpperCase(Next().word));
            return column;
        }
        if (Is("IDENTITY") && IsSign("(", 1)) { // a new column of SELECT INTO
            ExprPtr call = New(ExprKind::Function);
            call->parts.emplace_back("IDENTITY");
            Next();
            Next();
            call->type = ParseType();
            while (TakeSign(","))
                call->args.push_back(ParseUnary());
            ExpectSign(")");
            return call;
        }
        const bool isFunction = IsSign("(", 1) && (Is("LEFT") || Is("RIGHT") || Is("COALESCE") || Is("NULLIF") ||
                                                   Is("UPDATE") || Is("IDENTITY") || Is("USER"));
        if (!isFunction)
            Fail();
        std::string name(Next().word);
        return ParseCall({std::move(name)}, line);
    }
    if (IsSign("(", 1) && (Is("CAST") || Is("TRY_CAST") || Is("PARSE") || Is("TRY_PARSE")))
        return ParseCast(Next().word);

    std::vector<std::string> parts{std::string(Next().Word())};
    while (TakeSign(".")) {
        while (TakeSign("."))
            parts.emplace_back();
        if (TakeSign("*")) {
            ExprPtr star = std::make_unique<Expr>(ExprKind::Star, line);
            star->parts = std::move(parts);
            return star;
        }
        parts.push_back(Name());
        if (parts.size() > 5)
            Fail();
    }
    if (IsSign("("))
        return ParseCall(std::move(parts), line);
    ExprPtr column = std::make_unique<Expr>(ExprKind::Column, line);
    column->parts = std::move(parts);
    return column;
}

ExprPtr Parser::ParseCall(std::vector<std::string> name, int line)
{
    Nesting nesting(*this);
    ExprPtr call = std::make_unique<Expr>(ExprKind::Function, line);
    call->parts = std::move(name);
    ExpectSign("(");
    if (!TakeSign(")")) {
        call->distinct = Take("DISTINCT");
        if (!call->distinct)
            Take("ALL");
        do {
            if (IsSign("*") && !call->distinct) {
                call->args.push_back(New(ExprKind::Star));
                Next();
            } else {
                call->args.push_back(ParseExpression());
            }
        } while (TakeSign(","));
        ExpectSign(")");
    }
    if (Is("OVER"))
        ParseOver(*call);
    else if (Is("WITHIN"))
        Refuse("WITHIN GROUP");
    return call;
}

void Parser::ParseOver(Expr &call)
{
    Next();
    ExpectSign("(");
    call.over = std::make_unique<Window>();
    if (Take("PARTITION")) {
        Expect("BY");
        do {
            call.over->partition.push_back(ParseExpression());
        } while (TakeSign(","));
    }
    if (Take("ORDER")) {
        Expect("BY");
        call.over->order = ParseOrderItems();
    }
    if (Is("ROWS") || Is("RANGE")) {
        using Bound = WindowFrame::Bound;
        WindowFrame frame;
        frame.rows = Is("ROWS");
        Next();
        const auto bound = [&](int &count) {
            if (Take("CURRENT")) {
                Expect("ROW");
                return Bound::CurrentRow;
            }
            const bool unbounded = Take("UNBOUNDED");
            if (!unbounded)
                count = static_cast<int>(Integer());
            if (Take("PRECEDING"))
                return unbounded ? Bound::UnboundedPreceding : Bound::Preceding;
            Expect("FOLLOWING");
            return unbounded ? Bound::UnboundedFollowing : Bound::Following;
        };
        if (Take("BETWEEN")) {
            frame.from = bound(frame.fromCount);
            Expect("AND");
            frame.to = bound(frame.toCount);
        } else {
            frame.from = bound(frame.fromCount);
        }
        call.over->frame = frame;
    }
    ExpectSign(")");
}

ExprPtr Parser::ParseCase()
{
    Nesting nesting(*this);
    ExprPtr choice = New(ExprKind::Case);
    Next();
    if (!Is("WHEN")) {
        choice->hasOperand = true;
        choice->args.push_back(ParseExpression());
    }
    if (!Is("WHEN"))
        Fail();
    while (Take("WHEN")) {
        choice->args.push_back(ParseExpression());
        Expect("THEN");
        choice->args.push_back(ParseExpression());
    }
    if (Take("ELSE")) {
        choice->hasElse = true;
        choice->args.push_back(ParseExpression());
    }
    Expect("END");
    return choice;
}

ExprPtr Parser::ParseCast(std::string_view function)
{
    Nesting nesting(*this);
    ExprPtr cast = New(ExprKind::Cast);
    cast->tryCast = function.size() > 4 && (function[0] | 32) == 't';
    const bool isConvert = (function.back() | 32) == 't' &&
                           SameWord(function.substr(function.size() - 7 * (function.size() >= 7)), "CONVERT");
    ExpectSign("(");
    if (isConvert) {
        cast->type = ParseType();
        ExpectSign(",");
        cast->args.push_back(ParseExpression());
        if (TakeSign(","))
            cast->args.push_back(ParseExpression());
    } else {
        cast->args.push_back(ParseExpression());
        Expect("AS");
        cast->type = ParseType();
        if (UpperCase(function).ends_with("PARSE")) {
            // Numbers may have commas between their digits.
            if (const auto type = TypeNamed(cast->type.name); type && type->IsNumber()) {
                ExprPtr plain = New(ExprKind::Function);
                plain->parts = {"REPLACE"};
                plain->args.push_back(std::move(cast->args[0]));
                for (const char *text : {",", ""}) {
                    plain->args.push_back(New(ExprKind::Literal));
                    plain->args.back()->value = Value::Text(text);
                }
                cast->args[0] = std::move(plain);
            }
            if (Take("USING") && !SameWord(ParsePrimary()->value.Bytes(), "en-US"))
                Refuse("A culture other than en-US");
        }
    }
    ExpectSign(")");
    return cast;
}

// CONTAINS(columns, condition), or with a table: CONTAINSTABLE(table, columns, condition, most rows).
ExprPtr Parser::ParseFullText(TableSource *table)
{
    ExprPtr search = New(ExprKind::FullText);
    search->name = UpperCase(Next().word);
    ExpectSign("(");
    if (table) {
        table->name = Object();
        ExpectSign(",");
    }
    if (TakeSign("*")) {
        // all columns of the index
    } else if (TakeSign("(")) {
        do {
            ExprPtr column = ParseSum();
            if (column->kind != ExprKind::Column)
                Fail();
            search->args.push_back(std::move(column));
        } while (TakeSign(","));
        ExpectSign(")");
    } else {
        ExprPtr column = ParseSum();
        if (column->kind != ExprKind::Column && column->kind != ExprKind::Star)
            Fail();
        search->args.push_back(std::move(column));
    }
    ExpectSign(",");
    search->args.push_back(ParseSum());
    while (TakeSign(",")) {
        if (Take("LANGUAGE")) {
            ParseSum();
        } else if (table && !table->most) {
            table->most = ParseSum();
        } else {
            Fail();
        }
    }
    ExpectSign(")");
    return search;
}

std::vector<OrderItem> Parser::ParseOrderItems()
{
    std::vector<OrderItem> items;
    do {
        OrderItem item;
        item.expr = ParseExpression();
        item.descending = Take("DESC");
        if (!item.descending)
            Take("ASC");
        items.push_back(std::move(item));
    } while (TakeSign(","));
    return items;
}

} // namespace korvelsql
