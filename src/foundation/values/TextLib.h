#pragma once

#include <QString>
#include <QStringList>

// Plain routines on texts and numbers. Trimmed means without blanks and control characters at both ends.

// Texts to numbers: none of these raises.
int JexStrToInt(const QString &text); // the whole number at the start of the text, also in hexadecimal ("$1F"); else 0
QString JexIntToStr(int value);
double StrToFloatDef(const QString &text, double byDefault);
double JexStrToFloat(const QString &text); // "$1,234.50", "(12)"; 0 when unreadable. Amounts of money: JexStrToCurr
bool TFYNtoBoolean(const QString &text);
QString AccountText(const QString &text, bool allowNulls); // the number at the start; for an empty text "NULL" or "0"

// Booleans as texts.
constexpr const char *TrueFalseString(bool value)
{
    return value ? "True" : "False";
}
constexpr const char *YesNoString(bool value)
{
    return value ? "Yes" : "No";
}
constexpr const char *TrueFalseIntegerString(bool value)
{
    return value ? "1" : "0";
}

// Values for SQL text. Every value that becomes part of a statement passes through one of these.
QString dquote(const QString &text); // trimmed, apostrophes doubled; the caller writes the quotes around it
QString NULLorQuotedStr(const QString &text, bool trim = true, const QString &nullValue = QStringLiteral("NULL"));
QString QuotedStr(const QString &text);
QString Unquoted(const QString &literal); // the text of 'one' or N'one'; anything else as it is
QString ReQuote(const QString &text);
QString BuildSQLInList(const QStringList &items); // "'a','b' "
QStringList
BuildSQLInLists(const QStringList &items); // the same in parts: a server may refuse tens of thousands at once

// Tokens of delimited texts. GetToken takes the token and its delimiter out of the text.
QString GetToken(QString &text, const QString &delimiter);
QString GetTabToken(QString &text);
QString GetSemicolonToken(QString &text);
QString GetFirstToken(const QString &text, const QString &delimiter);
QString GetLastToken(const QString &text, QChar delimiter);
QString GetBracketedValue(const QString &text, QChar left, QChar right); // the last one
QString GetCode(const QString &text);                                    // "OR" of "OR - Oregon"

// Filters and padding.
QString ZapCharacter(const QString &text, QChar character);
QByteArray
PlainLetters(const QString &text); // in ASCII, one for each letter: É is E, Ł is L. For files with fixed places
QString DigitsOnly(const QString &text);
QString NoAmpersand(const QString &caption);
QString DoubleAmpersand(const QString &text, const QString &pattern = QStringLiteral("&"));
QString RemoveLastComma(const QString &text); // a blank takes the place of the last comma and all behind it
QString TranslateStr(const QString &text, const QString &pattern, const QString &replacement); // in any letter case
int CharCount(const QString &text, QChar character, bool ignoreCase = false);
QString RepeatChar(QChar character, int count);
QString Pad(const QString &text, int width, QChar fill = u' ');
QString LeftPad(const QString &text, int width, QChar fill = u' ');  // right-aligned; too long: the last characters
QString RightPad(const QString &text, int width, QChar fill = u' '); // left-aligned; too long: the first characters
QString Right(const QString &text, int count);
int IntegerBound(int low, int value, int high);
QString Pluralize(const QString &singular, const QString &plural, bool append, int count);
QString WordWrap(const QString &text, int width); // lines joined by a carriage return

// Tests.
bool IsNumeric(const QString &text); // digits, "+", "-" and "." only
bool IsInteger(const QString &text);
bool IsAlphaNumeric(const QString &text);
bool IsAlpha(const QString &text);
bool ContainsLetter(const QString &text);
bool StringBeginsWith(const QString &text, const QString &prefix, int *next = nullptr); // next: index behind the prefix
bool SubStringsSame(const QString &text1, const QString &text2, int count, int start1, int start2); // starts from 1
bool StringInArray(const QString &text, const QStringList &array); // in any letter case

// Lists.
QString CommaDelimitedItems(const QStringList &list, bool addBlank);
QString ListAsString(const QStringList &list);
void AddToBeginOfList(const QString &text, QStringList &list, int position, int maximum); // most recent entries

// The light scrambler of stored texts, no cipher. Applied twice it gives the text back.
QString Encrypt(const QString &text, quint32 mask = 0);
