#include "foundation/values/Formats.h"

#include <algorithm>

namespace
{
const char *const MonthNames[] = {"January", "February", "March",     "April",   "May",      "June",
                                  "July",    "August",   "September", "October", "November", "December"};
const char *const DayNames[] = {"Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday", "Sunday"};

// Reads the parts of a date or a time one after the other; blanks may stand before each of them, as in entry masks.
class Scanner
{
public:
    explicit Scanner(const QString &text) : FText(text) {}

    bool AtEnd()
    {
        SkipBlanks();
        return FIndex == FText.size();
    }

    bool Take(const char *word)
    {
        SkipBlanks();
        const QLatin1String expected(word);
        if (!QStringView(FText).mid(FIndex).startsWith(expected, Qt::CaseInsensitive))
            return false;
        FIndex += expected.size();
        return true;
    }

    // The next number of at most five digits; digits tells how many it has.
    std::optional<int> Number(int *digits = nullptr)
    {
        SkipBlanks();
        int value = 0;
        int count = 0;
        for (; FIndex < FText.size() && FText[FIndex] >= u'0' && FText[FIndex] <= u'9'; ++FIndex, ++count) {
            if (count == 5)
                return {};
            value = value * 10 + FText[FIndex].unicode() - u'0';
        }
        if (digits)
            *digits = count;
        return count > 0 ? std::optional(value) : std::nullopt;
    }

private:
    void SkipBlanks()
    {
        while (FIndex < FText.size() && FText[FIndex].isSpace())
            ++FIndex;
    }

    const QString &FText;
    qsizetype FIndex = 0;
};

// "12/27/2026", "12/27", or as spreadsheets and other programs write it: "2026-12-27".
std::optional<QDate> ScanDate(Scanner &scanner)
{
    int digits = 0, year = 0;
    const std::optional<int> first = scanner.Number(&digits);
    const bool yearFirst = digits == 4;
    const char *between = yearFirst ? "-" : "/";
    if (!first || !scanner.Take(between))
        return {};
    const std::optional<int> second = scanner.Number();
    if (!second)
        return {};
    if (yearFirst) {
        const QDate date(*first, *second, scanner.Take(between) ? scanner.Number().value_or(0) : 0);
        return date.isValid() ? std::optional(date) : std::nullopt;
    }
    digits = 0;
    if (scanner.Take("/")) {
        const std::optional<int> written = scanner.Number(&digits);
        if (!written)
            return {};
        year = *written;
    }
    if (digits <= 2) { // only then: asking for the day takes longer than all the rest
        const int thisYear = QDate::currentDate().year(), earliest = thisYear - 49;
        year = digits ? earliest + (year - earliest % 100 + 100) % 100 : thisYear;
    }
    const QDate date(year, *first, *second);
    return date.isValid() && year <= 9999 ? std::optional(date) : std::nullopt;
}

std::optional<QTime> ScanTime(Scanner &scanner)
{
    std::optional<int> hour = scanner.Number();
    std::optional<int> minute = 0;
    std::optional<int> second = 0;
    int milliseconds = 0;
    if (hour && scanner.Take(":"))
        minute = scanner.Number();
    if (minute && scanner.Take(":"))
        second = scanner.Number();
    if (second && scanner.Take(".")) {
        int digits = 0;
        milliseconds = scanner.Number(&digits).value_or(0);
        for (; digits < 3; ++digits)
            milliseconds *= 10;
        for (; digits > 3; --digits)
            milliseconds /= 10;
    }
    if (!hour || !minute || !second)
        return {};
    const bool isAM = scanner.Take("AM") || scanner.Take("A");
    const bool isPM = !isAM && (scanner.Take("PM") || scanner.Take("P"));
    if (isAM || isPM) {
        if (*hour < 1 || *hour > 12)
            return {};
        hour = *hour % 12 + (isPM ? 12 : 0);
    }
    const QTime time(*hour, *minute, *second, milliseconds);
    return time.isValid() ? std::optional(time) : std::nullopt;
}

QString Digits(int value, int width)
{
    return QString::number(value).rightJustified(width, u'0');
}

// The length of the quoted text that begins at the index, its quotes included.
qsizetype QuotedLength(const QString &mask, qsizetype index)
{
    const qsizetype end = mask.indexOf(mask[index], index + 1);
    return (end < 0 ? mask.size() : end + 1) - index;
}

QString QuotedText(const QString &mask, qsizetype index, qsizetype length)
{
    QString text = mask.mid(index + 1, length - 1);
    if (text.endsWith(mask[index]))
        text.chop(1);
    return text;
}

QStringList Sections(const QString &mask)
{
    QStringList sections{QString()};
    for (qsizetype i = 0; i < mask.size(); ++i) {
        if (mask[i] == u';') {
            sections.append(QString());
            continue;
        }
        const qsizetype length = mask[i] == u'"' || mask[i] == u'\'' ? QuotedLength(mask, i) : 1;
        sections.back() += mask.mid(i, length);
        i += length - 1;
    }
    return sections;
}

// One section of a number mask, taken apart.
struct NumberMask {
    int places = 0;      // behind the point
    int fixedPlaces = 0; // of these, how many are always shown
    int positions = 0;   // before the point
    int fixedPositions = 0;
    bool hasThousands = false;

