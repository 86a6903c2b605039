// The assignments of a period whose evaluation forms go out: to the employees, or to the customers' supervisors.
#include "controls/fields/DateRange.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "history/AddAppointment.h"
#include "platform/forms/Cursor.h"
#include "platform/forms/MessageBox.h"
#include "platform/forms/Style.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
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
        FPrint = mnuMain->Insert(1, "Print<br>Selected", 0, [this] { PrintSelected(); });
        FTick = {mnuMain->Insert(2, "Select All", 0, [this] { TickRows(*viewGridSQL, "Select", true); }),
                 mnuMain->Insert(3, "Unselect All", 0, [this] { TickRows(*viewGridSQL, "Select", false); })};
    }

    void Design() override
    {
        Page page(Content());
        Page &criteria = page.Group(" Search Criteria ");
        criteria.Add(pdcbUser, "User").Codes("cfg_UserProfile").OnChange([this] { mnuRefreshClick(); });
        criteria.Add(DateRange);
        page.Add(viewGridSQL);
        viewGridSQL->SetJexSQLProcedure(IsMerit ? "GRID_LIST_ASSIGNMENT_TAMSIN" : "GRID_LIST_SATISFACTION_TAMSIN");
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
    }

    const bool IsMerit;

private:
    void PrintSelected()
    {
        if (!GlobalTamsinList.isEmpty()) {
            ShowMessageBox({.Text = "Tamsins are already being printed"});
            return;
        }
        GlobalTamsinList = TickedValues(*viewGridSQL, "Select", "Assignment ID");
        if (GlobalTamsinList.isEmpty()) {
            ShowMessageBox({.Text = "Nothing selected for printing"});
            return;
        }
        PrintDossier(IsMerit ? "frmPrepareMeritEvaluation" : "frmPrepareEmployeeSatisfaction", "X");
        mnuRefreshClick();
    }

    TMenuItem *FPrint;
    std::array<TMenuItem *, 2> FTick;
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser");
    TDateRange *DateRange = Own<TDateRange>("DateRange");
};

const ScreenEntered Entered({.Loader = TLoader::PrintEmployeeSatisfactionOrAssignmentMerit,
                             .ScreenID = "PM02",
                             .Open =
                                 [](const TOpenRequest &request) {
                                     const bool merit = request.Context == u"MERIT";
                                     OpenInQueue<TfrmEvaluation>([=](auto &open) { return open.IsMerit == merit; },
                                                                 [](auto &) {}, merit);
                                 },
                             .Sample = {.Context = "MERIT"}});
} // namespace
