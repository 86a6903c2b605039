#include "platform/system/SysInfoFiles.h"

#include "platform/forms/MessageBox.h"
#include "platform/system/IniFile.h"

#include <QApplication>
#include <QDir>
#include <QFileDialog>
#include <QRegularExpression>
#include <QStandardPaths>
#include <stdexcept>

namespace
{
QString ForcedPath;

QString Folder(QStandardPaths::StandardLocation location)
{
    return TSysInfoFiles::PathFixup(QStandardPaths::writableLocation(location));
}

} // namespace

QString TSysInfoFiles::PathApplicationEXE()
{
    return PathFixup(QCoreApplication::applicationDirPath());
}

QString TSysInfoFiles::PathTemporary()
{
    return PathFixup(QDir::tempPath());
}

QString TSysInfoFiles::PathDocuments()
{
    return Folder(QStandardPaths::DocumentsLocation);
}

QString TSysInfoFiles::PathDesktop()
{
    return Folder(QStandardPaths::DesktopLocation);
}

QString TSysInfoFiles::PathProgramFiles()
{
#ifdef Q_OS_WIN
    return PathFixup(QDir::fromNativeSeparators(qEnvironmentVariable("ProgramFiles")));
#else
    return QStringLiteral("/opt/");
#endif
}

QString TSysInfoFiles::PathAppDataLocal()
{
    return Folder(QStandardPaths::GenericDataLocation);
}

QString TSysInfoFiles::GetPathKorvelWriteable()
{
    const QString folder =
        (ForcedPath.isEmpty() ? PathAppDataLocal() : PathFixup(ForcedPath)) + QStringLiteral("Korvel/");
    QDir().mkpath(folder);
    return folder;
}

void TSysInfoFiles::SetForcedPath(const QString &folder)
{
    ForcedPath = folder.trimmed();
}

QString TSysInfoFiles::PathToSave()
{
    const QString own = GetIniFileValue(GetPathKorvelWriteable() + QStringLiteral("WORK.ini"), QStringLiteral("Export"),
                                        QStringLiteral("DefaultSaveFolder"));
    return !own.isEmpty() && QFileInfo(own).isDir() ? PathFixup(own) : PathDocuments();
}

QString TSysInfoFiles::PathFixup(const QString &path)
{
    return path.isEmpty() || path.endsWith(u'/') || path.endsWith(QDir::separator()) ? path : path + u'/';
}

bool TSysInfoFiles::BrowseForPath(QString &path)
{
    const QString chosen = QFileDialog::getExistingDirectory(QApplication::activeWindow(),
                                                             QStringLiteral("Select a folder and click OK"), path);
    if (chosen.isEmpty())
        return false;
    path = PathFixup(chosen);
    return true;
}

QString TSysInfoFiles::AskFileToSave(QFileDialog &dialog)
{
    if (dialog.exec() != QDialog::Accepted)
        return {};
    const QString file = dialog.selectedFiles().value(0);
    // To the dialog "Checks 12.27.26" has an ending. Banks may want "DEPOSIT.001".
    static const QRegularExpression ending(QStringLiteral("\\.([a-z]\\w{0,3}|\\d{3})$"),
                                           QRegularExpression::CaseInsensitiveOption);
    if (dialog.defaultSuffix().isEmpty() || file.contains(ending))
        return file;
    const QString whole = file + u'.' + dialog.defaultSuffix();
    return MayReplace(whole) ? whole : QString();
}

bool TSysInfoFiles::MayReplace(const QString &file)
{
    return !QFileInfo::exists(file) || Confirmed(file + " already exists.\n\nDo you want to replace it?", mbNo);
}

QString TSysInfoFiles::VersionNormalize(const QString &version)
{
    QStringList parts = version.split(u'.');
    if (parts.size() == 5 && parts.back().isEmpty())
        parts.removeLast();
    if (parts.size() > 4)
        throw std::out_of_range("A version has at most four parts");
    while (parts.size() < 4)
        parts.append(QString());
    for (QString &part : parts)
        part = (QStringLiteral("00000") + part.trimmed()).right(5);
    return parts.join(u'.');
}

QString TSysInfoFiles::FileVersion(const QString &file)
{
    const bool isOurs = QFileInfo(file) == QFileInfo(QCoreApplication::applicationFilePath());
    return VersionNormalize(isOurs ? QCoreApplication::applicationVersion() : QString());
}
