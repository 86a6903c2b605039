// Care of the database: statistics, locks that a lost workstation has left behind, the log of this run.
#include "admin/admin.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/services/Logs.h"
#include "foundation/values/Formats.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "screens/bases/BForm.h"
#include "screens/dialogs/StatusWindow.h"
#include "screens/register/WindowQueue.h"

#include <QPlainTextEdit>

namespace
{
class TfrmClearRecordLocks : public TBForm
{
public:
    void Design() override
    {
        SetCaption("Clear Record Locks");
        Page page(this);
        page.Add(pdcbUser, "Clear Records Locked by User").Codes({}).NoClear().NotSaved().Width(200);
        Page &buttons = page.Buttons();
        buttons.Add(btnOK, "&OK").OnClick([this] { Clear(); });
        buttons.Add(btnCancel, "&Cancel").OnClick([this] { bExitClick(); });
        btnOK->setDefault(true);
        SetCancelButton(btnCancel);
    }
    void FormShow() override
    {
        TBForm::FormShow();
        pdcbUser->SetItems(QStringList(All) +
                           db1->GetOneColumn("SELECT DISTINCT user_id FROM CFG_LOCK ORDER BY user_id", 1));
        pdcbUser->SetItemIndex(0);
    }

private:
    // What workstations that have ended left behind.
    static int FreeTheDead(const QString &whose)
    {
        int count = 0;
        for (const TNamedRow &lock : db1->Rows("SELECT TABLE_NAME, ID FROM CFG_LOCK WHERE Lock_Type = 'R'" + whose))
            count += db1->ExecuteCommand(Sql("EXECUTE LOCK_FREE_DEAD ?, ?", lock.Text("TABLE_NAME"), lock.Text("ID")))
                         .toInt();
        return count;
    }
    static bool MayTakeFromTheLiving(const QString &whose)
    {
        QStringList users;
        for (const QStringList &user : db1->GetRows("SELECT user_id, COUNT(*) FROM CFG_LOCK WHERE Lock_Type = 'R'" +
                                                    whose + " GROUP BY user_id ORDER BY user_id"))
            users << user[0] + ":  " + user[1];
        return users.isEmpty() ||
               Confirmed(
                   "These users are working on records right now:\n\n" + users.join('\n') +
                       "\n\n"
                       "If you clear their locks, someone else can change the same records, and one of them will lose their changes.\n\n"
                       "Clear the locks anyway?",
                   mbNo, TMsgType::Warning);
    }
    void Clear()
    {
        const QString user = pdcbUser->GetEditText(), whose = user == All ? QString() : Sql(" AND user_id = ?", user);
        int count = FreeTheDead(whose);
        if (!MayTakeFromTheLiving(whose))
            return;
        TStoredProcedure clear("JexWKS_CLIENT_CLEAR_LOCKS");
        clear.ParamByName("UserKey").SetAsString(user == All ? QString() : user);
        try {
            const QuietErrors quiet(*db1);
            clear.Execute();
        } catch (const ESQLError &error) {
            ShowMessageBox(
                {.Text =
                     "Problem encountered clearing locks. \r\nPlease contact product support if this problem persists.\r\n\r\nError detail: " +
                     error.Message(),
                 .Type = TMsgType::Warning});
            return;
        }
        count += int(clear.ParamByName("LockCount").GetAsInteger());
        ShowMessageBox({.Text = QString("Clear operation complete.\r\n\r\n%1 record %2 been cleared%3")
                                    .arg(QString::number(count), count == 1 ? "lock has" : "locks have",
                                         user == All ? QString() : " for " + user)});
        SetModalResult(mrOk);
    }
    static inline const QString All = "(ALL)";
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser");
    TJexButton *btnOK = Own<TJexButton>("btnOK"), *btnCancel = Own<TJexButton>("btnCancel");
};

class TfrmDebug : public TBForm
{
public:
    void Design() override
    {
        SetCaption("Debug");
        resize(Scaled(900, this), Scaled(600, this));
        Page page(this);
        page.Add(mmLog);
        mmLog->setReadOnly(true);
        mmLog->setLineWrapMode(QPlainTextEdit::NoWrap);
        mmLog->setPlainText(InternalLog().join(u'\n'));
        page.Buttons().Add(btnClose, "&Close").OnClick([this] { bExitClick(); });
        SetCancelButton(btnClose);
    }

private:
    QPlainTextEdit *mmLog = Own<QPlainTextEdit>("mmLog");
    TJexButton *btnClose = Own<TJexButton>("btnClose");
};
} // namespace

void ClearRecordLocks()
{
    OpenModalInQueue<TfrmClearRecordLocks>([](auto &) {});
}

void ShowInternalLog()
{
    OpenModalInQueue<TfrmDebug>([](auto &) {});
}

// The server plans its queries by them.
void UpdateStatistics()
{
    const QStringList tables = db1->GetOneColumn("SELECT name FROM sysobjects WHERE type = 'U' ORDER BY name", 1);
    QStringList failed;
    {
        const WaitCursor wait;
        const QuietErrors quiet(*db1);
        StatusWindow status("Update Statistics", {}, int(tables.size()));
        for (const QString &table : tables) {
            status.SetText(table);
            try {
                db1->ExecuteCommand(Sql("UPDATE STATISTICS ?", SqlName(table)));
            } catch (const ESQLError &) {
                failed << table;
            }
            status.Step();
        }
    }
    if (!failed.isEmpty())
        return ShowText("The statistics of these tables could not be updated:\n\n" + failed.join(", "), mtWarning);
    db1->ExecuteCommand(
        Sql("EXECUTE JexConfigWriteString 'Korvel\\StatisticsUpdated', ?", DateTimeText(DateTime::Now())));
}
