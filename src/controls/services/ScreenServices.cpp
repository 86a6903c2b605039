#include "controls/services/ScreenServices.h"

#include "controls/Hooks.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/Paths.h"
#include "foundation/user/LoginSettings.h"
#include "platform/forms/Form.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/OpenUrl.h"
#include "platform/system/Processes.h"

#include <QCoreApplication>
#include <QDir>
#include <QFileInfo>
#include <QLabel>
#include <QPlainTextEdit>
#include <QUrl>

// --- Questions ---

namespace
{
bool Ask(const QString &question, unsigned byDefault)
{
    return ShowMessageBox({.Text = question,
                           .Caption = gKorvelMessage,
                           .Type = TMsgType::Confirmation,
                           .Buttons = mbYes | mbNo,
                           .Default = byDefault}) == mrYes;
}
} // namespace

bool MessageDelete(const QString &dependents)
{
    QString text = "You are about to remove this record. ";
    if (!dependents.isEmpty())
        text += "Removing this record will also remove the following: \r\r" + dependents;
    return Ask(text + "\rContinue with DELETE ?", mbNo);
}

bool MessageDeleteAlone()
{
    return Ask("You are about to remove this record.\n\nThere are no related items.\n\nContinue with delete?", mbNo);
}

void MessageMSG(const QString &text)
{
    ShowMessageBox({.Text = text, .Caption = gKorvelMessage});
}

bool MessageMSG2(const QString &question)
{
    return Ask(question, mbNo);
}

bool MessageMSG3(const QString &question)
{
    return Ask(question, mbYes);
}

bool DisplayLookupWarningForAllRows()
{
    return db1->ConfigSysYesNo(Setting::LookUpsDisplayAllWarning);
}

bool DisplayLookupWarningForAllRowsPrompt(bool condition, bool force)
{
    const bool asks = force || (condition && DisplayLookupWarningForAllRows());
    return !asks || Ask("No search criteria has been entered.\rDisplay all rows?", mbYes);
}

void FormDestroyCommandWithFlag(const QString &command, TFormDestroyCommandFlag flag)
{
    if (MainForm())
        PostMessage(MainForm(), FormDestroyMessage, reinterpret_cast<qintptr>(new QString(command)), flag);
}

// --- Documents ---

// Office programs put a lock file beside an open document, which stays when they are killed.
bool IsWrittenElsewhere(const QString &folder)
{
    return !QDir(folder).entryList({".~lock.*#"}, QDir::Files | QDir::Hidden).isEmpty() &&
           std::ranges::any_of(RunningProcesses(),
                               [](const QString &program) { return program.startsWith("soffice"); });
}

// Others hold the file itself open.
bool IsOpenElsewhere(const QString &path)
{
    const QFileInfo file(path);
    const bool isWritten =
        file.isDir() ? IsWrittenElsewhere(path) : QFileInfo::exists(file.path() + "/.~lock." + file.fileName() + "#");
    return isWritten || HoldersOf({path}).first() > 0;
}

void HTMLHelp()
{
    const auto isOpen = [](const char *name) {
        for (TForm *form : OpenForms())
            if (Name(form).compare(QLatin1String(name), Qt::CaseInsensitive) == 0)
                return true;
        return false;
    };
    const TForm *active = ActiveForm();
    // The dialogs above the Payroll and Accounting Manager are its own.
    const bool isAccounting = active && (Name(active) == "frmBrevaneControlCenter" ||
                                         (active->isModal() && isOpen("frmBrevaneControlCenter")));
    const auto &[manual, page] = isAccounting ? std::pair(QString("Accounting"), Setting::AccountingManual)
                                 : isOpen("frmAdmin")
                                     ? std::pair(QString("Administrator"), Setting::AdministratorManual)
                                     : std::pair(QString("User"), Setting::UserManual);
    QString address = db1->ConfigSysReadString(page);
    if (address.isEmpty()) // the short one that comes with the program
        address = GetReadOnlyPathApplication() + "Help/" + manual + " Manual.html";
    if (ControlHooks::ShowWebPage)
        ControlHooks::ShowWebPage(address, "Korvel " + manual + " Help");
    else if (!OpenUrl(QUrl::fromUserInput(address)))
        MessageMSG(
            "The " + manual +
            " manual could not be opened. Please ask an administrator to check its web address in Manage System Keys.");
}

static void OfferHelp()
{
    ControlHooks::ShowHelp = [](const QString &) { HTMLHelp(); };
}
Q_COREAPP_STARTUP_FUNCTION(OfferHelp)

// --- Texts and pictures ---

void FillMemoWithInformation(const QString &command, QPlainTextEdit &memo)
{
    memo.setPlainText(db1->GetSpecNRowSetsToList(command).join('\n'));
}

void FillMemoWithInformation(const QString &command, QLabel &label)
{
    label.setText(db1->GetSpecNRowSetsToList(command).join('\n'));
}

void LoadScaledImage(const QString &fileName, QLabel &image, const QWidget &panel)
{
    const QPixmap picture(fileName);
    image.setPixmap(picture.isNull() ? picture
                                     : picture.scaled(panel.size(), Qt::KeepAspectRatio, Qt::SmoothTransformation));
    image.setAlignment(Qt::AlignCenter);
}

QString EmployeeNameFromID(const QString &employee, bool withMiddleName)
{
    const auto rows = db1->GetRows(
        Sql("SELECT RTRIM(First_Name), RTRIM(Middle_Name), RTRIM(Last_Name) FROM EmployeeMaster WHERE EMPLOYEE_ID = ?",
            employee));
    if (rows.isEmpty())
        return {};
    QStringList names = rows.first();
    if (!withMiddleName)
        names.removeAt(1);
    names.removeAll({});
    return names.join(' ');
}
