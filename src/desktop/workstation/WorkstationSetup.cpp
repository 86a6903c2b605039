#include "desktop/workstation/WorkstationSetup.h"

#include "controls/grids/GridMetrics.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "controls/layout/WindowLib.h"
#include "desktop/Hooks.h"
#include "desktop/window/MainWindow.h"
#include "desktop/window/ManageTabRoles.h"
#include "desktop/window/RoleTabs.h"
#include "foundation/services/Paths.h"
#include "foundation/user/User.h"
#include "platform/Exception.h"
#include "platform/forms/Handler.h"
#include "platform/forms/Style.h"

#include <QDir>
#include <QFileDialog>
#include <QFileInfo>
#include <QGridLayout>
#include <QLineEdit>
#include <QStandardPaths>

namespace
{
constexpr char AllFiles[] = "All Files (*)";

QString Shown(const QString &value)
{
    return value == u"NONE" ? QString() : value;
}

// A bare file name is a program that the system finds by itself.
QString FullPath(const QString &program)
{
    if (program.isEmpty() || QDir::fromNativeSeparators(program).contains(u'/'))
        return program;
    const QString found = QStandardPaths::findExecutable(program);
    return found.isEmpty() ? program : found;
}
} // namespace

TWorkStationSetup::TWorkStationSetup(QWidget *parent) : TBaseOKCancelForm(parent)
{
    setObjectName("WorkStationSetup");
    SetScreenID("RE01");
    SetCaption("Workstation Setup");
    CheckForChanges();
    mnuMain->Insert(2, "Refresh", 0, [this] { RefreshClick(); });

    auto *all = new QVBoxLayout(Content());
    all->setContentsMargins(0, 0, 0, 0);
    all->addWidget(pcSetup);
    resize(Scaled(970, this), Scaled(640, this));
    Page page(tsOptions), servers(tsServers);
    DesignPrograms(page);
    DesignCalendar(page);
    DesignServers(servers);
}

void TWorkStationSetup::DesignPrograms(Page &page)
{
    Page &group = page.Group(gbPrograms, " External Programs ");
    SetEnabled(gbPrograms, User.MSWordAccessOK);
    for (std::size_t i = 0; i < FPrograms.size(); ++i) {
        Program &program = FPrograms[i];
        const QByteArray number = QByteArray::number(int(i + 1));
        const auto field = [&](const char *name) { return Own<TJexxEdit>((name + number).constData()); };
        program = {field("pdeProgram"), field("pdeLabel"), field("pdeParameters"),
                   Own<QToolButton>(("sbStart" + number).constData()),
                   Own<TJexButton>(("btnClear" + number).constData())};
        group.Add(program.Path, "Program " + QString::fromLatin1(number)).Width(230).NotSaved().Lookup([this, i] {
            LookUpFile(FPrograms[i].Path, PathProgramFiles(), AllFiles);
            PathEntered(FPrograms[i]);
            FPrograms[i].Label->SetFocus();
        });
        program.Path->OnExit = [this, i] { PathEntered(FPrograms[i]); };
        group.Beside(program.Label, "Label").Width(110).NotSaved();
        group.Beside(program.Parameter, "Parameters").Width(110).NotSaved().Lookup([this, i] {
            LookUpFile(FPrograms[i].Parameter, PathDocuments(),
                       "Documents (*.doc *.docx *.odt);;Adobe Acrobat Documents (*.pdf);;All Files (*)");
        });
        group.Beside(program.Start).OnClick([this, i] {
            StartProgram(FPrograms[i].Path->GetEditText(), FPrograms[i].Parameter->GetEditText());
        });
        program.Start->setAutoRaise(true);
        QSizePolicy keepsRoom = program.Start->sizePolicy();
        keepsRoom.setRetainSizeWhenHidden(true);
        program.Start->setSizePolicy(keepsRoom);
        group.Beside(program.Clear, "Clear").OnClick([this, i] {
            for (TJexxEdit *edit : {FPrograms[i].Path, FPrograms[i].Label, FPrograms[i].Parameter})
                edit->SetEditText({});
            PathEntered(FPrograms[i]);
        });
    }
}

