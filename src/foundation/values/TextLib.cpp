#include "foundation/values/TextLib.h"

#include <QRegularExpression>

#include <algorithm>
#include <cmath>

namespace
{
bool IsDigit(QChar c)
{
    return c >= u'0' && c <= u'9';
}

bool IsLetter(QChar c)
{
    return (c >= u'A' && c <= u'Z') || (c >= u'a' && c <= u'z');
}

QString KeepIf(const QString &text, bool (*wanted)(QChar))
{
    QString kept;
    std::copy_if(text.begin(), text.end(), std::back_inserter(kept), wanted);
    return kept;
}

QString LeftTrimmed(const QString &text)
{
    const auto first = std::find_if_not(text.begin(), text.end(), [](QChar c) { return c.isSpace(); });
    return text.mid(first - text.begin());
}

// The digits behind "$", "x" or "0x" when the text is a hexadecimal number.
QString HexadecimalDigits(const QString &text)
{
    for (const char *prefix : {"$", "x", "0x"})
        if (text.startsWith(QLatin1String(prefix), Qt::CaseInsensitive))
            return text.mid(qsizetype(qstrlen(prefix)));
    return {};
}

} // namespace

int JexStrToInt(const QString &text)
{
    const QString trimmed = text.trimmed();
    const bool negative = trimmed.startsWith(u'-');
    const QString number = trimmed.mid(negative || trimmed.startsWith(u'+') ? 1 : 0);
    bool isNumber = false;
    qlonglong value = HexadecimalDigits(number).toUInt(&isNumber, 16);
    if (!isNumber) {
        const auto end = std::find_if_not(number.begin(), number.end(), IsDigit);
        value = number.left(end - number.begin()).toLongLong();
    }
    if (negative)
        value = -value;
    return value == int(value) ? int(value) : 0;
}

QString JexIntToStr(int value)
{
    return QString::number(value);
}

double StrToFloatDef(const QString &text, double byDefault)
{
    bool isNumber = false;
    const double value = text.trimmed().toDouble(&isNumber);
    return isNumber && std::isfinite(value) ? value : byDefault;
}

double JexStrToFloat(const QString &text)
{
    QString number = text.trimmed();
    number.remove(u',').remove(u'$');
    if (number.startsWith(u'(')) {
        number[0] = u'-';
        number.remove(u')');
    }
    return StrToFloatDef(number, 0);
}

bool TFYNtoBoolean(const QString &text)
{
    return text.startsWith(u'Y', Qt::CaseInsensitive) || text.startsWith(u'T', Qt::CaseInsensitive);
}

QString AccountText(const QString &text, bool allowNulls)
{
    if (text.trimmed().isEmpty())
        return allowNulls ? QStringLiteral("NULL") : QStringLiteral("0");
    return JexIntToStr(JexStrToInt(GetFirstToken(text.trimmed(), QStringLiteral(" "))));
}

// SQL Server joins two lines of a text when the first one ends with a backslash, as a folder's name may: both are
// written twice then, and one of each stays.
static QString Escaped(QString text)
{
    static const QRegularExpression joined(QStringLiteral(R"(\\(\r?\n))"));
    text.replace(u'\'', QLatin1String("''"));
    return text.contains(u'\\') ? text.replace(joined, QStringLiteral(R"(\\\1\1)")) : text;
}

QString dquote(const QString &text)
{
    return Escaped(text.trimmed());
}

QString NULLorQuotedStr(const QString &text, bool trim, const QString &nullValue)
{
    const QString trimmed = text.trimmed();
    return trimmed.isEmpty() ? nullValue : QuotedStr(trim ? trimmed : text);
}

QString QuotedStr(const QString &text)
{
    // Without the N a server knows the letters of its own code page alone.
    const bool isPlain = std::all_of(text.begin(), text.end(), [](QChar c) { return c.unicode() < 128; });
    return QLatin1StringView(isPlain ? "'" : "N'") + Escaped(text) + u'\'';
}

QString Unquoted(const QString &literal)
{
    const int start = literal.startsWith(u'N') ? 2 : 1;
    if (literal.size() <= start || literal[start - 1] != u'\'' || !literal.endsWith(u'\''))
        return literal;
    return literal.mid(start, literal.size() - start - 1).replace(QLatin1String("''"), QLatin1String("'"));
}