    explicit NumberMask(const QString &mask)
    {
        bool behindPoint = false;
        for (qsizetype i = 0; i < mask.size(); ++i) {
            const QChar c = mask[i];
            if (c == u'"' || c == u'\'') {
                i += QuotedLength(mask, i) - 1;
            } else if (c == u'.') {
                behindPoint = true;
            } else if (c == u',') {
                hasThousands = true;
            } else if (c == u'0' || c == u'#') {
                if (behindPoint) {
                    ++places;
                    if (c == u'0')
                        fixedPlaces = places;
                } else {
                    ++positions;
                    if (c == u'0' || fixedPositions > 0)
                        ++fixedPositions;
                }
            }
        }
    }
};

QString FormatSection(const QString &mask, Decimal size)
{
    const NumberMask shape(mask);
    const QString digits = size.ToString(shape.places);
    QString whole = digits.section(u'.', 0, 0);
    QString fraction = digits.section(u'.', 1);
    if (whole == u"0")
        whole.clear();
    whole = whole.rightJustified(shape.fixedPositions, u'0');
    while (fraction.size() > shape.fixedPlaces && fraction.endsWith(u'0'))
        fraction.chop(1);

    QString text;
    auto appendWhole = [&](int from, int to) { // digits are counted from the point
        for (int position = from; position > to; --position) {
            if (position > whole.size())
                continue;
            text += whole[whole.size() - position];
            if (shape.hasThousands && position > 1 && position % 3 == 1)
                text += u',';
        }
    };
    const int most = std::max(int(whole.size()), shape.positions);
    int position = shape.positions;
    int place = 0;
    bool behindPoint = false;
    for (qsizetype i = 0; i < mask.size(); ++i) {
        const QChar c = mask[i];
        if (c == u'"' || c == u'\'') {
            const qsizetype length = QuotedLength(mask, i);
            text += QuotedText(mask, i, length);
            i += length - 1;
        } else if (c == u'.' && !behindPoint) {
            behindPoint = true;
            if (shape.positions == 0)
                appendWhole(most, 0);
            if (!fraction.isEmpty())
                text += u'.';
        } else if (c == u'0' || c == u'#') {
            if (behindPoint) {
                text += fraction.mid(place++, 1);
            } else {
                appendWhole(position == shape.positions ? most : position, position - 1);
                --position;
            }
        } else if (c != u',') {
            text += c;
        }
    }
    return text;
}

} // namespace

QString DateText(QDate date)
{
    return date.isValid() ? QStringLiteral("%1/%2/%3").arg(date.month()).arg(date.day()).arg(Digits(date.year(), 4))
                          : QString();
}

QString TimeText(QTime time)
{
    return time.isValid() ? FormatDateTime(QStringLiteral("h:nn:ss AM/PM"), {QDate(2000, 1, 1), time}) : QString();
}

QString DateTimeText(const DateTime &when)
{
    if (when.IsNull() || when.Time() == QTime(0, 0))
        return DateText(when.Date());
    return DateText(when.Date()) + u' ' + TimeText(when.Time());
}

std::optional<QDate> ReadDate(const QString &text)
{
    Scanner scanner(text);
    const std::optional<QDate> date = ScanDate(scanner);
    return scanner.AtEnd() ? date : std::nullopt;
}

std::optional<QTime> ReadTime(const QString &text)
{
    Scanner scanner(text);
    const std::optional<QTime> time = ScanTime(scanner);
    return scanner.AtEnd() ? time : std::nullopt;
}