void TWorkStationSetup::DesignCalendar(Page &page)
{
    Page &left = page.Column(), &right = page.Column();
    Page &calendar = left.Group(" Calendar Options ");
    calendar.Add(pdneAppointment, "Default Appointment Length").Kind(ntInteger).NotSaved().Width(50);
    calendar.Add(pdckFirstAppointment, "Show First Appointment on Day").NotSaved();
    calendar.Add(pdneStart, "Start of Workday (0-23)").Kind(ntInteger).NotSaved().Width(50).OnExit([this] {
        StartFits();
    });
    calendar.Add(pdneEnd, "End of Workday (0-23)").Kind(ntInteger).NotSaved().Width(50).OnExit([this] {
        if (!pdneStart->isAncestorOf(ActiveControl())) // that may be what is wrong
            EndFits();
    });
    calendar.Add(pdeAlarm, "Play Sound at Alarm").Width(180).NotSaved().Lookup([this] {
        LookUpFile(pdeAlarm, GetReadOnlyPathApplication(), "Wav Files (*.wav);;All Files (*)");
    });

    Page &outlook = right.Group(" Outlook Integration Options ");
    outlook.Add(pdckRemoveCompleted, "Remove Completed Appointments").NotSaved();
    outlook.Add(pdckRemoveOld, "Remove Old Appointments").NotSaved();
    outlook.Add(pdckSynchLogin, "Auto Synch At Login").NotSaved();
    outlook.Add(pdckSynchExit, "Auto Synch At Exit").NotSaved();
    outlook.Add(pdckSynchNew, "Auto Synch New Appointments").NotSaved();
    outlook.Add(pdckAutoDelete, "Auto Delete Appointments").NotSaved();
    for (TJexCheckbox *option :
         {pdckRemoveCompleted, pdckRemoveOld, pdckSynchLogin, pdckSynchExit, pdckSynchNew, pdckAutoDelete})
        SetEnabled(option, bool(DesktopHooks::SynchronizeOutlook));

    // Kept for the e-mail screens; the tab itself is not offered.
    tsOutlook->SetTabVisible(false);
    Page mail(tsOutlook);
    const QString pages = "HTML Templates (*.htm *.html);;Image Files (*.jpg *.gif *.png);;All Files (*)";
    for (const auto &[edit, caption] :
         {std::pair(pdeTemplate, "HTML Email Template"), std::pair(pdeSignature, "Email Signature"),
          std::pair(pdeImage1, "HTML Email Background Image 1"), std::pair(pdeImage2, "HTML Email Background Image 2")})
        mail.Add(edit, caption).Width(180).NotSaved().Lookup([this, edit = edit, pages] {
            LookUpFile(edit, PathDocuments(), pages);
        });

    right.Group(" Default File Save Location").Add(pdeFolder, "Folder").Width(170).NotSaved().Lookup([this] {
        QString folder = pdeFolder->GetEditText();
        if (BrowseForPath(folder))
            pdeFolder->SetEditText(folder);
    });
    right.Add(btnResetGrids, "Reset Grid Settings").OnClick([this] { ResetGridSettings(); });
}

// What Korvel reads and writes there is seen by every program that uses the same server.
static const struct {
    const char *Name, *Caption;
    QString TWorkstation::*Value;
} ServerFields[] = {{"pdeCalendarAddress", "Calendar (CalDAV)", &TWorkstation::CalendarAddress},
                    {"pdeContactsAddress", "Contacts (CardDAV)", &TWorkstation::ContactsAddress},
                    {"pdeMailFoldersAddress", "Mail Folders (IMAP)", &TWorkstation::MailFoldersAddress},
                    {"pdeMailLogin", "User Name", &TWorkstation::MailLogin},
                    {"pdeMailPassword", "Password", &TWorkstation::MailPassword}};

void TWorkStationSetup::DesignServers(Page &page)
{
    Page &group = page.Group(" Servers ");
    for (const auto &field : ServerFields) {
        const auto edit = group.New<TJexxEdit>(field.Name, field.Caption).Width(480).NotSaved();
        edit->SetPassword(field.Value == &TWorkstation::MailPassword);
    }
    auto *note = Own<QLabel>("lblServers");
    note->setWordWrap(true);
    page.Add(
        note,
        "Enter the addresses of your calendar, address book and mailbox as they appear in your mail program: https://cloud.example.com/calendars/ruth/work/, https://cloud.example.com/contacts/ruth/people/, imaps://mail.example.com. Without them, appointments and contacts open in your mail program one at a time.");
}

