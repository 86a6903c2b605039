#include "desktop/window/CodeLists.h"

#include "controls/fields/JexCombo.h"
#include "platform/Exception.h"

#include <QFile>

namespace
{
constexpr QLatin1StringView DefaultMark("DEFAULT=");

// "description=CCCCC remark", the code in five characters, becomes "code=description - remark".
QStringList Entries(const QStringList &lines)
{
    QStringList entries;
    bool hasDefault = false;
    for (QString line : lines) {
        if (line.startsWith(DefaultMark, Qt::CaseInsensitive)) {
            hasDefault = line.size() > DefaultMark.size();
            if (!hasDefault)
                continue;
            line.remove(0, DefaultMark.size());
        }
        if (const qsizetype sign = line.indexOf(u'='); sign > 0)
            entries << line.mid(sign + 1, 5).trimmed() + u'=' + line.left(sign).trimmed() + QLatin1String(" - ") +
                           line.mid(sign + 7);
    }
    if (!hasDefault)
        entries.prepend("NO_DEFAULT");
    return entries;
}
} // namespace

void RebuildCodeLists(const QString &folder)
{
    FreeCodeLists();
    QFile file(folder + "IOCODES.INI");
    if (!file.open(QFile::ReadOnly | QFile::Text))
        throw Exception(
            QString("The code lists could not be read from %1: %2").arg(file.fileName(), file.errorString()));
    std::map<QString, QStringList> sections;
    QStringList *section = nullptr;
    for (const QString &line : QString::fromUtf8(file.readAll()).split(u'\n', Qt::SkipEmptyParts)) {
        if (line.startsWith(u'['))
            section = &sections[line.mid(1, line.lastIndexOf(u']') - 1).toUpper()];
        else if (section)
            *section << line;
    }
    for (const auto &[name, lines] : sections)
        IOS[name] = Entries(lines);
}

void FreeCodeLists()
{
    IOS.clear();
}
