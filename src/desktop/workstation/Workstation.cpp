#include "desktop/workstation/Workstation.h"

#include "controls/captions/CustomLabels.h"
#include "controls/fields/JexLinkEdit.h"
#include "foundation/database/Database.h"
#include "foundation/services/Paths.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "platform/forms/Component.h"
#include "platform/system/AppExec.h"
#include "platform/system/IniFile.h"
#include "platform/system/Secret.h"

#include <QAbstractButton>
#include <QDir>
#include <QFileIconProvider>
#include <QProcess>
#include <QStandardPaths>

TWorkstation WorkStation;

namespace
{
constexpr char System[] = "SystemConfiguration", Publishing[] = "OrderPublishingConfiguration", Export[] = "Export",
               Calls[] = "InstaStaff", Messages[] = "Call-Em-All", Login[] = "Login", Mail[] = "MailServers";

struct Text {
    const char *Section, *Key;
    QString TWorkstation::*Field;
    const char *Default = "";
    bool Secret = false;
};
constexpr Text Texts[] = {
    {System, "AlarmSound", &TWorkstation::AlarmSound, "NONE"},
    {System, "EmailHTMLTemplate", &TWorkstation::EmailHTMLTemplate, "NONE"},
    {System, "EmailHTMLImage1", &TWorkstation::EmailHTMLImage1, "NONE"},
    {System, "EmailHTMLImage2", &TWorkstation::EmailHTMLImage2, "NONE"},
    {System, "EmailSignature", &TWorkstation::EmailSignature, "NONE"},
    {Publishing, "WebWizard", &TWorkstation::WebWizard, "NONE"},
    {Publishing, "OrderSiteTemplate", &TWorkstation::OrderSiteTemplate, "NONE"},
    {Publishing, "OrderOutputDir", &TWorkstation::OrderOutputDir, "NONE"},
    {Publishing, "OrderGeoIndexTemplate", &TWorkstation::OrderGeoIndexTemplate, "NONE"},
    {Publishing, "OrderTitleIndexTemplate", &TWorkstation::OrderTitleIndexTemplate, "NONE"},
    {Publishing, "OrderTempTemplate", &TWorkstation::OrderTempTemplate, "NONE"},
    {Publishing, "OrderCareerTemplate", &TWorkstation::OrderCareerTemplate, "NONE"},
    {Export, "ExportFolder", &TWorkstation::ExportFolder},
    {Export, "ExportFormat", &TWorkstation::ExportFormat},
    {Export, "GreatPlainsFolder", &TWorkstation::GreatPlainsFolder},
    {Export, "DefaultSaveFolder", &TWorkstation::DefaultSaveFolder},
    {Mail, "Calendar", &TWorkstation::CalendarAddress},
    {Mail, "Contacts", &TWorkstation::ContactsAddress},
    {Mail, "Folders", &TWorkstation::MailFoldersAddress},
    {Mail, "UserID", &TWorkstation::MailLogin},
    {Mail, "Password", &TWorkstation::MailPassword, "", true},
    {Calls, "UserID", &TWorkstation::InstaStaffLogin},
    {Calls, "Password", &TWorkstation::InstaStaffPassword, "", true},
    {Calls, "Organization", &TWorkstation::InstaStaffOrganization},
    {Calls, "Website", &TWorkstation::InstaStaffWebsite},
    {Messages, "UserID", &TWorkstation::CallEmAllLogin},
    {Messages, "Password", &TWorkstation::CallEmAllPassword, "", true},
    {Messages, "Website", &TWorkstation::CallEmAllWebsite},
};

// Passwords that were protected on another machine of a user who takes the settings along: nobody can read them here,
// and there they are still wanted. By the section of the file, which has one.
QMap<QString, QString> OfOtherMachines;

// Each user's own. What the file has without a user was left by the last one of an older version.
constexpr const char *Personal[] = {System, Mail, Calls, Messages, "RESUME_IMPORT"};

QString Own(const char *section)
{
    return std::ranges::count(Personal, section) > 0 ? SectionOf(User.ID, section) : QString(section);
}

void GiveToLastUser(TIniFile &file)
{
    const QString last = file.ReadString(Login, "LastUser");
    for (const char *section : Personal) {
        const QStringList names = file.ReadSection(section);
        for (const QString &name : names)
            file.WriteString(SectionOf(last.isEmpty() ? User.ID : last, section), name, file.ReadString(section, name));
        if (!names.isEmpty())
            file.EraseSection(section);
    }
}

struct Number {
    const char *Key;
    int TWorkstation::*Field;
    int Default;
};
constexpr Number Numbers[] = {
    {"DefaultAppointmentLength", &TWorkstation::DefaultAppointmentLength, 15},
    {"StartOfDay", &TWorkstation::StartofDay, 8},
    {"EndOfDay", &TWorkstation::EndOfDay, 17},
};

struct Switch {
    const char *Key;
    bool TWorkstation::*Field;
    bool Default;
};
constexpr Switch Switches[] = {
    {"ShowFirstAppointment", &TWorkstation::ShowFirstAppointment, false},
    {"RemoveCompletedAppointments", &TWorkstation::RemoveCompletedAppointments, true},
    {"RemoveOldAppointments", &TWorkstation::RemoveOldAppointments, true},
    {"AutoSynchNewAppointments", &TWorkstation::AutoSynchNewAppointments, false},
    {"AutoDeleteAppointments", &TWorkstation::AutoDeleteAppointments, false},
    {"AutoSynchAtLogin", &TWorkstation::AutoSynchAtLogin, false},
    {"AutoSynchAtExit", &TWorkstation::AutoSynchAtExit, false},
};

struct Numbered {
    const char *Key;
    std::array<QString, 5> TWorkstation::*Field;
};
constexpr Numbered Programs[] = {
    {"ExternalProgram", &TWorkstation::ProgramPaths},
    {"ExternalProgramDescription", &TWorkstation::ProgramDescriptions},
    {"ExternalProgramParameter", &TWorkstation::ProgramParameters},
};

// As the desktop's menu shows it, else that of the kind of file.
QIcon IconOf(const QFileInfo &program)
{
    for (const QString &folder : QStandardPaths::standardLocations(QStandardPaths::ApplicationsLocation))
        for (const QFileInfo &entry : QDir(folder).entryInfoList({"*.desktop"}, QDir::Files)) {
            const TIniFile file(entry.filePath());
            const QString command = QProcess::splitCommand(file.ReadString("Desktop Entry", "Exec")).value(0);
            const QString icon = file.ReadString("Desktop Entry", "Icon");
            if (QFileInfo(command).fileName() != program.fileName() || icon.isEmpty())
                continue;
            if (const QIcon found = icon.startsWith(u'/') ? QIcon(icon) : QIcon::fromTheme(icon); !found.isNull())
                return found;
        }
    return QFileIconProvider().icon(program);
}

QString Unquoted(QString text)
{
    while (text.size() > 1 && text.startsWith(u'"') && text.endsWith(u'"'))
        text = text.mid(1, text.size() - 2);
    return text;
}
} // namespace

