#include "employees/import/ResumeText.h"

#include <algorithm>

namespace
{
// ---- Headings

struct Heading {
    QStringList TResumeText::*Lines;
    QRegularExpression Words;
};

QRegularExpression Whole(const char *pattern)
{
    return AnyCase(QRegularExpression::anchoredPattern(QString::fromLatin1(pattern)));
}

const std::vector<Heading> &Headings()
{
    static const std::vector<Heading> headings = {{&TResumeText::Person,
                                                   Whole("(personal|contact) (information|details|data)|contact")},
                                                  {&TResumeText::Work,
                                                   Whole(
                                                       "((relevant|related|professional|work|employment|career|job|additional|previous|prior|past|military|other) )*(experience|history|employment|employers|jobs|background|positions held)")},
                                                  {&TResumeText::Schools,
                                                   Whole(
                                                       "(formal )?education(al)?( background| history)?( (and|&) (training|certifications?|qualifications|skills))?|(academic|school) (background|history|qualifications|record)|schools?|training (and|&) education")},
                                                  {&TResumeText::Skills,
                                                   Whole(
                                                       "((key|core|technical|computer|professional|special|relevant|additional|other|clerical|office|areas of|work|job) )*(skills?|competenc(y|ies)|proficienc(y|ies)|qualifications|expertise|software|strengths|abilities|skills? set)( (and|&) (skills|abilities|strengths|software|qualifications|equipment|tools))?( summary)?|summary of (skills|qualifications)")},
                                                  {&TResumeText::Other, Whole(
                                                                            "((career|professional|executive|personal|job) )*(objective|summary|profile|goals?)|about me|((professional|personal|business) )?references( available (up)?on request)?|awards?( (and|&) honors)?|hono(u)?rs( (and|&) awards)?|activities|(hobbies|interests)( (and|&) (hobbies|interests))?|certifications?|certificates|licenses?( (and|&) certifications?)?|certifications? (and|&) licenses?|languages?|publications|memberships|(professional )?affiliations|volunteer( work| experience)?|community (service|involvement)|training|courses|accomplishments|achievements|projects")}};
    return headings;
}

// "E D U C A T I O N", "** Education: **"
QString PlainHeading(QString line)
{
    static const QRegularExpression spaced("^(\\p{L} ){3,}\\p{L}$"),
        frame("^[\\W_]+|[\\W_]+$", QRegularExpression::UseUnicodePropertiesOption);
    line.remove(frame);
    return spaced.match(line).hasMatch() ? line.remove(u' ') : line.simplified();
}

const Heading *HeadingOf(const QString &text)
{
    if (text.isEmpty() || text.size() > 60)
        return nullptr;
    const auto found =
        std::ranges::find_if(Headings(), [&](const Heading &each) { return each.Words.match(text).hasMatch(); });
    return found == Headings().end() ? nullptr : &*found;
}

QString Cleaned(QString text)
{
    for (const char16_t sign : {u'\r', u'\f', u'\v', u'\u2028', u'\u2029'})
        text.replace(QChar(sign), u'\n');
    return text.replace(QChar(0xa0), u' ').remove(QChar(0xfffc)).remove(QChar(0xfeff)).remove(QChar(0xad));
}

// ---- Dates

constexpr char Month[] =
    "(?:jan(?:uary)?|feb(?:ruary)?|mar(?:ch)?|apr(?:il)?|may|june?|july?|aug(?:ust)?|sept?(?:ember)?|oct(?:ober)?|nov(?:ember)?|dec(?:ember)?)";

// "June 2014", "Jun. 3, 2014", "6/2014", "06/14", "2014-06", "Fall 2014", "2014"
QString DatePattern()
{
    return QString(
               "(?:%1\\b\\.?,?\\s*(?:\\d{1,2},\\s*)?(?:19|20)\\d\\d|(?:0?[1-9]|1[0-2])\\s?[/.]\\s?(?:\\d{1,2}\\s?[/.]\\s?)?(?:(?:19|20)\\d\\d|\\d\\d(?!\\d))|(?:19|20)\\d\\d-(?:0[1-9]|1[0-2])(?!\\d)|(?:(?:spring|summer|fall|autumn|winter)\\s+)?(?:19|20)\\d\\d)")
        .arg(QLatin1String(Month));
}

QString MonthOf(const QString &date)
{
    static const QRegularExpression year("(?:19|20)\\d\\d"), name = AnyCase(QLatin1String(Month)),
                                                             number("^(\\d{1,2})\\s?[/.]"), behind("^\\d{4}-(\\d\\d)"),
                                                             shortYear("(\\d\\d)$");
    QString years = year.match(date).captured();
    if (years.isEmpty()) {
        const QString two = shortYear.match(date).captured();
        years = (two.toInt() < 50 ? "20" : "19") + two;
    }
    if (const QString month = name.match(date).captured().left(3).toLower(); !month.isEmpty())
        return years + QString("-%1").arg(QString("janfebmaraprmayjunjulaugsepoctnovdec").indexOf(month) / 3 + 1, 2, 10,
                                          QChar(u'0'));
    for (const QRegularExpression &pattern : {number, behind})
        if (const QString month = pattern.match(date).captured(1); !month.isEmpty())
            return years + u'-' + month.rightJustified(2, u'0');
    return years + u'-';
}
} // namespace

