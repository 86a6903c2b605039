#include "support/AgencyTest.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QDir>
#include <QDirIterator>
#include <QLockFile>
#include <QProcess>
#include <algorithm>

namespace
{
const auto Build = QStringLiteral(KORVEL_BUILD_DIR), Tool = Build + QStringLiteral("/bin/korvel-database"),
           Driver = Build + QStringLiteral("/lib/libkorvelsql.so");

// What the database is made of: another one is needed as soon as any of it changes.
QString Origin()
{
    QStringList parts;
    const auto add = [&](const QFileInfo &file) {
        parts << file.filePath() + file.lastModified().toString(Qt::ISODateWithMs);
    };
    add(QFileInfo(Tool));
    add(QFileInfo(Driver));
    QDirIterator scripts(QStringLiteral(KORVEL_SOURCE_DIR "/database"), QDir::Files, QDirIterator::Subdirectories);
    while (scripts.hasNext()) {
        scripts.next();
        add(scripts.fileInfo());
    }
    std::ranges::sort(parts);
    parts << QDate::currentDate().toString(Qt::ISODate); // the sample's dates count from the day it was made
    return QString::fromLatin1(
        QCryptographicHash::hash(parts.join(u'\n').toUtf8(), QCryptographicHash::Md5).toHex().first(12));
}

void Copy(const QString &from, const QString &to)
{
    QDir().mkpath(to);
    for (const QString &name : QDir(from).entryList(QDir::Files))
        if (name != u"processes" && !QFile::copy(from + u'/' + name, to + u'/' + name))
            throw Exception(QStringLiteral("%1 cannot be copied to %2").arg(from + u'/' + name, to));
}
} // namespace

int RunDatabaseTool(const QString &folder, const QStringList &arguments, std::string *output)
{
    QProcess tool;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert(QStringLiteral("KORVEL_PASSWORD"), QStringLiteral("Try-0ut"));
    tool.setProcessEnvironment(environment);
    tool.setProcessChannelMode(QProcess::MergedChannels);
    tool.start(Tool, QStringList{QStringLiteral("Driver=%1;Server=%2;UID=sa;Database=korvel").arg(Driver, folder),
                                 QStringLiteral("--passwords"), folder + QStringLiteral("/first-passwords.txt")} +
                         arguments);
    tool.waitForFinished(-1);
    const QByteArray said = tool.readAll();
    if (output)
        *output = said.toStdString();
    return tool.exitStatus() == QProcess::NormalExit ? tool.exitCode() : -1;
}

void CopyAgency(const QString &folder)
{
    const QString all = Build + QStringLiteral("/test-agency/"), original = all + Origin();
    QDir().mkpath(all);
    QLockFile lock(all + QStringLiteral("lock"));
    lock.setStaleLockTime(0);
    lock.lock(); // one test makes it, the others wait
    if (!QFile::exists(original)) {
        for (const QString &old : QDir(all).entryList(QDir::Dirs | QDir::NoDotAndDotDot))
            QDir(all + old).removeRecursively();
        const QString unfinished = original + QStringLiteral(".new");
        QDir().mkpath(unfinished);
        std::string said;
        if (RunDatabaseTool(unfinished, {QStringLiteral("--sample")}, &said) != 0)
            throw Exception(QStringLiteral("The sample agency cannot be made: ") + QString::fromStdString(said));
        if (!QDir().rename(unfinished, original))
            throw Exception(unfinished + QStringLiteral(" cannot be renamed"));
    }
    Copy(original, folder);
}
