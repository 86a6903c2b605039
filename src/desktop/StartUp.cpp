/*
 * Fills the hooks of the lower layers and then makes the windows of the desktop. MakeDesktop keeps
 * that order so that the hooks are set before the window list and the main window are made. The
 * main window comes last, is set as the main form and is returned.
 */
#include "desktop/StartUp.h"

#include "controls/GridMetrics.h"
#include "controls/Hooks.h"
#include "controls/JexCombo.h"
#include "controls/JexMessageDlg.h"
#include "controls/ProblemReport.h"
#include "controls/ScreenServices.h"
#include "desktop/MainWindow.h"
#include "foundation/Hooks.h"
#include "screens/ErrorDescription.h"
#include "screens/WindowList.h"

namespace
{
void ConnectLowerLayers()
{
    ShowDatabaseMessages();
    SPRProcedure = [](const QStringList &messages) {
        BugReport("Error From ErrorHandlerBugReport", smShow, messages, AskErrorDescription());
    };
    ControlHooks::ShowHelp = [](const QString &) { HTMLHelp(); };
    Hooks::IsFormOpen = [](const QString &name) {
        for (const TForm *form : OpenForms())
            if (Name(form).compare(name, Qt::CaseInsensitive) == 0)
                return true;
        return false;
    };
    // Looked up in capitals, whatever the caller's spelling; an unknown table gives an empty list.
    Hooks::CodeList = [](const QString &table) {
        const auto list = IOS.find(table.toUpper());
        return list == IOS.end() ? QStringList() : list->second;
    };
    Hooks::ReportProblem = [](const QString &failure) { BugReport(failure, smShow); };
}
} // namespace

TeDesk2 *MakeDesktop()
{
    ConnectLowerLayers();
    CopyGridIniFiles();
    windowlist = MakeForm<TWindowList>();
    auto *mainWindow = MakeForm<TeDesk2>();
    SetMainForm(mainWindow);
    return mainWindow;
}
