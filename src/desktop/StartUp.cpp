#include "desktop/StartUp.h"

#include "controls/GridMetrics.h"
#include "controls/JexCombo.h"
#include "controls/ProblemReport.h"
#include "desktop/MainWindow.h"
#include "foundation/Hooks.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "screens/WindowList.h"

namespace
{
TMsgType KindOf(TMessageType type)
{
    switch (type) {
    case mtWarning:
        return TMsgType::Warning;
    case mtError:
        return TMsgType::Error;
    case mtConfirmation:
        return TMsgType::Confirmation;
    default:
        return TMsgType::Information;
    }
}

void ConnectLowerLayers()
{
    if (!Hooks::ShowMessage)
        Hooks::ShowMessage = [](const TMessageRecord &message) {
            ShowMessageBox(
                {.Text = message.MessageString, .Caption = message.Caption, .Type = KindOf(message.MsgType)});
        };
    if (!Hooks::ShowMessages)
        Hooks::ShowMessages = [](const TMessageList &messages) {
            QStringList texts;
            for (const TMessageRecord &message : messages)
                texts << message.MessageString;
            if (!texts.isEmpty())
                ShowMessageBox({.Text = texts.join("\n\n"), .Type = KindOf(messages.first().MsgType)});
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
