// The tasks that the calendar suggests for a day.
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "history/TaskList.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/bases/ListForm.h"
#include "screens/register/WindowQueue.h"

namespace
{
class TfrmSuggestedTasks : public TListForm
{
public:
    TfrmSuggestedTasks(const TListScreen &screen, const QString &user, QDate day) : TListForm(screen)
    {
        Parameters = [=] { return Sql("?, 1, 0, ?, 1", user, day); };
        FDelete = mnuMain->Insert(mnuMain->IndexOf(FPrintGridMenuItem) + 1, "Delete", 0, [this] { Delete(); });
    }

    void Design() override
    {
        popCommands->Add("Complete Suggested Task", [this] { OpenAs("HISTORY"); });
        popCommands->Add("Reschedule Task", [this] { OpenAs("RESCHEDULETASK"); });
        popCommands->Add("Schedule as Appointment", [this] { OpenAs("SCHEDULEAPPOINTMENT"); });
        TListForm::Design();
        viewGridSQL->SetAgenda();
    }
    void mnuSelectClick() override { OpenAs("SCHEDULEAPPOINTMENT"); }
    void EnableDisable() override
    {
        TListForm::EnableDisable();
        FDelete->SetEnabled(viewGridSQL->GetRowCount() > 0 && HereIAm1->MayDelete());
    }

private:
    // The list follows by itself what becomes of a task.
    void OpenAs(const char *formType)
    {
        if (OpenTask(*viewGridSQL, formType))
            CloseUnlessKept();
    }
    void Delete()
    {
        if (Confirmed("You are about to remove this Task entry. \nContinue with delete?"))
            DeleteTickedTasks(*viewGridSQL);
    }
    TMenuItem *FDelete;
};
} // namespace

void ShowSuggestedTasks(const QString &user, QDate day)
{
    static const QByteArray procedure = TaskListProcedure().toLatin1();
    static const TListScreen screen{.ScreenID = "TS01",
                                    .Caption = "Suggested Tasks for Today",
                                    .Procedure = procedure.constData(),
                                    .Key = "Planner ID",
                                    .Opens = TLoader::LoadOpenPlannerForm};
    OpenModalInQueue<TfrmSuggestedTasks>([](auto &) {}, screen, user, day);
}
