#include "customers/CallReportMenu.h"

#include "controls/JexGridSQL.h"
#include "controls/ScreenServices.h"
#include "foundation/Database.h"
#include "foundation/Paths.h"
#include "foundation/SqlText.h"
#include "foundation/User.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/HistoryAttachment.h"
#include "screens/ScreenRegister.h"

#include <QFile>
#include <QFileDialog>
#include <QScopedValueRollback>

namespace
{
constexpr char Screen[] = "CR01"; // whose folder the file dialogs remember
}

TCallReportMenu::TCallReportMenu(TJexPopupMenu &menu, TJexGridSQL &reports, TMenuItem &release)
    : FMenu(menu), FReports(reports), FRelease(release)
{
    FRelease.OnClick = [this] { FReleased = true; };
    FRelease.SetVisible(false);
}

QString TCallReportMenu::ID() const
{
    return FReports.GetRow() > 0 ? FReports.CellText("Call ID").trimmed() : QString();
}

QString TCallReportMenu::DivisionID() const
{
    return db1->ExecuteCommand(Sql("SELECT C.Division_ID FROM History H JOIN ContactMaster C ON C.Contact_ID = "
                                   "H.Contact_ID WHERE H.History_ID = ?",
                                   ID()));
}

void TCallReportMenu::Offer(bool ofOneContact)
{
    FMenu.clear();
    const bool canOpen = FindScreen("LoadContactCallReportForm"), mayChange = User.IsHistoryDelete;
    FMenu.Add("Master", OnOpen)->setEnabled(canOpen);
    for (const auto &[caption, loader] : {std::pair("Special Projects / Peak Season", "LoadDivisionProjectList"),
                                          std::pair("Target DOTs", "LoadDivisionTargetDOTList"),
                                          std::pair("Target Skills", "LoadDivisionTargetSkillList")})
        FMenu.Add(caption, [this, loader = loader] { OpenScreen(loader, {.Key = DivisionID()}); });
    FMenu.ItemByCaption("Target DOTs")->setVisible(!db1->ConfigSysYesNo("Korvel\\HideDOT"));
    FMenu.addSeparator();
    if (ofOneContact) {
        FMenu.Add("Add New Call Report", OnNew)->setEnabled(canOpen);
        FMenu.Add("Edit Call Report", OnOpen)->setEnabled(canOpen && mayChange);
    }
    if (ID().isEmpty())
        return;
    const QString type = FReports.CellText("Attachment").trimmed().toUpper();
    if (type.isEmpty()) {
        FMenu.Add("Add Attachment", [this] { Add(false); })->setEnabled(mayChange);
        FMenu.Add("Add Resume", [this] { Add(true); })->setEnabled(mayChange);
        return;
    }
    const QString kind = type == u"RESUME" ? "Resume" : "Attachment";
    FMenu.Add("View " + kind, [this] { View(); })->setEnabled(!FViewing);
    FMenu.Add("Edit " + kind, OnOpen)->setEnabled(canOpen && mayChange);
    FMenu.Add("Delete " + kind, [this] { Delete(); })->setEnabled(mayChange && !FViewing);
    FMenu.Add("Save " + kind + " As...", [this] { SaveAs(); });
}

// Its own program shows the file. What the user has changed there is stored again, unless it was released before.
void TCallReportMenu::View()
{
    const QString id = ID(),
                  file = db1->ReadWritePathConfigUserDSN() + QFileInfo(FReports.CellText("File Name")).fileName();
    const bool isResume = FReports.CellText("Attachment").compare("RESUME", Qt::CaseInsensitive) == 0;
    FetchHistoryAttachment(id, file, *db1);
    const QScopedValueRollback viewing(FViewing, true);
    FReleased = false;
    const bool changed =
        OLEWithAcrobatXSupport(file, FReleased, [this](bool visible) { FRelease.SetVisible(visible); });
    if (FReleased)
        return; // it is the user's own now
    if (changed && User.IsHistoryDelete)
        Store(id, file, isResume);
    QFile::remove(file);
}

void TCallReportMenu::Delete()
{
    if (!MessageMSG2("Delete this attachment?"))
        return;
    DeleteHistoryAttachment(ID(), *db1);
    FReports.RefreshSQL();
}

void TCallReportMenu::Add(bool asResume)
{
    QFileDialog dialog(&FReports, asResume ? "Add Resume" : "Add Attachment");
    PrepStandardOpenDlg(dialog, Screen);
    if (dialog.exec() != QDialog::Accepted)
        return;
    RememberFileOpenDlgFolder(dialog, Screen);
    const QString file = dialog.selectedFiles().first(), kind = QFileInfo(file).suffix().toUpper();
    if (asResume && kind != u"RTF" && kind != u"TXT") {
        asResume = false;
        if (!kind.isEmpty() &&
            !MessageMSG3(
                "The file you have selected to be added as a resume is the wrong type \nof file.  Resumes must be "
                "either RTF format or TXT format files.\n\nWould you like to save the file as an attachment to "
                "this history item instead?"))
            return;
    }
    Store(ID(), file, asResume);
}

void TCallReportMenu::Store(const QString &id, const QString &file, bool asResume)
{
    StoreHistoryAttachment(id, file, asResume, *db1);
    FReports.RefreshSQL();
}

void TCallReportMenu::SaveAs()
{
    QFileDialog dialog(&FReports, "Save Attachment");
    PrepStandardSaveDlg(dialog);
    dialog.selectFile(QFileInfo(FReports.CellText("File Name")).fileName());
    if (dialog.exec() == QDialog::Accepted)
        FetchHistoryAttachment(ID(), dialog.selectedFiles().first(), *db1);
}