QString ReQuote(const QString &text)
{
    return text.trimmed().replace(QLatin1String("''"), QLatin1String("'"));
}

QString BuildSQLInList(const QStringList &items)
{
    QString list;
    for (const QString &item : items)
        list += QuotedStr(item.trimmed()) + u',';
    return RemoveLastComma(list);
}

QStringList BuildSQLInLists(const QStringList &items)
{
    constexpr qsizetype atOnce = 2000;
    QStringList lists;
    for (qsizetype first = 0; first < items.size(); first += atOnce)
        lists << BuildSQLInList(items.mid(first, atOnce));
    return lists;
}

QString GetToken(QString &text, const QString &delimiter)
{
    const qsizetype end = text.indexOf(delimiter);
    const QString token = (end < 0 ? text : text.left(end)).trimmed();
    text = end < 0 ? QString() : text.mid(end + delimiter.size());
    if (delimiter == u" ")
        text = LeftTrimmed(text);
    return token;
}

QString GetTabToken(QString &text)
{
    return GetToken(text, QStringLiteral("\t"));
}

QString GetSemicolonToken(QString &text)
{
    return GetToken(text, QStringLiteral(";"));
}

QString GetFirstToken(const QString &text, const QString &delimiter)
{
    QString rest = text;
    return GetToken(rest, delimiter);
}

QString GetLastToken(const QString &text, QChar delimiter)
{
    QString searched = text;
    if (delimiter == u' ')
        while (searched.endsWith(u' '))
            searched.chop(1);
    return searched.mid(searched.lastIndexOf(delimiter) + 1);
}

QString GetBracketedValue(const QString &text, QChar left, QChar right)
{
    const QString trimmed = text.trimmed();
    const qsizetype start = trimmed.lastIndexOf(left);
    if (start < 0 || left == right)
        return {};
    const qsizetype end = trimmed.indexOf(right, start);
    return trimmed.mid(start + 1, end < 0 ? -1 : end - start - 1);
}

QString GetCode(const QString &text)
{
    return GetFirstToken(text, QStringLiteral("-"));
}

QString ZapCharacter(const QString &text, QChar character)
{
    QString rest = text;
    return rest.remove(character);
}

QByteArray PlainLetters(const QString &text)
{
    static const QString others = QStringLiteral(
        "\u0141\u0142\u00d8\u00f8\u0110\u0111\u00d0\u00f0\u00c6\u00e6\u0152\u0153\u00df\u00de\u00fe\u0131"
        "\u2018\u2019\u02bb\u02bc\u2013\u2014\u201c\u201d");
    static constexpr char Plain[] = "LlOoDdDdAaOosTti''''--\"\"";
    QByteArray plain;
    for (const QChar letter : text) {
        const QChar base =
            letter.unicode() < 0x80 ? letter : QString(letter).normalized(QString::NormalizationForm_KD)[0];
        const qsizetype other = others.indexOf(letter);
        plain += base.unicode() < 0x80 ? base.toLatin1() : other >= 0 ? Plain[other] : '?';
    }
    return plain;
}

QString DigitsOnly(const QString &text)
{
    return KeepIf(text, IsDigit);
}

QString NoAmpersand(const QString &caption)
{
    return ZapCharacter(caption, u'&').trimmed();
}

QString DoubleAmpersand(const QString &text, const QString &pattern)
{
    QString doubled = pattern;
    doubled.replace(u'&', QLatin1String("&&"));
    return TranslateStr(text, pattern, doubled).replace(QLatin1String("&&&&"), QLatin1String("&&"));
}

QString RemoveLastComma(const QString &text)
{
    const qsizetype comma = text.lastIndexOf(u',');
    return comma < 0 ? text : text.left(comma) + u' ';
}

QString TranslateStr(const QString &text, const QString &pattern, const QString &replacement)
{
    QString translated = text;
    return pattern.isEmpty() ? text : translated.replace(pattern, replacement, Qt::CaseInsensitive);
}

int CharCount(const QString &text, QChar character, bool ignoreCase)
{
    return int(text.count(character, ignoreCase ? Qt::CaseInsensitive : Qt::CaseSensitive));
}

QString RepeatChar(QChar character, int count)
{
    return QString(std::max(count, 0), character);
}

QString Pad(const QString &text, int width, QChar fill)
{
    return text.leftJustified(std::max(width, 0), fill, true);
}

