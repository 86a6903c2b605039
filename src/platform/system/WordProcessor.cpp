#include "platform/system/WordProcessor.h"

#include "platform/system/AppExec.h"
#include "platform/system/SysInfoApps.h"

#include <QDir>
#include <QFileInfo>
#include <QStandardPaths>
#include <QUrl>

namespace
{
// Settings of its own let it run as a program of its own: else it hands the document to a running one and ends at once.
TAppExec Program(const char *settings)
{
    const QString folder =
        QStandardPaths::writableLocation(QStandardPaths::AppDataLocation) + QLatin1Char('/') + settings;
    TAppExec program;
    program.ExeName = TSysInfoApps::WordProcessor();
    program.ExeParams = {"--norestore", "--nologo", "-env:UserInstallation=" + QUrl::fromLocalFile(folder).toString()};
    program.Wait = true;
    return program;
}
} // namespace

bool CheckWord()
{
    return !TSysInfoApps::WordProcessor().isEmpty();
}

void EditWithWordProcessor(const QString &file)
{
    TAppExec program = Program("writer");
    program.ExeParams << file;
    program.Execute();
}

QString ConvertDocument(const QString &file, const QString &kind, const QString &folder)
{
    const QString result = QDir(folder).filePath(QFileInfo(file).completeBaseName() + u'.' + kind.section(':', 0, 0));
    QFile::remove(result);
    TAppExec program = Program("converter");
    program.ExeParams << "--headless"
                      << "--convert-to" << kind << "--outdir" << folder << file;
    program.Execute();
    return QFileInfo::exists(result) ? result : QString();
}