void TWorkStationSetup::FormCreate()
{
    TBaseOKCancelForm::FormCreate();
    tsPersonal->SetTabVisible(User.IsPersonalRole);
    if (User.IsPersonalRole) {
        FRoleTabs = MakeForm<TfrmManageTabRoles>();
        FRoleTabs->PersonalRoleOnly();
        FRoleTabs->Dock(tsPersonal);
    }
    ReadFields();
}

void TWorkStationSetup::FormShow()
{
    TBaseOKCancelForm::FormShow();
    if (FRoleTabs)
        FRoleTabs->Show();
}

void TWorkStationSetup::FormDestroy()
{
    if (FRoleTabs)
        FRoleTabs->Free();
    FRoleTabs = nullptr;
    TBaseOKCancelForm::FormDestroy();
}

// ---- Fields

void TWorkStationSetup::ReadFields()
{
    for (std::size_t i = 0; i < FPrograms.size(); ++i) {
        FPrograms[i].Path->setLEditText(WorkStation.ProgramPaths[i]);
        FPrograms[i].Label->setLEditText(WorkStation.ProgramDescriptions[i]);
        FPrograms[i].Parameter->setLEditText(WorkStation.ProgramParameters[i]);
        GetProgramIcon(WorkStation.ProgramPaths[i], FPrograms[i].Start);
    }
    pdneAppointment->SetLValue(WorkStation.DefaultAppointmentLength);
    pdneStart->SetLValue(WorkStation.StartofDay);
    pdneEnd->SetLValue(WorkStation.EndOfDay);
    pdckFirstAppointment->SetLChecked(WorkStation.ShowFirstAppointment);
    pdckRemoveCompleted->SetLChecked(WorkStation.RemoveCompletedAppointments);
    pdckRemoveOld->SetLChecked(WorkStation.RemoveOldAppointments);
    pdckSynchLogin->SetLChecked(WorkStation.AutoSynchAtLogin);
    pdckSynchExit->SetLChecked(WorkStation.AutoSynchAtExit);
    pdckSynchNew->SetLChecked(WorkStation.AutoSynchNewAppointments);
    pdckAutoDelete->SetLChecked(WorkStation.AutoDeleteAppointments);
    pdeAlarm->setLEditText(Shown(WorkStation.AlarmSound));
    pdeTemplate->setLEditText(Shown(WorkStation.EmailHTMLTemplate));
    pdeSignature->setLEditText(Shown(WorkStation.EmailSignature));
    pdeImage1->setLEditText(Shown(WorkStation.EmailHTMLImage1));
    pdeImage2->setLEditText(Shown(WorkStation.EmailHTMLImage2));
    pdeFolder->setLEditText(WorkStation.DefaultSaveFolder);
    for (const auto &field : ServerFields)
        Find<TJexxEdit>(field.Name)->setLEditText(WorkStation.*field.Value);
}

void TWorkStationSetup::PathEntered(const Program &program)
{
    const QString path = FullPath(program.Path->GetEditText());
    program.Path->SetEditText(path);
    if (program.Label->GetEditText().isEmpty())
        program.Label->SetEditText(QFileInfo(path).completeBaseName());
    GetProgramIcon(path, program.Start);
}

void TWorkStationSetup::LookUpFile(TJexxEdit *field, const QString &folder, const QString &filter)
{
    const QString known = field->GetEditText();
    const QString file = QFileDialog::getOpenFileName(this, field->GetLabel(),
                                                      known.isEmpty() ? folder : QFileInfo(known).path(), filter);
    if (!file.isEmpty())
        field->SetEditText(file);
}

// ---- Saving

bool TWorkStationSetup::ChangesMade()
{
    if (!CommitEdit())
        return true; // what was typed last
    for (const TJexPanel *field : All<TJexPanel>())
        if (field->CheckChange())
            return true;
    return FRoleTabs && FRoleTabs->Changed();
}

bool TWorkStationSetup::StartFits()
{
    return (pdneStart->GetValue() >= 0 && pdneStart->GetValue() <= 23) ||
           Refuse("Please enter a start of the workday from 0 to 23.", pdneStart);
}

