#include "customers/CallReportMenu.h"

#include "controls/grids/JexGridSQL.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "screens/register/ScreenRegister.h"

TCallReportMenu::TCallReportMenu(TJexPopupMenu &menu, TJexGridSQL &reports, TMenuItem &release)
    : FMenu(menu), FReports(reports), FFile(reports, "CR01", release)
{
    FFile.OnStored = [this] { FReports.RefreshSQL(); };
}

QString TCallReportMenu::ID() const
{
    return FReports.GetRow() > 0 ? FReports.CellText("Call ID") : QString();
}

QString TCallReportMenu::DivisionID() const
{
    return db1->ExecuteCommand(Sql("SELECT Division_ID FROM History WHERE History_ID = ?", ID()));
}

void TCallReportMenu::Offer(bool ofOneContact)
{
    FMenu.clear();
    const bool canOpen = MayOpen(TLoader::LoadContactCallReportForm),
               mayChange = User.IsHistoryDelete && Allows("CR01", stReadWriteChange);
    FMenu.Add("Master", OnOpen)->setEnabled(canOpen);
    for (const auto &[caption, loader] : {std::pair("Special Projects / Peak Season", TLoader::LoadDivisionProjectList),
                                          std::pair("Target DOTs", TLoader::LoadDivisionTargetDOTList),
                                          std::pair("Target Skills", TLoader::LoadDivisionTargetSkillList)})
        FMenu.Add(caption, [this, loader = loader] { OpenScreen(loader, {.Key = DivisionID()}); });
    FMenu.ItemByCaption("Target DOTs")->setVisible(!db1->ConfigSysYesNo(Setting::HideDOT));
    FMenu.addSeparator();
    if (ofOneContact)
        FMenu.Add("Add New Call Report", OnNew)->setEnabled(canOpen);
    FMenu.Add("Edit Call Report", OnOpen)->setEnabled(canOpen && mayChange);
    if (ID().isEmpty())
        return;
    const QString type = FReports.CellText("Attachment").toUpper();
    if (type.isEmpty()) {
        FMenu.Add("Add Attachment", [this] { RefreshAfter(FFile.Add(ID(), false)); })->setEnabled(mayChange);
        FMenu.Add("Add Resume", [this] { RefreshAfter(FFile.Add(ID(), true)); })->setEnabled(mayChange);
        return;
    }
    const QString kind = type == u"RESUME" ? "Resume" : "Attachment";
    FMenu.Add("View " + kind, [this] { FFile.View(Entry()); });
    FMenu.Add("Edit " + kind, OnOpen)->setEnabled(canOpen && mayChange);
    FMenu.Add("Delete " + kind, [this] { RefreshAfter(FFile.Delete(ID())); })->setEnabled(mayChange);
    FMenu.Add("Save " + kind + " As...", [this] { FFile.SaveAs(Entry()); });
}

THistoryFile::TEntry TCallReportMenu::Entry() const
{
    return {.HistoryID = ID(),
            .FileName = FReports.CellText("File Name"),
            .IsResume = FReports.CellText("Attachment").compare("RESUME", Qt::CaseInsensitive) == 0};
}

void TCallReportMenu::RefreshAfter(bool changed)
{
    if (changed)
        FReports.RefreshSQL();
}
