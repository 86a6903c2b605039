#include "desktop/login/StartUp.h"

#include "controls/Hooks.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/GridMetrics.h"
#include "controls/services/JexMessageDlg.h"
#include "controls/services/ProblemReport.h"
#include "controls/services/ScreenServices.h"
#include "desktop/login/LoginForm.h"
#include "desktop/window/MainWindow.h"
#include "foundation/Globals.h"
#include "foundation/Hooks.h"
#include "platform/forms/Messages.h"
#include "platform/system/Processes.h"
#include "screens/bases/BaseScrollForm.h"
#include "screens/dialogs/ErrorDescription.h"
#include "screens/dialogs/WebBrowser.h"
#include "screens/register/WindowList.h"

#include <QApplication>

namespace
{
// An update is waiting for this program to end. A question that is being shown has to be answered first.
void CloseForUpdate()
{
    if (zOrez2 && zOrez2->FLoginForm->Modal())
        zOrez2->FLoginForm->Close();
    else if (zOrez2 && !QApplication::activeModalWidget())
        zOrez2->Close();
}

void ConnectLowerLayers()
{
    ShowDatabaseMessages();
    SPRProcedure = [](const QStringList &messages) {
        BugReport("Error From ErrorHandlerBugReport", smShow, messages, AskErrorDescription());
    };
    ControlHooks::ShowHelp = [](const QString &) { HTMLHelp(); };
    ControlHooks::ShowWebPage = [](const QString &address, const QString &title) {
        ShowWebBrowserForm(title, address, QApplication::activeModalWidget());
    };
    Hooks::IsFormOpen = [](const QString &name) {
        for (const TForm *form : OpenForms())
            if (Name(form).compare(name, Qt::CaseInsensitive) == 0)
                return true;
        return false;
    };
    Hooks::CodeList = [](const QString &table) {
        const auto list = IOS.find(table.toUpper());
        return list == IOS.end() ? QStringList() : list->second;
    };
    Hooks::ReportProblem = [](const QString &failure) { BugReport(failure, smShow); };
    Hooks::ConnectionReplaced = [] {
        for (TForm *form : OpenForms())
            if (auto *screen = dynamic_cast<TBaseScrollForm *>(form))
                screen->ConnectionReplaced();
    };
    OnCloseRequest([] { Later(qApp, CloseForUpdate); }); // not within a statement: closing asks the database
}
} // namespace

TeDesk2 *MakeDesktop()
{
    QCoreApplication::setApplicationVersion("17." + BUILD_VERSION_MAJOR);
    ConnectLowerLayers();
    if (QCoreApplication::arguments().filter("-RWPATH=", Qt::CaseInsensitive).isEmpty()) // it names another folder
        CopyGridIniFiles();
    windowlist = MakeForm<TWindowList>();
    auto *mainWindow = MakeForm<TeDesk2>();
    SetMainForm(mainWindow);
    return mainWindow;
}