TResumeText::TResumeText(const QString &text)
{
    QStringList *lines = &Person;
    for (const QString &line : Cleaned(text).split(u'\n')) {
        if (const Heading *heading = HeadingOf(PlainHeading(line))) {
            lines = &(this->*heading->Lines);
            *lines << QString();
            continue;
        }
        // "Skills: typing, filing"
        const qsizetype colon = line.indexOf(u':');
        if (const Heading *heading = colon > 0 ? HeadingOf(PlainHeading(line.left(colon))) : nullptr;
            heading && heading->Lines != &TResumeText::Person &&
            !(heading->Lines == &TResumeText::Other && lines == &Skills)) { // "Languages: COBOL" is one

            lines = &(this->*heading->Lines);
            *lines << QString() << line.mid(colon + 1).trimmed();
            continue;
        }
        *lines << line.trimmed();
    }
}

TTimeSpan FindTimeSpan(const QString &line, bool alsoOneDate)
{
    static const QRegularExpression span =
        AnyCase(("\\(?(?<!\\d)(?:(?<from>" + DatePattern() +
                 ")\\s*(?:-|\u2013|\u2014|\\bto\\b|\\bthrough\\b|\\bthru\\b|\\buntil\\b)\\s*(?:(?<to>" + DatePattern() +
                 ")|(?:the )?(?:present|current(?:ly)?|now|today|date|ongoing)\\b)|since\\s+(?<since>" + DatePattern() +
                 "))(?!\\d)\\)?"));
    static const QRegularExpression date = AnyCase(("\\(?(?<![\\d/-])" + DatePattern() + "(?![\\d/-])\\)?"));
    static const QRegularExpression season =
        AnyCase("\\(?\\b(?:spring|summer|fall|autumn|winter)\\s+(?:19|20)\\d\\d\\)?");
    TTimeSpan found;
    if (const auto match = span.match(line); match.hasMatch()) {
        const QString from = match.captured("from") + match.captured("since"), to = match.captured("to");
        found = {MonthOf(from), to.isEmpty() ? QString() : MonthOf(to), match.capturedStart(), match.capturedLength()};
    } else if (const auto alone = season.match(line); alone.hasMatch() && !alsoOneDate) { // a summer job
        const QString year = MonthOf(alone.captured());
        found = {year, year, alone.capturedStart(), alone.capturedLength()};
    } else if (alsoOneDate) {
        if (const auto one = date.match(line); one.hasMatch())
            found = {{}, MonthOf(one.captured().remove(u'(').remove(u')')), one.capturedStart(), one.capturedLength()};
    }
    return found;
}

// ---- Lines

static const QRegularExpression &Bullet()
{
    static const QRegularExpression bullet(
        "^\\s*(?:[\u2022\u00b7\u25cf\u25cb\u25aa\u25a0\u2023\u27a2\uf0b7*+>]|[-\u2013]\\s|o\\s)\\s*");
    return bullet;
}

bool HasBullet(const QString &line)
{
    return Bullet().match(line).hasMatch();
}

QString WithoutBullet(const QString &line)
{
    return QString(line).remove(Bullet()).trimmed();
}

QStringList PiecesOf(const QString &line)
{
    static const QRegularExpression divider(
        "\\t|\\s{3,}|\\s*[|\u2022\u00b7;]\\s*|\\s+[-\u2013\u2014]+\\s+|\\s+at\\s+|,(?!\\s*(?:Inc|LLC|L\\.L\\.C|Ltd|Co|Corp|LLP|PC|P\\.C)\\b)\\s*");
    static const QRegularExpression around("^[\\s,:\u2013\u2014-]+|[\\s,:\u2013\u2014-]+$"), any("\\p{L}|\\d");
    QStringList pieces;
    for (const QString &piece : line.split(divider))
        if (piece.contains(any))
            pieces << QString(piece).remove(around);
    return pieces;
}

bool NamesAJob(const QString &text, bool atEnd)
{
    static const QString job =
        "\\b(accountant|administrator|adviser|advisor|agent|aide|analyst|architect|assembler|assistant|associate|attendant|auditor|baker|bartender|bookkeeper|buyer|caregiver|carpenter|cashier|chef|chief|cleaner|clerk|consultant|controller|cook|coordinator|custodian|designer|developer|director|dispatcher|driver|electrician|engineer|estimator|fabricator|foreman|forklift|generalist|guard|handler|helper|host(ess)?|housekeeper|inspector|installer|instructor|intern|janitor|laborer|lead|librarian|loader|machinist|maid|maintenance|manager|mechanic|merchandiser|nurse|officer|operator|packer|painter|paralegal|picker|planner|plumber|porter|president|processor|programmer|receptionist|recruiter|representative|rep|salesperson|secretary|server|solderer|specialist|stocker|superintendent|supervisor|teacher|technician|teller|trainer|treasurer|typist|waiter|waitress|warehouse(man)?|welder|worker|lpn|rn|cna)\\b";
    static const QRegularExpression anywhere = AnyCase(job), last = AnyCase(job + "( [IV\\d]+)?\\W*$");
    return (atEnd ? last : anywhere).match(text).hasMatch();
}

bool NamesASchool(const QString &text)
{
    static const QRegularExpression
        school = AnyCase(
            "\\b(university|universidad|univ|college|school|institute|academy|polytechnic|seminary|conservatory|high|tech)\\b"),
        diploma = AnyCase("high school (diploma|graduate|equivalency)");
    return school.match(QString(text).remove(diploma)).hasMatch();
}

TParsedResume ParseResume(const QString &text, const TResumeWords &words)
{
    const TResumeText parts(text);
    TParsedResume resume;
    FindPerson(parts, words, resume);
    resume.Schools = FindSchools(parts.Schools);
    resume.Positions = FindPositions(parts.Work);
    resume.Skills = FindSkills(parts, words.Skills);
    return resume;
}