bool TWorkStationSetup::EndFits()
{
    return (pdneEnd->GetValue() > pdneStart->GetValue() && pdneEnd->GetValue() <= 23) ||
           Refuse("Please enter an end of the workday after its start, up to 23.", pdneEnd);
}

bool TWorkStationSetup::MayBeSaved()
{
    if (pdneAppointment->GetValue() < 1 || pdneAppointment->GetValue() > 24 * 60)
        return Refuse("Please enter an appointment length from 1 to 1440 minutes.", pdneAppointment);
    return StartFits() && EndFits();
}

bool TWorkStationSetup::Save()
{
    if (FRoleTabs && FRoleTabs->Changed())
        FRoleTabs->Apply();
    for (std::size_t i = 0; i < FPrograms.size(); ++i) {
        const QString path = FPrograms[i].Path->GetEditText();
        WorkStation.ProgramPaths[i] = path;
        WorkStation.ProgramDescriptions[i] = path.isEmpty() ? QString() : FPrograms[i].Label->GetEditText();
        WorkStation.ProgramParameters[i] = path.isEmpty() ? QString() : FPrograms[i].Parameter->GetEditText();
    }
    WorkStation.DefaultAppointmentLength = pdneAppointment->GetEditText().toInt();
    WorkStation.StartofDay = pdneStart->GetEditText().toInt();
    WorkStation.EndOfDay = pdneEnd->GetEditText().toInt();
    WorkStation.ShowFirstAppointment = pdckFirstAppointment->GetChecked();
    WorkStation.RemoveCompletedAppointments = pdckRemoveCompleted->GetChecked();
    WorkStation.RemoveOldAppointments = pdckRemoveOld->GetChecked();
    WorkStation.AutoSynchAtLogin = pdckSynchLogin->GetChecked();
    WorkStation.AutoSynchAtExit = pdckSynchExit->GetChecked();
    WorkStation.AutoSynchNewAppointments = pdckSynchNew->GetChecked();
    WorkStation.AutoDeleteAppointments = pdckAutoDelete->GetChecked();
    const auto orNone = [](const TJexxEdit *edit) {
        return edit->GetEditText().isEmpty() ? QString("NONE") : edit->GetEditText();
    };
    WorkStation.AlarmSound = orNone(pdeAlarm);
    WorkStation.EmailHTMLTemplate = orNone(pdeTemplate);
    WorkStation.EmailSignature = orNone(pdeSignature);
    WorkStation.EmailHTMLImage1 = orNone(pdeImage1);
    WorkStation.EmailHTMLImage2 = orNone(pdeImage2);
    WorkStation.DefaultSaveFolder = pdeFolder->GetEditText();
    for (const auto &field : ServerFields)
        WorkStation.*field.Value = Find<TJexxEdit>(field.Name)->GetEditText();
    DressMailsAsSetUp();
    if (!SaveInternalConfigurationIntoLocalINIs())
        throw Exception("The settings could not be saved. Please check whether the disk is full.\n\n" + WorkFile());
    ReadFields();
    TellOpenScreens(GetScreenID(), {});
    return true;
}

bool TWorkStationSetup::TabsChanged() const
{
    return FRoleTabs && FRoleTabs->Applied();
}

void TWorkStationSetup::RefreshClick()
{
    if (RefreshPrompt())
        ReadFields();
}

void TWorkStationSetup::ResetGridSettings()
{
    if (!Confirmed(
            "Reset the column widths, sort orders,\nand 'AutoFit Columns' settings for your\ngrids back to their original values ?"))
        return;
    CopyGridIniFiles(true);
    for (const TForm *form : OpenForms())
        for (TJexGridSQL *grid : form->All<TJexGridSQL>())
            grid->RestoreDefaults();
    ShowMessageBox({.Text = "Your grid settings have been reset."});
}

bool ShowWorkstationSetup()
{
    const auto setup = MakeDialog<TWorkStationSetup>();
    setup->ShowModal();
    return setup->TabsChanged();
}

static const ScreenEntered workstationSetup({TLoader::ShowWorkstationSetup,
                                             "RE01",
                                             [](const TOpenRequest &) {
                                                 if (ShowWorkstationSetup() && zOrez2)
                                                     zOrez2->PersonalTabsChanged();
                                             },
                                             {.Key = {}, .Modal = true}});
