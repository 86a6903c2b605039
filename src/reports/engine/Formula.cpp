#include "reports/engine/Formula.h"

#include "foundation/database/SqlText.h"

#include <algorithm>

struct Formula::Node {
    enum Kind { Constant, Field, Operator, Function };
    Kind What = Constant;
    Value Fixed;  // of constants
    QString Name; // fields: as written, operators and functions: in upper case
    int Id = 0;   // of fields
    Value::Kind Type = Value::Text;
    std::vector<std::shared_ptr<const Node>> Parts;
};

namespace
{
using Node = Formula::Node;
using NodePointer = std::shared_ptr<const Node>;

struct Token {
    enum Kind { End, Name, Braced, Letters, Figure, Sign };
    Kind What = End;
    QString Text;
};

std::vector<Token> Tokens(const QString &text)
{
    std::vector<Token> tokens;
    const auto at = [&](qsizetype i) { return i < text.size() ? text[i] : QChar(); };
    const auto letter = [](QChar c) { return c.isLetterOrNumber() || c == u'_' || c == u'#'; };
    for (qsizetype i = 0; i < text.size();) {
        const QChar c = text[i];
        if (c.isSpace()) {
            ++i;
        } else if (c == u'\'' || c == u'"') {
            QString letters;
            for (++i;; ++i) {
                if (i >= text.size())
                    throw EReportError(QString("a text has no closing %1").arg(c));
                if (text[i] == c && at(++i) != c)
                    break;
                letters += text[i];
            }
            tokens.push_back({Token::Letters, letters});
        } else if (c == u'{') {
            const qsizetype end = text.indexOf(u'}', i);
            if (end < 0)
                throw EReportError("a field has no closing }");
            tokens.push_back({Token::Braced, text.mid(i + 1, end - i - 1).trimmed()});
            i = end + 1;
        } else if (c.isDigit() || (c == u'.' && at(i + 1).isDigit())) {
            const qsizetype from = i;
            while (at(i).isDigit() || at(i) == u'.')
                ++i;
            tokens.push_back({Token::Figure, text.mid(from, i - from)});
        } else if (letter(c)) {
            const qsizetype from = i;
            while (letter(at(i)) || (at(i) == u'.' && letter(at(i + 1))))
                ++i;
            tokens.push_back({Token::Name, text.mid(from, i - from)});
        } else {
            static const QStringList pairs = {"<>", "<=", ">=", ":="};
            const QString pair = text.mid(i, 2);
            tokens.push_back({Token::Sign, pairs.contains(pair) ? pair : QString(c)});
            i += tokens.back().Text.size();
        }
    }
    tokens.push_back({});
    return tokens;
}

constexpr const char *Functions[] = {"ISNULL", "IF", "SUM", "COUNT", "WORDS", "UPPER", "TRIM", "ABS"};

class Parser
{
public:
    Parser(std::vector<Token> tokens, const FormulaNames *names) : FTokens(std::move(tokens)), FNames(names)
    {
        constexpr int most = 400; // each may lie within all others; lists may be as long as they like
        const auto isLink = [](const Token &token) {
            return token.What == Token::Sign ? !QStringLiteral("[],)").contains(token.Text)
                                             : token.What == Token::Name && token.Text.size() <= 3;
        };
        if (std::ranges::count_if(FTokens, isLink) > most)
            throw EReportError("this is too long");
    }

    NodePointer All()
    {
        NodePointer all = Binary(0);
        if (Next().What != Token::End)
            throw EReportError(QString("\"%1\" is not expected here").arg(Next().Text));
        return all;
    }
    NodePointer Part() { return Binary(0); }
    const Token &Next() const { return FTokens[FPlace]; }
    Token Take() { return FTokens[std::min(FPlace++, FTokens.size() - 1)]; }
    bool Takes(const char *sign)
    {
        const Token &next = Next();
        const bool fits = (next.What == Token::Sign || next.What == Token::Name) &&
                          next.Text.compare(QLatin1StringView(sign), Qt::CaseInsensitive) == 0;
        FPlace += fits;
        return fits;
    }
    void Needs(const char *sign)
    {
        if (!Takes(sign))
            throw EReportError(Next().What == Token::End
                                   ? QString("\"%1\" is missing at the end").arg(sign)
                                   : QString("\"%1\" is missing before \"%2\"").arg(sign, Next().Text));
    }

private:
    static NodePointer Make(const QString &name, std::vector<NodePointer> parts, Value::Kind type,
                            Node::Kind what = Node::Operator)
    {
        auto node = std::make_shared<Node>();
        node->What = what;
        node->Name = name;
        node->Parts = std::move(parts);
        node->Type = type;
        return node;
    }
    static NodePointer Constant(const Value &value)
    {
        auto node = std::make_shared<Node>();
        node->Fixed = value;
        node->Type = value.What;
        return node;
    }

