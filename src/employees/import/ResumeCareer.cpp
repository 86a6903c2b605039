#include "employees/import/ResumeText.h"

#include <algorithm>
#include <utility>

namespace
{
bool IsPlace(const QString &text) // "IL", "Remote": nothing else is left of "Springfield, IL"
{
    static const QRegularExpression state("^([A-Z]{2}\\.?( \\d{5})?|\\d{5}|remote|usa?)$",
                                          QRegularExpression::CaseInsensitiveOption);
    return state.match(text).hasMatch();
}

// Pieces without the places at their end: "Prairie Logistics", "Peoria", "IL".
QStringList WithoutPlaces(QStringList pieces)
{
    for (qsizetype at = pieces.size() - 1; at >= 0; --at)
        if (IsPlace(pieces[at])) {
            pieces.removeAt(at);
            if (at > 1 && !NamesAJob(pieces[at - 1]) && !NamesASchool(pieces[at - 1]))
                pieces.removeAt(--at);
        }
    return pieces;
}

bool IsPlaceAlone(const QString &line)
{
    static const QRegularExpression place(
        "^[\\p{L}.' -]+,?\\s+[A-Z]{2}(\\s+\\d{5})?$|^[\\p{L}.' -]+(, [\\p{L}.' -]+)?, (United States|USA?|Canada)$",
        QRegularExpression::UseUnicodePropertiesOption);
    return place.match(line).hasMatch();
}

bool IsHead(const QString &line) // of an entry; its text has bullets, or sentences
{
    static const QRegularExpression abbreviation = AnyCase("\\b(inc|co|corp|ltd|llc|jr|sr|dept|st)\\.$");
    return !line.isEmpty() && line.size() <= 90 && !HasBullet(line) &&
           (!line.endsWith(u'.') || abbreviation.match(line).hasMatch());
}
} // namespace

// ---- Schools

namespace
{
QString MajorOf(const QString &text)
{
    static const QRegularExpression forms[] = {
        AnyCase("\\bmajor(?:ed)?(?: in)?\\s*:?\\s*(?<major>[\\p{L}][\\p{L}&/ -]+)"),
        AnyCase("\\b(?:degree|diploma|certificate|science|arts|bachelor'?s?|master'?s?|associate'?s?|studies|[BMA]\\.?"
                "[SABE]\\.?A?\\.?S?\\.?|ph\\.?d\\.?)\\)?,?\\s+in\\s+(?<major>[\\p{L}][\\p{L}&/ -]+)"),
        AnyCase(
            "\\b(?:bachelor|master|associate|doctor) of (?:(?:applied )?(?:science|arts)|fine arts)\\W+(?!degree)(?<major>[\\p{L}][\\p{L}&/ -]+)"),
        AnyCase(
            "\\b(?:bachelor|master|associate|doctor) of (?!(?:applied )?(?:science|arts))(?<major>[\\p{L}][\\p{L}&/ -]+)"),
        AnyCase("(?:^|\\s)(?:[BMA]\\.?[SA]\\.?|A\\.?A\\.?S\\.?|M\\.?B\\.?A\\.?),?\\s+(?<major>\\p{L}[\\p{L}&/ -]+)")};
    for (const QRegularExpression &form : forms)
        if (const QString major = form.match(text)
                                      .captured("major")
                                      .section(QRegularExpression("\\s[-\u2013]\\s|\\s{2,}| from | at "), 0, 0)
                                      .trimmed();
            !major.isEmpty() && !NamesASchool(major))
            return major;
    return {};
}

// Where each entry begins. Mostly empty lines part them; else each has one school, in the same line of it.
QList<QStringList> SchoolEntries(const QStringList &lines)
{
    QList<QStringList> blocks{{}};
    for (const QString &line : lines) {
        if (line.isEmpty())
            blocks << QStringList();
        else
            blocks.last() << line;
    }
    blocks.removeIf([](const QStringList &block) { return block.isEmpty(); });
    const auto count = [](const QStringList &block) { return std::ranges::count_if(block, NamesASchool); };
    if (std::ranges::all_of(blocks, [&](const QStringList &block) { return count(block) == 1; }))
        return blocks;

    QStringList all;
    for (const QStringList &block : blocks)
        all += block;
    const auto first = std::ranges::find_if(all, NamesASchool);
    const qsizetype lead = first - all.begin();
    QList<QStringList> entries;
    for (qsizetype at = 0; at < all.size(); ++at) {
        const bool begins = at + lead < all.size() && NamesASchool(all[at + lead]);
        if (begins || entries.isEmpty())
            entries << QStringList();
        entries.last() << all[at];
    }
    return entries;
}
} // namespace

QList<TParsedSchool> FindSchools(const QStringList &lines)
{
    QList<TParsedSchool> schools;
    for (const QStringList &entry : SchoolEntries(lines)) {
        TParsedSchool school;
        for (const QString &line : entry) {
            QString text = WithoutBullet(line);
            if (const TTimeSpan span = FindTimeSpan(text, true)) {
                if (school.DegreeDate.isEmpty())
                    school.DegreeDate = span.End;
                text.replace(span.At, span.Length, "\t");
            }
            for (const QString &piece : PiecesOf(text))
                if (school.Name.isEmpty() && NamesASchool(piece))
                    school.Name = piece.section(QRegularExpression(" (?:from|at) "), -1).trimmed();
            if (school.Major.isEmpty())
                school.Major = MajorOf(text.replace(u'\t', u','));
        }
        if (!school.Name.isEmpty())
            schools << school;
    }
    return schools;
}

