// What screens and background steps ask of the main window: messages, handled one after the other.
#include "controls/captions/CustomLabels.h"
#include "controls/services/ScreenServices.h"
#include "desktop/Hooks.h"
#include "desktop/window/DeskTop.h"
#include "desktop/window/MainWindow.h"
#include "desktop/workstation/Updates.h"
#include "foundation/Context.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/services/Logs.h"
#include "platform/forms/Handler.h"
#include "platform/forms/MessageBox.h"
#include "screens/register/WindowQueue.h"

namespace
{
// The text that came with a message.
template <class T> T Taken(qintptr pointer)
{
    const std::unique_ptr<T> value(reinterpret_cast<T *>(pointer));
    return value ? *value : T();
}
} // namespace

void TeDesk2::ListenToMessages()
{
    OnMessage(WM_DOMINIMIZE, [this](TMessage &message) {
        if (InitializationComplete)
            message.WParam == 0 ? MinimizeAllForms() : ReshowWindows();
    });
    OnMessage(WM_ADDHISTORY, [](TMessage &message) {
        const QString key = Taken<QString>(message.WParam);
        const auto context = std::size_t(message.LParam);
        if (g_wq.NewWindow() > 0 && context < ContextCount)
            OpenScreen(TLoader::LoadCompletePlannerForm, {key, JEX_CONTEXT_IDS[context], {"HISTORY"}});
    });
    OnMessage(WM_CHECKDUPEMP, [](TMessage &message) {
        const auto employee = Taken<TDuplicateCheck>(message.LParam);
        if (g_wq.NewWindow() > 0)
            OpenScreen(TLoader::CheckDupEmp, {employee.EmployeeID, {}, {employee.LastName, employee.FirstName}, true});
    });
    OnMessage(WM_DOMAXIMIZE, [this](TMessage &) { updateGeometry(); });
    OnMessage(WM_UPDATECAPTIONS, [this](TMessage &) {
        ForAllWindows(RefreshCaptions);
        PostMessage(this, WM_UPDATECOLOURS);
    });
    OnMessage(WM_UPDATECOLOURS, [this](TMessage &) { ForAllWindows(ChangeColors); });
    OnMessage(WM_DOSSIERDONE, [](TMessage &message) { Fire(DesktopHooks::DossierDone, message.WParam == 1); });
    OnMessage(WM_ENDPROGRAM, [this](TMessage &) { Close(); });
    OnMessage(WM_LOGINWARNING, [](TMessage &) {
        if (const QString warning = db1->ConfigSysReadString(Setting::LoginWarning); !warning.isEmpty())
            ShowMessageBox({.Text = warning, .Type = TMsgType::Warning});
    });
    OnMessage(WM_SYNCHOUTLOOK, [this](TMessage &) { SynchronizeOutlook(); });
    OnMessage(WM_INITTABPAGES, [this](TMessage &) { InitTabPages(); });
    OnMessage(FormDestroyMessage,
              [this](TMessage &message) { MyDoUnlock(Taken<QString>(message.WParam), int(message.LParam)); });
}

void TeDesk2::ForAllWindows(const std::function<void(TForm *)> &work)
{
    work(this);
    for (TForm *form : g_wq.Forms())
        work(form);
}

// ---- Deferred commands: first in, first out, never two at once

void TeDesk2::MyDoUnlock(const QString &command, int kind)
{
    const QString entry = QString::number(kind) + u':' + command;
    if (kind != CHECK_AUTO_UPDATE_FLAG || !UnlockSQLList.contains(entry))
        UnlockSQLList << entry;
    if (bExecutingUnlock)
        return; // the running loop takes it
    bExecutingUnlock = true;
    while (!UnlockSQLList.isEmpty() && !FClosing) {
        const QString first = UnlockSQLList.first();
        bool isNumber = false;
        const int number = first.section(u':', 0, 0).toInt(&isNumber);
        if (!isNumber)
            LogCmd("Exception error in UnlockDB:" + first);
        Guarded([&] { RunDeferred(number, first.section(u':', 1)); });
        UnlockSQLList.removeFirst();
    }
    bExecutingUnlock = false;
}

void TeDesk2::RunDeferred(int kind, const QString &text)
{
    switch (kind) {
    case fdUnLock:
        if (UnLockDB && UnLockDB->Active())
            UnLockDB->ExecuteCommand(text);
        break;
    case VELMORA_LABEL_FLAG: { // how many web submissions wait for this user
        if (!UnLockDB || !UnLockDB->Active())
            break;
        const int waiting = UnLockDB->ExecuteCommand(text).toInt();
        for (const char *menu : {"Employee", "Miscellaneous"})
            if (TMenuItem *item = mnuUser->MenuItemByCaption(menu)->SubMenuItemByCaption("Velmora", true))
                item->SetCaption(waiting > 0 ? QString("&Velmora (%1)").arg(waiting) : "&Velmora");
        break;
    }
    case LOAD_EMPLOYEE_MASTER_FLAG:
        OpenScreen(TLoader::LoadEmployeeMasterForm, {text});
        break;
    case CHECK_AUTO_UPDATE_FLAG:
        if (UpdateKorvel(false, nullptr, *UnLockDB))
            FEDesk->BailOutUnconditionally();
        break;
    case LOADINFO_FLAG:
        Fire(DesktopHooks::LoadSearchDetails, text.toInt());
        break;
    default:
        break;
    }
}