void GetInternalConfigurationFromLocalINIs()
{
    TIniFile file(WorkFile());
    GiveToLastUser(file);
    OfOtherMachines.clear();
    for (const Text &text : Texts) {
        QString value = file.ReadString(Own(text.Section), text.Key, text.Default);
        if (text.Secret) {
            const std::optional<QString> plain = UnprotectSecret(value);
            if (!plain && IsProtected(value))
                OfOtherMachines[text.Section] = std::exchange(value, {});
            else
                value = plain.value_or(value); // older files hold it in clear
        }
        WorkStation.*text.Field = value;
    }
    for (const Number &number : Numbers)
        WorkStation.*number.Field = file.ReadInteger(Own(System), number.Key, number.Default);
    for (const Switch &option : Switches)
        WorkStation.*option.Field = file.ReadBool(Own(System), option.Key, option.Default);
    for (const Numbered &program : Programs)
        for (int i = 0; i < 5; ++i)
            (WorkStation.*program.Field)[std::size_t(i)] =
                file.ReadString(Own(System), program.Key + QString::number(i + 1));
    for (QString &parameter : WorkStation.ProgramParameters)
        if (!parameter.isEmpty())
            parameter = u'"' + Unquoted(parameter) + u'"';
    if (WorkStation.DefaultSaveFolder.isEmpty())
        WorkStation.DefaultSaveFolder = PathDocuments();

    DressMailsAsSetUp();
    LabelList.ReadFromFile(db1);
}

void DressMailsAsSetUp()
{
    EmailHTMLTemplate = WorkStation.EmailHTMLTemplate;
    EmailSignature = WorkStation.EmailSignature;
    EmailBackground[0] = WorkStation.EmailHTMLImage1;
    EmailBackground[1] = WorkStation.EmailHTMLImage2;
}

bool SaveInternalConfigurationIntoLocalINIs()
{
    TIniFile file(WorkFile());
    file.EraseSection("Favorite Reports");
    file.EraseSection("HTMLHelp");
    for (const Text &text : Texts) {
        const QString value = WorkStation.*text.Field;
        file.WriteString(Own(text.Section), text.Key,
                         !text.Secret      ? value
                         : value.isEmpty() ? OfOtherMachines.value(text.Section)
                                           : ProtectSecret(value));
    }
    for (const Number &number : Numbers)
        file.WriteInteger(Own(System), number.Key, WorkStation.*number.Field);
    for (const Switch &option : Switches)
        file.WriteBool(Own(System), option.Key, WorkStation.*option.Field);
    for (const Numbered &program : Programs)
        for (int i = 0; i < 5; ++i)
            file.WriteString(Own(System), program.Key + QString::number(i + 1),
                             (WorkStation.*program.Field)[std::size_t(i)]);
    file.WriteString(Login, "LastUser", User.ID.toUpper());
    file.WriteString(Login, "DSN", User.DataSourceName);
    file.WriteBool(Login, "Encrypt", EncryptedPasswords);
    return file.Save();
}

void GetProgramIcon(const QString &fileName, QAbstractButton *button)
{
    const bool exists = QFileInfo(fileName).isFile();
    SetVisible(button, exists);
    if (!exists)
        return;
    button->setIcon(IconOf(QFileInfo(fileName)));
    SetHint(button, fileName);
}

void StartProgram(const QString &path, const QString &parameter)
{
    if (path.isEmpty())
        return;
    TAppExec program;
    program.ExeName = path;
    program.SetExePath(QFileInfo(path).path());
    if (const QString argument = Unquoted(parameter); !argument.isEmpty())
        program.ExeParams = {argument};
    program.Execute();
}
