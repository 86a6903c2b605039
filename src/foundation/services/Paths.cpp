#include "foundation/services/Paths.h"

#include "foundation/database/Database.h"
#include "foundation/user/User.h"
#include "platform/system/IniFile.h"
#include "platform/system/SysInfoFiles.h"

#include <QFileDialog>
#include <QFileInfo>

QString GetReadWritePathUser()
{
    return TSysInfoFiles::GetPathKorvelWriteable();
}

QString WorkFile()
{
    return GetReadWritePathUser() + QStringLiteral("WORK.ini");
}

QString SectionOf(const QString &user, const QString &section)
{
    return section + u' ' + user.trimmed().toUpper();
}

QString OwnSection(TIniFile &file, const QString &section)
{
    const QString own = SectionOf(User.ID, section);
    if (User.ID.isEmpty())
        return section;
    for (const QString &name : file.ReadSection(section))
        if (!file.ValueExists(own, name))
            file.WriteString(own, name, file.ReadString(section, name));
    if (file.SectionExists(section))
        file.EraseSection(section);
    return own;
}

QString GetReadOnlyPathApplication()
{
    return TSysInfoFiles::PathApplicationEXE();
}

QString PathDocuments()
{
    return TSysInfoFiles::PathDocuments();
}

QString PathProgramFiles()
{
    return TSysInfoFiles::PathProgramFiles();
}

void SetForcedPath(const QString &path)
{
    TSysInfoFiles::SetForcedPath(path);
}

bool BrowseForPath(QString &path)
{
    return TSysInfoFiles::BrowseForPath(path);
}

void PrepStandardSaveDlg(QFileDialog &dialog)
{
    dialog.setAcceptMode(QFileDialog::AcceptSave); // so it asks before a file is overwritten
    dialog.setDirectory(TSysInfoFiles::PathToSave());
}

void PrepStandardOpenDlg(QFileDialog &dialog, const QString &screen)
{
    const QString last = GetIniFileValue(WorkFile(), QStringLiteral("FileOpen"), screen);
    dialog.setDirectory(!last.isEmpty() && QFileInfo(last).isDir() ? last : PathDocuments());
}

void RememberFileOpenDlgFolder(const QFileDialog &dialog, const QString &screen)
{
    const QString file = dialog.selectedFiles().value(0);
    if (dialog.result() == QDialog::Accepted && !file.isEmpty())
        SetIniFileValue(WorkFile(), QStringLiteral("FileOpen"), screen,
                        TSysInfoFiles::PathFixup(QFileInfo(file).absolutePath()));
}

QString MajorBuildNumberFromIni()
{
    return GetIniFileValue(GetReadOnlyPathApplication() + QStringLiteral("GRID.INI"), QStringLiteral("VERSION"),
                           QStringLiteral("MajorBuildNumber"));
}

QString CustomLabelINIFileName()
{
    return db1->ReadWritePathConfigUserDSN() + QStringLiteral("SYNCINFO.INI");
}
