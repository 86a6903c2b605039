#include "employees/import/ResumeText.h"

#include <algorithm>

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