    NodePointer Binary(int level)
    {
        static const std::vector<std::vector<const char *>> levels = {
            {"OR"}, {"AND"}, {"NOT"}, {"=", "<>", "<=", ">=", "<", ">", "IN"}, {"&"}, {"+", "-"}, {"*", "/"}};
        if (level == int(levels.size()))
            return Single();
        if (level == 2) {
            if (Takes("NOT"))
                return Make("NOT", {Binary(level)}, Value::YesNo);
            return Binary(level + 1);
        }
        NodePointer left = Binary(level + 1);
        for (;;) {
            const auto &signs = levels[size_t(level)];
            const auto sign = std::find_if(signs.begin(), signs.end(), [&](const char *s) { return Takes(s); });
            if (sign == signs.end())
                return left;
            const QString name = *sign;
            if (name == "IN") {
                std::vector<NodePointer> parts = {left};
                Needs("[");
                while (!Takes("]")) {
                    parts.push_back(Binary(4));
                    if (!Takes(",")) {
                        Needs("]");
                        break;
                    }
                }
                left = Make(name, parts, Value::YesNo);
                continue;
            }
            const NodePointer right = Binary(level + 1);
            Value::Kind type = Value::YesNo;
            if (level == 4)
                type = Value::Text;
            else if (level > 4)
                type = left->Type == Value::Moment && right->Type != Value::Moment ? Value::Moment
                       : left->Type == Value::Text && name == "+"                  ? Value::Text
                       : left->Type == Value::Money || right->Type == Value::Money ? Value::Money
                                                                                   : Value::Number;
            left = Make(name, {left, right}, type);
        }
    }

    NodePointer Single()
    {
        if (Takes("-"))
            return Make("-", {Constant(Value(Decimal(0))), Single()}, Value::Number);
        if (Takes("(")) {
            NodePointer inner = Binary(0);
            Needs(")");
            return inner;
        }
        const Token token = Take();
        switch (token.What) {
        case Token::Letters:
            return Constant(Value(token.Text));
        case Token::Figure:
            return Constant(Value::Read(token.Text, Value::Number));
        case Token::Braced:
            return Field(token.Text);
        case Token::Name:
            if (token.Text.compare("true", Qt::CaseInsensitive) == 0)
                return Constant(Value(true));
            if (token.Text.compare("false", Qt::CaseInsensitive) == 0)
                return Constant(Value(false));
            return Next().What == Token::Sign && Next().Text == "(" ? Function(token.Text) : Field(token.Text);
        default:
            throw EReportError(token.What == Token::End ? QString("something is missing at the end")
                                                        : QString("\"%1\" is not expected here").arg(token.Text));
        }
    }

    NodePointer Function(const QString &written)
    {
        const QString name = written.toUpper();
        if (std::find(std::begin(Functions), std::end(Functions), name) == std::end(Functions))
            throw EReportError(QString("there is no function \"%1\"").arg(written));
        Needs("(");
        std::vector<NodePointer> parts;
        while (!Takes(")")) {
            parts.push_back(Binary(0));
            if (!Takes(",")) {
                Needs(")");
                break;
            }
        }
        const size_t wanted = name == "IF" ? 3 : 1;
        if (parts.size() != wanted && !(name == "COUNT" && parts.empty()))
            throw EReportError(QString("%1 takes %2").arg(written, wanted == 1 ? "one value" : "three values"));
        const Value::Kind type = name == "ISNULL"                 ? Value::YesNo
                                 : name == "COUNT"                ? Value::Number
                                 : name == "IF"                   ? parts[1]->Type
                                 : name == "SUM" || name == "ABS" ? parts[0]->Type
                                                                  : Value::Text;
        return Make(name, parts, type, Node::Function);
    }

