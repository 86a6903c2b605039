// The assignments of a period whose evaluation forms go out: to the employees, or to the customers' supervisors.
#include "controls/fields/DateRange.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/JexPopupMenu.h"
#include "controls/layout/Page.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/LoginSettings.h"
#include "foundation/user/User.h"
#include "history/AddAppointment.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/bases/RecordOwner.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/Act.h"
#include "screens/shared/Dossier.h"
#include "screens/shared/GroupMail.h"

namespace
{
class TfrmEvaluation : public TBaseViewGridForm
{
public:
    explicit TfrmEvaluation(bool merit) : IsMerit(merit)
    {
        SetScreenID(merit ? "PM02" : "PS02");
        SetTitle(merit ? "Print Assignment Merit" : "Print Employee Satisfaction");
        resize(Scaled(1000, this), Scaled(600, this));
        FSelectMenuItem->SetVisible(false);
        FPrint = mnuMain->Insert(1, "Print<br>Selected", 0, [this] { SendSelected(true); });
        FMail = mnuMain->Insert(2, "Email<br>Selected", 0, [this] { SendSelected(false); });
        FTick = {mnuMain->Insert(3, "Select All", 0, [this] { TickRows(*viewGridSQL, "Select", true); }),
                 mnuMain->Insert(4, "Unselect All", 0, [this] { TickRows(*viewGridSQL, "Select", false); })};
        FChooseMail = mnuMain->Insert(5, "Select for Email...");
        popMail->Add("Select for Email", [this] { ChooseForMail("1"); });
        popMail->Add("Unselect for Email", [this] { ChooseForMail("0"); });
        popMail->Add("Select All for Email", [this] { TickRows(*viewGridSQL, "Email ?", true); });
        popMail->Add("Unselect All for Email", [this] { TickRows(*viewGridSQL, "Email ?", false); });
        On(popMail, &QMenu::aboutToShow, [this] {
            const QString chosen = viewGridSQL->CellText("Email ?");
            popMail->actions()[0]->setEnabled(chosen == u"0");
            popMail->actions()[1]->setEnabled(chosen == u"1");
        });
        FChooseMail->SetPopupMenu(popMail);
    }

    void Design() override
    {
        Page page(Content());
        Page &criteria = page.Group(" Search Criteria ");
        criteria.Add(pdcbUser, "User").Codes("cfg_UserProfile").OnChange([this] { mnuRefreshClick(); });
        criteria.Add(DateRange);
        page.Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure(IsMerit ? "GRID_LIST_ASSIGNMENT_TAMSIN" : "GRID_LIST_SATISFACTION_TAMSIN");
        if (!CustomTamsin)
            viewGridSQL->HideColumn("Email ?");
    }

    void FormShow() override
    {
        TBaseViewGridForm::FormShow();
        pdcbUser->FillCombo();
        SelectOwnCalendar(*pdcbUser);
        DateRange->ThisMonth();
        DateRange->OnChange = [this] { mnuRefreshClick(); };
        mnuRefreshClick();
    }

    void RecordSaved(const QString &screenId, const QString &) override // these were printed
    {
        if (screenId == GetScreenID())
            viewGridSQL->ReadAgain(); // what is ticked by now stays so
    }
    void mnuRefreshClick() override
    {
        const WaitCursor wait;
        viewGridSQL->SetJexSQLParameters(Sql("?, ", pdcbUser->GetCDCode()) + DateRange->GetStartDateSQLText() + ", " +
                                         DateRange->GetEndDateSQLText());
        viewGridSQL->RefreshSQL();
        EnableDisable();
        StatusBar1->SetText(QString("%L1 items match the search criteria").arg(viewGridSQL->GetRowCount()));
    }

    void EnableDisable() override
    {
        TBaseViewGridForm::EnableDisable();
        const bool anyRow = viewGridSQL->GetRowCount() > 0;
        FPrint->SetEnabled(anyRow && User.IsPrintDossier);
        for (TMenuItem *item : FTick)
            item->SetEnabled(anyRow);
        const bool mayMail = User.IsPrintDossier && CustomTamsin && User.MSWordAccessOK && User.MSOutlookAccessOK &&
                             HasAny(*viewGridSQL, "Email ?");
        FMail->SetEnabled(mayMail);
        FChooseMail->SetEnabled(mayMail);
        viewGridSQL->PopupMenu = mayMail ? popMail : nullptr;
    }

    const bool IsMerit;

private:
    void ChooseForMail(const QString &chosen)
    {
        if (!viewGridSQL->CellText("Email ?").isEmpty())
            viewGridSQL->SetCellText("Email ?", chosen);
    }
    void SendSelected(bool print)
    {
        if (!GlobalTamsinList.isEmpty()) {
            ShowMessageBox({.Text = print ? "Tamsins are already being printed" : "Tamsins are already being emailed"});
            return;
        }
        const std::vector<int> rows = viewGridSQL->TickedRows(print ? "Select" : "Email ?");
        if (rows.empty()) {
            ShowMessageBox({.Text = print ? "Nothing selected for printing" : "Nothing selected for email"});
            return;
        }
        if (!StillAsShown(*viewGridSQL, rows)) // a colleague may have sent them
            return;
        QStringList assignments;
        for (const int row : rows)
            assignments << viewGridSQL->CellText("Assignment ID", row);
        assignments = OfOpenBranches("OA", assignments);
        for (const int row : rows)
            if (const QString id = viewGridSQL->CellText("Assignment ID", row); assignments.contains(id))
                GlobalTamsinList << id + viewGridSQL->CellText("Email Address", row);
        if (GlobalTamsinList.isEmpty())
            return;
        PrintDossier(IsMerit ? "frmPrepareMeritEvaluation" : "frmPrepareEmployeeSatisfaction", "X", print, !print);
        mnuRefreshClick();
    }

    TMenuItem *FPrint, *FMail, *FChooseMail;
    std::array<TMenuItem *, 2> FTick;
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser");
    TDateRange *DateRange = Own<TDateRange>("DateRange");
    TJexPopupMenu *popMail = Own<TJexPopupMenu>("popMail");
};

const ScreenEntered Entered({.Loader = TLoader::PrintEmployeeSatisfactionOrAssignmentMerit,
                             .ScreenID = "PM02",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     const bool merit = request.Context == u"MERIT";
                                     OpenInQueue<TfrmEvaluation>([=](auto &open) { return open.IsMerit == merit; },
                                                                 [](auto &) {}, merit);
                                 },
                             .Sample = {.Context = "MERIT"},
                             .Of = KeyOf("OA")});
} // namespace