QString LeftPad(const QString &text, int width, QChar fill)
{
    return Right(text, width).rightJustified(std::max(width, 0), fill);
}

QString RightPad(const QString &text, int width, QChar fill)
{
    return Pad(text, width, fill);
}

QString Right(const QString &text, int count)
{
    return text.right(std::max(count, 0));
}

int IntegerBound(int low, int value, int high)
{
    return value < low ? low : value > high ? high : value;
}

QString Pluralize(const QString &singular, const QString &plural, bool append, int count)
{
    if (count == 1 || count < 0)
        return singular;
    return append ? singular + plural : plural;
}

QString WordWrap(const QString &text, int width)
{
    QString rest = text;
    QString wrapped;
    width = std::max(width, 1);
    while (!rest.left(width).trimmed().isEmpty()) {
        if (rest.size() <= width)
            return wrapped + rest.trimmed();
        const qsizetype blank = rest.left(width).lastIndexOf(u' ');
        const qsizetype length = blank < 0 ? width : blank + 1;
        const QString line = rest.left(length).trimmed();
        if (!line.isEmpty())
            wrapped += line + u'\r';
        rest.remove(0, length);
    }
    return wrapped;
}

bool IsNumeric(const QString &text)
{
    return !text.isEmpty() && std::all_of(text.begin(), text.end(),
                                          [](QChar c) { return IsDigit(c) || c == u'+' || c == u'-' || c == u'.'; });
}

bool IsInteger(const QString &text)
{
    bool fits = false;
    text.toInt(&fits);
    return fits && std::all_of(text.begin(), text.end(), IsDigit);
}

bool IsAlphaNumeric(const QString &text)
{
    const QString trimmed = text.trimmed();
    return std::all_of(trimmed.begin(), trimmed.end(), [](QChar c) { return IsDigit(c) || IsLetter(c); });
}

bool IsAlpha(const QString &text)
{
    const QString trimmed = text.trimmed();
    return std::all_of(trimmed.begin(), trimmed.end(), IsLetter);
}

bool ContainsLetter(const QString &text)
{
    return std::any_of(text.begin(), text.end(), IsLetter);
}

bool StringBeginsWith(const QString &text, const QString &prefix, int *next)
{
    const bool begins = text.startsWith(prefix, Qt::CaseInsensitive);
    if (next)
        *next = begins ? int(prefix.size()) : 0;
    return begins;
}

bool SubStringsSame(const QString &text1, const QString &text2, int count, int start1, int start2)
{
    if (text1.isEmpty() || text2.isEmpty())
        return text1.isEmpty() && text2.isEmpty();
    const QString part1 = text1.mid(IntegerBound(1, start1, int(text1.size())) - 1, std::max(count, 0));
    const QString part2 = text2.mid(IntegerBound(1, start2, int(text2.size())) - 1, std::max(count, 0));
    return !part1.isEmpty() && part1 == part2;
}

bool StringInArray(const QString &text, const QStringList &array)
{
    return array.contains(text, Qt::CaseInsensitive);
}

QString CommaDelimitedItems(const QStringList &list, bool addBlank)
{
    return list.join(addBlank ? QLatin1String(", ") : QLatin1String(","));
}

QString ListAsString(const QStringList &list)
{
    return CommaDelimitedItems(list, true);
}

void AddToBeginOfList(const QString &text, QStringList &list, int position, int maximum)
{
    if (text.trimmed().isEmpty())
        return;
    const auto known = std::find_if(list.begin(), list.end(),
                                    [&](const QString &item) { return item.compare(text, Qt::CaseInsensitive) == 0; });
    if (known == list.end())
        list.insert(IntegerBound(0, position, int(list.size())), text);
    else
        list.move(known - list.begin(), IntegerBound(0, position, int(list.size()) - 1));
    list = list.mid(0, std::max(maximum, 0));
}

QString Encrypt(const QString &text, quint32 mask)
{
    constexpr quint32 builtInMask = 0x5C39A6D3; // stored texts depend on it
    if (mask == 0)
        mask = builtInMask;
    QString scrambled = text;
    int shift = 0;
    for (QChar &c : scrambled) {
        c = QChar(char16_t(c.unicode() ^ (((mask >> shift) & 0xFF) | 0x80)));
        shift = shift == 24 ? 1 : shift + 1;
    }
    return scrambled;
}
