#include "foundation/services/Files.h"

#include "foundation/Messages.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "platform/forms/CodePage.h"
#include "platform/forms/Messages.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QDir>
#include <QFileInfo>
#include <QRandomGenerator>

namespace
{
bool IsSlash(QChar c)
{
    return c == u'/' || c == u'\\';
}

qsizetype NameStart(const QString &path)
{
    return std::max(path.lastIndexOf(u'/'), path.lastIndexOf(u'\\')) + 1;
}

// The index of the extension's point, or the end: a point in a folder's name is none.
qsizetype ExtensionStart(const QString &path)
{
    const qsizetype point = path.lastIndexOf(u'.');
    return point < NameStart(path) ? path.size() : point;
}

bool DeleteFile(const QString &file)
{
    CLearROAttr(file);
    return QFile::remove(file);
}

} // namespace

bool FileExists(const QString &file)
{
    const QFileInfo info(file);
    return info.exists() && !info.isDir();
}

QString JustFileName(const QString &path)
{
    return path.mid(NameStart(path), ExtensionStart(path) - NameStart(path));
}

QString ChangeExtension(const QString &path, const QString &extension)
{
    const QString trimmed = path.trimmed();
    const QString point = extension.isEmpty() || extension.startsWith(u'.') ? QString() : QStringLiteral(".");
    return trimmed.left(ExtensionStart(trimmed)) + point + extension;
}

QString AppendToFileName(const QString &path, const QString &text)
{
    const QString joined = path.left(ExtensionStart(path)) + text;
    return ExtensionStart(joined) < joined.size() ? joined : joined + path.mid(ExtensionStart(path));
}

QString AddBackSlash(const QString &path)
{
    const QString trimmed = path.trimmed();
    return trimmed.isEmpty() || IsSlash(trimmed.back()) ? trimmed : trimmed + u'/';
}

QString RemoveBackSlash(const QString &path)
{
    QString trimmed = path.trimmed();
    if (!trimmed.isEmpty() && IsSlash(trimmed.back()))
        trimmed.chop(1);
    return trimmed;
}

QString NonExistingFileName(const QString &file)
{
    QString name = file;
    while (QFileInfo::exists(name))
        name = AppendToFileName(file, QStringLiteral("-%1%2")
                                          .arg(TodayMMDDYYYY(QStringLiteral("hhnnss")))
                                          .arg(QRandomGenerator::global()->bounded(999'999)));
    return name;
}

QString FileFirstLine(const QString &file)
{
    return FileExists(file) ? ReadTextFile(file).section(u'\n', 0, 0) : QString();
}

qint64 GetFileSize(const QString &file)
{
    const QFileInfo info(file);
    return info.isFile() && info.isReadable() ? info.size() : 0;
}

void CLearROAttr(const QString &file)
{
    const QFile::Permissions before = QFile::permissions(file);
    if (QFileInfo::exists(file) && !before.testFlag(QFile::WriteOwner))
        QFile::setPermissions(file, before | QFile::WriteOwner | QFile::WriteUser);
}

QStringList FillListOfFiles(const QString &pattern)
{
    const QFileInfo place(pattern);
    QStringList files;
    for (const QFileInfo &entry : place.dir().entryInfoList({place.fileName()}, QDir::Files | QDir::Hidden))
        files.append(entry.filePath());
    files.sort(Qt::CaseInsensitive);
    return files;
}

void DelOldFiles(const QString &folder, const QString &pattern, int days)
{
    const QDate oldest = Today().addDays(-days);
    for (const QFileInfo &file : QDir(folder).entryInfoList({pattern}, QDir::Files | QDir::Hidden))
        if (file.lastModified().date() < oldest)
            DeleteFile(file.filePath());
}

QString FileModifiedDate(const QString &file, bool showWeekDay)
{
    if (!FileExists(file))
        return {};
    const QDateTime changed = QFileInfo(file).lastModified();
    return FormatDateTime(showWeekDay ? QStringLiteral("mm-dd-yyyy hh:nn '[ 'dddd' ]'")
                                      : QStringLiteral("mm-dd-yyyy hh:nn"),
                          {changed.date(), changed.time()});
}

QString ApplicationDate(bool showWeekDay)
{
    return FileModifiedDate(QCoreApplication::applicationFilePath(), showWeekDay);
}

QString ReplaceApplicationDate(const QString &text, const QString &searchText)
{
    QString replaced = text;
    return replaced.replace(searchText, ApplicationDate(false).mid(6, 4));
}