    NodePointer Field(const QString &name)
    {
        auto node = std::make_shared<Node>();
        node->What = Node::Field;
        node->Name = name;
        if (FNames) {
            const auto found = FNames->Find(name);
            if (!found)
                throw EReportError(QString("there is no \"%1\"").arg(name) + Proposal(name, FNames->All()));
            node->Id = found->Id;
            node->Type = found->Kind;
        }
        return node;
    }

    std::vector<Token> FTokens;
    size_t FPlace = 0;
    const FormulaNames *FNames;
};

// -1, 0 or 1; nothing when a value is missing.
std::optional<int> Compare(const Value &a, const Value &b)
{
    if (a.IsMissing() || b.IsMissing())
        return {};
    const auto order = [](auto x, auto y) { return x < y ? -1 : y < x ? 1 : 0; };
    if (a.What == Value::Moment || b.What == Value::Moment) {
        const auto moment = [](const Value &v) {
            return v.What == Value::Moment ? v : Value::Read(WriteValue(v), Value::Moment);
        };
        return order(moment(a).When, moment(b).When);
    }
    if (a.IsFigure() || b.IsFigure()) {
        const auto figure = [](const Value &v) {
            return v.IsFigure() ? std::optional(v.Figure) : Decimal::FromText(v.Letters.trimmed());
        };
        const auto x = figure(a), y = figure(b);
        if (x && y)
            return order(*x, *y);
    }
    const auto text = [](const Value &v) { // as the database compares: blanks at the end don't count, nor does the case
        QString t = WriteValue(v);
        while (t.endsWith(u' '))
            t.chop(1);
        return t;
    };
    return order(text(a).compare(text(b), Qt::CaseInsensitive), 0);
}

Value Reckon(const Node &node, const FormulaScope &scope);

Value Arithmetic(const Node &node, const Value &a, const Value &b)
{
    if (a.IsMissing() || b.IsMissing())
        return {};
    const QChar sign = node.Name[0];
    if (sign == u'&' || (sign == u'+' && a.What == Value::Text))
        return Value(WriteValue(a) + WriteValue(b));
    if (a.What == Value::Moment) {
        if (b.What == Value::Moment && sign == u'-')
            return Value(Decimal(b.When.Date().daysTo(a.When.Date())));
        if (b.IsFigure() && (sign == u'+' || sign == u'-')) {
            const qint64 days = qint64(b.Figure.ToDouble());
            return Value(a.When.AddDays(sign == u'+' ? days : -days));
        }
    }
    if (!a.IsFigure() || !b.IsFigure())
        throw EReportError(QString("\"%1\" can't be calculated with \"%2\"").arg(WriteValue(a), WriteValue(b)));
    const Value::Kind kind = a.What == Value::Money || b.What == Value::Money ? Value::Money : Value::Number;
    switch (sign.unicode()) {
    case '+':
        return {a.Figure + b.Figure, kind};
    case '-':
        return {a.Figure - b.Figure, kind};
    case '*':
        return {a.Figure * b.Figure, kind};
    default:
        return b.Figure.IsZero() ? Value() : Value(a.Figure / b.Figure, kind);
    }
}

Value Call(const Node &node, const FormulaScope &scope)
{
    if (node.Name == "SUM" || node.Name == "COUNT") {
        Decimal sum;
        Value::Kind kind = Value::Number;
        scope.EachRow([&](const FormulaScope &row) {
            const Value value = node.Parts.empty() ? Value(true) : Reckon(*node.Parts[0], row);
            if (value.IsMissing())
                return;
            sum = sum + (node.Name == "COUNT" ? Decimal(1) : value.Figure);
            if (node.Name == "SUM" && value.What == Value::Money)
                kind = Value::Money;
        });
        return {sum, kind};
    }
    const Value first = Reckon(*node.Parts[0], scope);
    if (node.Name == "ISNULL")
        return Value(first.IsMissing());
    if (node.Name == "IF")
        return Reckon(*node.Parts[first.IsTrue() ? 1 : 2], scope);
    if (first.IsMissing())
        return {};
    if (node.Name == "WORDS")
        return Value(AmountInWords(first.Figure));
    if (node.Name == "ABS")
        return {first.Figure.Abs(), first.What};
    return Value(node.Name == "UPPER" ? WriteValue(first).toUpper() : WriteValue(first).trimmed());
}

Value Reckon(const Node &node, const FormulaScope &scope)
{
    switch (node.What) {
    case Node::Constant:
        return node.Fixed;
    case Node::Field:
        return scope.Get(node.Id);
    case Node::Function:
        return Call(node, scope);
    case Node::Operator:
        break;
    }
    const Value a = Reckon(*node.Parts[0], scope);
    if (node.Name == "NOT")
        return a.IsMissing() ? a : Value(!a.IsTrue());
    if (node.Name == "AND" || node.Name == "OR") {
        const bool decides = node.Name == "OR"; // one side alone may decide, whatever the other is
        if (!a.IsMissing() && a.IsTrue() == decides)
            return Value(decides);
        const Value b = Reckon(*node.Parts[1], scope);
        if (!b.IsMissing() && b.IsTrue() == decides)
            return Value(decides);
        return a.IsMissing() || b.IsMissing() ? Value() : Value(!decides);
    }
    if (node.Name == "IN") {
        bool missing = a.IsMissing();
        for (size_t i = 1; i < node.Parts.size() && !a.IsMissing(); ++i) {
            const auto order = Compare(a, Reckon(*node.Parts[i], scope));
            if (order == 0)
                return Value(true);
            missing = missing || !order;
        }
        return missing ? Value() : Value(false);
    }
    const Value b = Reckon(*node.Parts[1], scope);
    const QChar sign = node.Name[0];
    if (sign != u'=' && sign != u'<' && sign != u'>')
        return Arithmetic(node, a, b);
    const auto order = Compare(a, b);
    if (!order)
        return {};
    return Value(node.Name == "="    ? *order == 0
                 : node.Name == "<>" ? *order != 0
                 : node.Name == "<"  ? *order < 0
                 : node.Name == ">"  ? *order > 0
                 : node.Name == "<=" ? *order <= 0
                                     : *order >= 0);
}

QString Written(const Node &node, const QMap<QString, Value> &known)
{
    switch (node.What) {
    case Node::Constant:
        return ValueToSql(node.Fixed);
    case Node::Field: // the table in front of it says nothing: there is one only
        if (const auto value = known.find(node.Name.toLower()); value != known.end())
            return ValueToSql(*value);
        return SqlName(node.Name.section(u'.', -1)).Text();
    case Node::Function:
        if (node.Name == "ISNULL")
            return u'(' + Written(*node.Parts[0], known) + QStringLiteral(" IS NULL)");
        if (node.Name == "UPPER" || node.Name == "ABS")
            return node.Name + u'(' + Written(*node.Parts[0], known) + u')';
        throw EReportError(QString("%1 can't be used in a selection").arg(node.Name));
    case Node::Operator:
        break;
    }
    if (node.Name == "NOT")
        return QStringLiteral("(NOT ") + Written(*node.Parts[0], known) + u')';
    if (node.Name == "IN") {
        if (node.Parts.size() == 1)
            return QStringLiteral("(1 = 0)");
        QStringList values;
        for (size_t i = 1; i < node.Parts.size(); ++i)
            values << Written(*node.Parts[i], known);
        return u'(' + Written(*node.Parts[0], known) + QStringLiteral(" IN (") + values.join(u',') +
               QStringLiteral("))");
    }
    const QString sign = node.Name == "&" ? QStringLiteral("+") : node.Name;
    return u'(' + Written(*node.Parts[0], known) + u' ' + sign + u' ' + Written(*node.Parts[1], known) + u')';
}

void Collect(const Node &node, QStringList &fields)
{
    if (node.What == Node::Field)
        fields << node.Name;
    for (const NodePointer &part : node.Parts)
        Collect(*part, fields);
}

int Distance(const QString &a, const QString &b)
{
    std::vector<int> row(size_t(b.size() + 1));
    for (size_t i = 0; i < row.size(); ++i)
        row[i] = int(i);
    for (qsizetype i = 1; i <= a.size(); ++i) {
        int corner = std::exchange(row[0], int(i));
        for (qsizetype j = 1; j <= b.size(); ++j) {
            const int changed = corner + (a[i - 1] != b[j - 1]);
            corner = row[size_t(j)];
            row[size_t(j)] = std::min({changed, corner + 1, row[size_t(j - 1)] + 1});
        }
    }
    return row.back();
}
} // namespace

