#include "foundation/database/SearchCriteria.h"

#include "foundation/database/SqlText.h"
#include "platform/Exception.h"

#include <QRegularExpression>
#include <QStringList>
#include <map>

namespace
{
QString Number(const QString &text)
{
    const auto number = Decimal::FromText(text);
    if (!number)
        throw Exception("This search compares a number with \"" + text + '"');
    return number->ToString();
}

// What an operator compares with, from "10" or "10@20".
QString Operand(const QString &condition, const QString &value, QString (*literal)(const QString &))
{
    const QString first = literal(value.section('@', 0, 0).trimmed());
    return condition == u"BETWEEN" ? first + " AND " + literal(value.section('@', 1).trimmed()) : first;
}

QString Text(const QString &text)
{
    return Sql("?", text);
}

// "('1','2')" is written anew: what is stored never becomes a part of the statement.
QString Codes(const QString &stored)
{
    static const QRegularExpression quoted("'([^']*)'");
    QStringList codes;
    for (const QRegularExpressionMatch &code : quoted.globalMatch(stored))
        codes << Text(code.captured(1));
    if (codes.isEmpty())
        throw Exception("This search has no codes to choose from: " + stored);
    return '(' + codes.join(", ") + ')';
}

// What a user typed, as it must stand in a pattern.
QString Literally(QString text)
{
    return text.replace('[', "[[]").replace('%', "[%]").replace('_', "[_]");
}

// Documents write McDonald’s and José where people type McDonald's and Jose.
QString Containing(const QString &column, const QString &text)
{
    const QChar apostrophe(0x2019);
    return "REPLACE(" + column + ", " + Text(apostrophe) + ", '''') COLLATE Latin1_General_CI_AI LIKE " +
           Text('%' + Literally(text).replace(apostrophe, '\'') + '%');
}

QString OnDay(const QString &column, const QString &condition, const QString &value)
{
    const auto start = [](const QString &date) { return Text(date.trimmed()); };
    const auto end = [](const QString &date) {
        return Text(date.contains(':') ? date.trimmed() : date.trimmed() + " 23:59:59.997");
    };
    const QString first = value.section('@', 0, 0);
    if (condition == u"=" || condition == u"BETWEEN")
        return column + " BETWEEN " + start(first) + " AND " + end(condition == u"=" ? first : value.section('@', 1));
    const bool afterwards = condition == u"<=" || condition == u">";
    return column + ' ' + condition + ' ' + (afterwards ? end(first) : start(first));
}

QString All(const QStringList &conditions)
{
    return conditions.join(" AND ");
}

// The parts of a combined criterion, each with its own comparison.
QString Comparisons(const TSearchCriterion &criterion)
{
    static const QString combined = "COMBO-";
    const TSearchColumn &of = criterion.Of;
    if (!of.DataType.startsWith(combined, Qt::CaseInsensitive))
        return SearchComparison(of.DataType, of.Column, criterion.Condition, criterion.Value);
    QStringList conditions;
    const QStringList types = of.DataType.mid(combined.size()).split('*');
    for (int part = 0; part < types.size(); ++part) {
        const bool isLast = part == types.size() - 1; // a text may hold a "*" itself
        const auto own = [&](const QString &text) { return text.section('*', part, isLast ? -1 : part).trimmed(); };
        if (!own(criterion.Condition).isEmpty())
            conditions << SearchComparison(types[part], own(of.Column), own(criterion.Condition), own(criterion.Value));
    }
    return All(conditions);
}

// "Does not equal" and "is empty" are said of a record as a whole: it has no such row, whatever else it has or lacks.
// The answer is what its rows are asked instead; nothing for all other conditions.
QString Denied(const TSearchCriterion &criterion)
{
    static const QStringList codes{"IOCODE", "SERVICEAREA"};
    if (criterion.Condition == u"<>" && codes.contains(criterion.Of.DataType, Qt::CaseInsensitive))
        return "=";
    return criterion.Condition == u"IS NULL" ? "IS NOT NULL" : QString();
}

QString Condition(TSearchCriterion criterion, const QString &table, const QString &key)
{
    if (!criterion.Ready.isEmpty())
        return criterion.Ready;
    const QString denied = Denied(criterion);
    if (!denied.isEmpty())
        criterion.Condition = denied;
    QString holds = Comparisons(criterion);
    if (!criterion.Of.Join.isEmpty())
        holds += " AND " + criterion.Of.Join;
    // A list of keys and no EXISTS: the server can begin with it.
    if (!denied.isEmpty())
        return key + " NOT IN (SELECT " + key + " FROM " + criterion.Of.Table + " WHERE " + holds + " AND " + key +
               " IS NOT NULL)";
    return criterion.Of.Table.compare(table, Qt::CaseInsensitive) == 0
               ? holds
               : key + " IN (SELECT " + key + " FROM " + criterion.Of.Table + " WHERE " + holds + ')';
}
} // namespace

QString SearchComparison(const QString &dataType, const QString &column, const QString &condition, const QString &value)
{
    static const QStringList conditions{"BETWEEN", "IN", "=", "LIKE", "<", "<=", ">", ">=", "<>"};
    static const QStringList treeCodes{"SKILLCODE", "DOTCODE", "CREDENTIALCODE", "REQUIREMENTCODE"};
    static const QStringList numbers{"NUMBER", "FLOAT", "MONEY", "YESNO", "PERCENTMATCH"};
    const QString type = dataType.trimmed().toUpper();
    const QString trimmed = "LTRIM(RTRIM(CONVERT(nvarchar(50), " + column + ")))";
    if (condition == u"IS NULL")
        return '(' + column + " IS NULL OR " + trimmed + " = '')";
    if (condition == u"IS NOT NULL")
        return trimmed + " <> ''";
    if (!conditions.contains(condition))
        throw Exception("This search has an unknown condition: \"" + condition + '"');
    if (condition == u"IN")
        return column + " IN " + Codes(value);
    if (type == u"DATETIME")
        return OnDay(column, condition, value);
    if (condition == u"LIKE")
        return treeCodes.contains(type) ? column + " LIKE " + Text(Literally(value.trimmed()) + '%')
                                        : Containing(column, value.trimmed());
    // Scores are stored as text; most are numbers: 62, 95%, 62 words a minute.
    const auto isNumber = [&](int part) { return Decimal::FromText(value.section('@', part, part)).has_value(); };
    if (type == u"TESTSCORE" && isNumber(0) && (condition != u"BETWEEN" || isNumber(1)))
        return "TRY_CONVERT(float, NULLIF(LEFT(" + column + ", PATINDEX('%[^0-9.,]%', " + column +
               " + ' ') - 1), '')) " + condition + ' ' + Operand(condition, value, Number);
    const bool isNumeric = numbers.contains(type);
    const bool isOneText = !isNumeric && condition != u"BETWEEN"; // an e-mail address has an "@" itself
    return column + ' ' + condition + ' ' +
           (isOneText ? Text(value.trimmed()) : Operand(condition, value, isNumeric ? Number : Text));
}

QString SearchCondition(const std::vector<TSearchCriterion> &criteria, const QString &table, const QString &key)
{
    QStringList all;
    std::map<int, QStringList> groups;
    for (const TSearchCriterion &criterion : criteria) {
        const QString condition = Condition(criterion, table, key);
        if (criterion.Group < 1)
            all << condition;
        else
            groups[criterion.Group] << condition;
    }
    for (const auto &[group, alternatives] : groups)
        all << '(' + alternatives.join(" OR ") + ')';
    return All(all);
}