std::optional<DateTime> ReadDateTime(const QString &text)
{
    Scanner scanner(text);
    const std::optional<QDate> date = ScanDate(scanner);
    if (!date)
        return {};
    if (scanner.AtEnd())
        return DateTime(*date);
    const std::optional<QTime> time = ScanTime(scanner);
    return time && scanner.AtEnd() ? std::optional(DateTime(*date, *time)) : std::nullopt;
}

namespace
{
// "am/pm", "ampm" and "a/p" write the half of the day, and hours then count to 12.
struct HalfDayMark {
    QLatin1StringView Mask;
    qsizetype Length; // of each half in a mask that names them
};
constexpr HalfDayMark HalfDayMarks[] = {
    {QLatin1StringView("am/pm"), 2}, {QLatin1StringView("a/p"), 1}, {QLatin1StringView("ampm"), 0}};

// A run of one letter of a mask: "yyyy", "h".
QString DatePart(QStringView letters, const DateTime &when, bool isMinutes, bool hasHalfDays)
{
    const QDate date = when.Date();
    const QTime time = when.Time();
    const int count = int(letters.size()), width = std::min(count, 2);
    const auto numberOrName = [&](int number, const char *name) {
        return count <= 2 ? Digits(number, width) : QString::fromLatin1(name, count == 3 ? 3 : -1);
    };
    if (isMinutes)
        return Digits(time.minute(), width);
    switch (letters[0].toLower().unicode()) {
    case u'h':
        return Digits(hasHalfDays ? (time.hour() + 11) % 12 + 1 : time.hour(), width);
    case u's':
        return Digits(time.second(), width);
    case u'z':
        return Digits(time.msec(), count == 1 ? 1 : 3);
    case u'y':
        return count <= 2 ? Digits(date.year() % 100, 2) : Digits(date.year(), 4);
    case u'm':
        return numberOrName(date.month(), MonthNames[date.month() - 1]);
    case u'd':
        return numberOrName(date.day(), DayNames[date.dayOfWeek() - 1]);
    case u'c':
        return DateTimeText(when);
    default:
        return letters.toString();
    }
}
} // namespace

QString FormatDateTime(const QString &mask, const DateTime &when)
{
    if (when.IsNull())
        return {};
    const bool hasHalfDays = std::ranges::any_of(
        HalfDayMarks, [&](const HalfDayMark &mark) { return mask.contains(mark.Mask, Qt::CaseInsensitive); });
    const bool isMorning = when.Time().hour() < 12;
    QString text;
    bool behindHours = false; // where m means minutes
    for (qsizetype i = 0; i < mask.size();) {
        const QStringView rest = QStringView(mask).mid(i);
        const QChar letter = rest[0].toLower();
        if (letter == u'"' || letter == u'\'') {
            const qsizetype length = QuotedLength(mask, i);
            text += QuotedText(mask, i, length);
            i += length;
            continue;
        }
        const auto mark = std::ranges::find_if(
            HalfDayMarks, [&](const HalfDayMark &each) { return rest.startsWith(each.Mask, Qt::CaseInsensitive); });
        if (mark != std::end(HalfDayMarks)) {
            text += !mark->Length ? QStringView(isMorning ? u"AM" : u"PM")
                                  : rest.mid(isMorning ? 0 : mark->Length + 1, mark->Length);
            i += mark->Mask.size();
            continue;
        }
        qsizetype count = 1;
        while (count < rest.size() && rest[count].toLower() == letter)
            ++count;
        text += DatePart(rest.left(count), when, letter == u'n' || (letter == u'm' && behindHours), hasHalfDays);
        i += count;
        if (letter.isLetter())
            behindHours = letter == u'h';
    }
    return text;
}

QString FormatNumber(const QString &mask, Decimal value)
{
    const QStringList sections = Sections(mask);
    const bool isZero = value.Rounded(NumberMask(sections[0]).places).IsZero();
    if (isZero && !sections.value(2).isEmpty())
        return FormatSection(sections[2], 0);
    if (value.IsNegative() && !isZero)
        return sections.value(1).isEmpty() ? u'-' + FormatSection(sections[0], value.Abs())
                                           : FormatSection(sections[1], value.Abs());
    return FormatSection(sections[0], value.Abs());
}