QString ValueToSql(const Value &value)
{
    switch (value.What) {
    case Value::Missing:
        return QStringLiteral("NULL");
    case Value::Text:
        return SqlValue(value.Letters).Text();
    case Value::Moment:
        return SqlValue(value.When).Text();
    default:
        return value.Figure.ToString();
    }
}

Formula::Formula(const QString &text, const FormulaNames *names)
{
    if (!text.trimmed().isEmpty())
        FRoot = Parser(Tokens(text), names).All();
}

Value Formula::Evaluate(const FormulaScope &scope) const
{
    return FRoot ? Reckon(*FRoot, scope) : Value();
}

Value::Kind Formula::Kind() const
{
    return FRoot ? FRoot->Type : Value::Missing;
}

QString Formula::ToSql(const QMap<QString, Value> &known) const
{
    return FRoot ? Written(*FRoot, known) : QString();
}

QStringList Formula::Fields() const
{
    QStringList fields;
    if (FRoot)
        Collect(*FRoot, fields);
    return fields;
}

TextPattern::TextPattern(const QString &text, const FormulaNames &names)
{
    for (qsizetype from = 0; from < text.size();) {
        const qsizetype open = text.indexOf(u'{', from);
        if (open != from)
            FPieces.push_back({text.mid(from, open < 0 ? -1 : open - from), {}, {}});
        if (open < 0)
            break;
        // Its end, and the colon before its format, are not those inside a quoted text.
        qsizetype end = open + 1, colon = -1;
        for (QChar quote; end < text.size() && (!quote.isNull() || text[end] != u'}'); ++end) {
            const QChar c = text[end];
            if (!quote.isNull())
                quote = c == quote ? QChar() : quote;
            else if (colon < 0 && (c == u'\'' || c == u'"'))
                quote = c;
            else if (c == u':' && colon < 0)
                colon = end;
        }
        if (end >= text.size())
            throw EReportError("a field has no closing }");
        const qsizetype stop = colon < 0 ? end : colon;
        FPieces.push_back({{},
                           Formula(text.mid(open + 1, stop - open - 1), &names),
                           colon < 0 ? QString() : text.mid(colon + 1, end - colon - 1)});
        if (FPieces.back().Reckoned.IsEmpty())
            throw EReportError("there is nothing between { and }");
        from = end + 1;
    }
}