// ---- Employers

// Out of the lines above a position's description: "Cook County Hospital", "Nursing Assistant".
static QString TakeTitle(QStringList &heads)
{
    auto title = std::ranges::find_if(heads, [](const QString &head) { return NamesAJob(head, true); }); // at its end
    if (title == heads.end())
        title = std::ranges::find_if(heads, [](const QString &head) { return NamesAJob(head); });
    if (title != heads.end())
        return heads.takeAt(title - heads.begin());
    return heads.size() > 1 ? heads.takeAt(1) : QString();
}

// The first line of the position whose time stands in that one: as many heads as the others have belong to it.
static qsizetype FirstLineOf(const QStringList &lines, qsizetype date, qsizetype heads)
{
    qsizetype first = date;
    for (qsizetype above = date - 1; heads > 0 && above >= 0; --above) {
        if (lines[above].isEmpty())
            continue;
        if (!IsHead(lines[above]))
            break;
        first = above;
        --heads;
    }
    return first;
}

static TParsedPosition ReadPosition(const QStringList &lines, qsizetype begin, qsizetype date, qsizetype end)
{
    static const QRegularExpression label = AnyCase(
        "^\\s*(employer|company|position|(job )?title|dates?( employed)?|duties|responsibilities|description)\\s*:\\s*");
    const TTimeSpan span = FindTimeSpan(lines[date], false);
    QStringList heads, text;
    for (qsizetype at = begin; at < end; ++at) {
        QString line = lines[at];
        if (at == date)
            line.replace(span.At, span.Length, "\t");
        line.remove(label);
        if (text.isEmpty() && !heads.isEmpty() && IsPlaceAlone(line) && !NamesAJob(line, true)) // "Worker II"
            continue;
        if (at <= date || (text.isEmpty() && heads.size() < 2 && IsHead(lines[at])))
            heads += WithoutPlaces(PiecesOf(WithoutBullet(line)));
        else if (!line.isEmpty())
            text << WithoutBullet(line);
    }
    const QString title = TakeTitle(heads);
    return {heads.value(0), title, span.Start, span.End, text.join(u'\n')};
}

QList<TParsedPosition> FindPositions(const QStringList &lines)
{
    // Where the time stands is the surest sign of a position. How many lines precede it in the first one, they do in
    // all: the name of the employer, the title, both or none.
    QList<qsizetype> dates;
    for (qsizetype at = 0; at < lines.size(); ++at)
        if (lines[at].size() < 130 && FindTimeSpan(lines[at], false))
            dates << at;
    qsizetype heads = 0;
    for (qsizetype at = dates.value(0) - 1; at >= 0 && heads < 3; --at)
        heads += !lines[at].isEmpty();

    QList<TParsedPosition> positions;
    qsizetype begin = FirstLineOf(lines, dates.value(0), heads);
    for (qsizetype i = 0; i < dates.size(); ++i) {
        const qsizetype date = dates[i], end = i + 1 < dates.size()
                                                   ? std::max(FirstLineOf(lines, dates[i + 1], heads), date + 1)
                                                   : lines.size();
        TParsedPosition position = ReadPosition(lines, std::exchange(begin, end), date, end);
        if (position.Employer.isEmpty() && i > 0) // another position at the same one
            position.Employer = positions.last().Employer;
        positions << position;
    }
    return positions;
}

// ---- Skills

QStringList FindSkills(const TResumeText &text, const QStringList &known)
{
    constexpr int Longest = 60, Most = 60;
    static const QRegularExpression divider(",(?!\\d{3})|[;|\u2022\u00b7\\t]|\\s{3,}| / "), label("^[^:]{1,30}:\\s*"),
        remark("\\([^)]*\\)"), around("^[^\\p{L}\\d]+|[^\\p{L}\\d+#)]+$"),
        lead = AnyCase(
            "^(and|including|proficient (in|with)|experienced? (in|with)|knowledge of|skilled in|familiar with|ability to)\\s+");
    QStringList skills;
    const auto add = [&](const QString &skill) {
        if (skill.size() > 1 && skill.size() <= Longest && skills.size() < Most &&
            !skills.contains(skill, Qt::CaseInsensitive))
            skills << skill;
    };
    for (const QString &line : text.Skills)
        for (QString skill : WithoutBullet(line).remove(label).remove(remark).split(divider)) {
            skill.remove(around).remove(lead).remove(around);
            if (skill.count(u' ') < 5)
                add(skill);
        }
    const QString all =
        u' ' + (text.Skills + text.Work + text.Schools + text.Other).join(u' ').simplified().toLower() + u' ';
    for (const QString &skill : known) {
        const QString word = skill.toLower();
        for (qsizetype at = all.indexOf(word); at > 0 && !word.isEmpty(); at = all.indexOf(word, at + 1))
            if (!all[at - 1].isLetterOrNumber() && !all[at + word.size()].isLetterOrNumber()) {
                add(skill);
                break;
            }
    }
    return skills;
}