QString TextPattern::Write(const FormulaScope &scope, Format format) const
{
    QString text;
    for (const Piece &piece : FPieces) {
        if (piece.Reckoned.IsEmpty()) {
            text += piece.Letters;
            continue;
        }
        const Value value = piece.Reckoned.Evaluate(scope);
        text += piece.Mask.isEmpty() ? WriteValue(value, format) : WriteValue(value, piece.Mask);
    }
    return text;
}

const Formula *TextPattern::Alone() const
{
    return FPieces.size() == 1 && !FPieces[0].Reckoned.IsEmpty() ? &FPieces[0].Reckoned : nullptr;
}

QMap<QString, Value> ReadAssignments(const QString &text)
{
    struct : FormulaScope {
        Value Get(int) const override { return {}; }
        void EachRow(const std::function<void(const FormulaScope &)> &) const override {}
    } nothing;
    QMap<QString, Value> values;
    std::vector<Token> statement;
    for (const Token &token : Tokens(text)) {
        const bool ends = token.What == Token::End || (token.What == Token::Sign && token.Text == ";");
        if (!ends) {
            statement.push_back(token);
            continue;
        }
        // [Global|Shared|Local] [type] name := value
        const auto sign = std::find_if(statement.begin(), statement.end(),
                                       [](const Token &t) { return t.What == Token::Sign && t.Text == ":="; });
        if (sign != statement.end() && sign != statement.begin()) {
            std::vector<Token> value(sign + 1, statement.end());
            value.push_back({});
            struct : FormulaNames {
                std::optional<Name> Find(const QString &) const override { return {}; }
                QStringList All() const override { return {}; }
            } none;
            const NodePointer root = Parser(std::move(value), &none).All();
            const Value read = Reckon(*root, nothing);
            values[(sign - 1)->Text.toLower()] = read.What == Value::Text && read.Letters.isEmpty() ? Value() : read;
        }
        statement.clear();
    }
    return values;
}

QString Proposal(const QString &wrong, const QStringList &known)
{
    QString best;
    int least = std::max(2, int(wrong.size() / 3)) + 1;
    for (const QString &name : known)
        if (const int distance = Distance(wrong.toLower(), name.toLower()); distance < least) {
            least = distance;
            best = name;
        }
    return best.isEmpty() ? QString() : QString("; did you mean \"%1\"?").arg(best);
}
