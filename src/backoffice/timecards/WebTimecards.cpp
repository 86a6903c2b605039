#include "backoffice/timecards/WaitingHours.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/values/Dates.h"
#include "screens/register/ScreenRegister.h"

// ---- Which of them are imported

class TWebTimecardsImportTypeForm : public TBaseOKCancelForm
{
public:
    TWebTimecardsImportTypeForm()
    {
        SetScreenID("EC02");
        SetTitle("Timecard Import Status");
    }
    void Design() override
    {
        Page page(Content());
        for (const Status &status : Statuses)
            page.Add(status.Box, status.Caption).NotSaved();
    }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        for (const Status &status : Statuses) {
            const bool may = Allows(status.Right, stReadWriteChangeDelete); // a reader imports none
            SetEnabled(status.Box, may);
            status.Box->SetChecked(may && *status.Letter == 'A');
        }
    }
    QString Chosen() const // "/A/P/"
    {
        QString letters = "/";
        for (const Status &status : Statuses)
            if (status.Box->GetChecked())
                letters += QString(status.Letter) + '/';
        return letters;
    }

protected:
    bool MayBeSaved() override
    {
        return Chosen() != u"/" || Refuse("Please select the items you would like to import");
    }

private:
    struct Status {
        const char *Letter, *Caption, *Right;
        TJexCheckbox *Box;
    };
    const std::array<Status, 4> Statuses{
        {{"0", "&Editing", "EC07", Own<TJexCheckbox>("pdckEditing")},
         {"P", "&Pending Supervisor Approval", "EC05", Own<TJexCheckbox>("pdckPending")},
         {"A", "&Approved", "EC04", Own<TJexCheckbox>("pdckApproved")},
         {"R", "&Rejected", "EC06", Own<TJexCheckbox>("pdckRejected")}}};
};

// ---- All groups

// Hours that employees and supervisors entered on the web portal, by branch, customer and week.
class TWebTimecardForm : public TWaitingHoursForm
{
public:
    TWebTimecardForm() : TWaitingHoursForm(Web) {}
    void FormShow() override;

    TJexCombo *pdcbNotifyType = Own<TJexCombo>("pdcbNotifyType");
    TJexButton *btnRequest = Own<TJexButton>("btnRequest");
    QLabel *lblRequest = Own<QLabel>("lblRequest");

protected:
    void DesignBelow(Page &page) override;
    void ShowDetails() override;
    bool MayBeImported() override;
    QString CheckOut(int row) const override;

private:
    static constexpr Kind Web{"EC02", "Wrenlow Web Timecards", "GRID_WEB_TIMECARD_SUMMARY",
                              "Jex_GET_WEB_TIMECARD_CUSTOMERS", "WebTimecardMakeBatches"};
    void RequestApprovals();
    void ShowNotification();
    bool HasPortal() const { return FHasPortal; }
    QString FStatuses;                                                                   // to be imported
    const bool FHasPortal = !db1->ConfigSysReadString(Setting::WrenlowSiteID).isEmpty(); // in this database
};

static const ScreenEntered Entered{{.Loader = TLoader::LoadWebTimecards,
                                    .ScreenID = "EC02",
                                    .Open = [](const TOpenRequest &) { MakeDialog<TWebTimecardForm>()->ShowModal(); },
                                    .Needs = {&TUser::IsPennonEdit}}};

void TWebTimecardForm::DesignBelow(Page &page)
{
    Page &request = page.Group(" Request Approvals ");
    if (HasPortal())
        request.Add(pdcbNotifyType, "Notification").NotSaved().OnClick([this] { ShowNotification(); });
    request.Add(lblRequest);
    lblRequest->setWordWrap(true);
    lblRequest->setTextFormat(Qt::PlainText);
    request.Add(btnRequest, "Request Approvals").OnClick([this] { RequestApprovals(); });
}

void TWebTimecardForm::FormShow()
{
    TWaitingHoursForm::FormShow();
    SetVisible(pdcbNotifyType, HasPortal());
    if (HasPortal())
        pdcbNotifyType->FillComboCommand("SELECT Description FROM portal_timecard_notify_type ORDER BY Description");
    ShowNotification();
}

void TWebTimecardForm::ShowNotification()
{
    const QString type = pdcbNotifyType->GetEditText();
    lblRequest->setText(
        HasPortal()
            ? db1->ExecuteCommand(
                  Sql("SELECT screen_text FROM portal_timecard_notify_type WHERE Description = ?", type))
            : QString(
                  "Each supervisor with pending timecards will receive an email informing them that they have timecards to approve."));
    btnRequest->setEnabled(HasPortal() ? !type.isEmpty() : MayOpen(TLoader::SendSupervisorEmails));
}

void TWebTimecardForm::ShowDetails()
{
    const QString branch = Cell("Branch"), week = Cell("Week Ending");
    ShowLines("EC02",
              QString("All timecards for %1 (%2) with a week ending date of %3").arg(Cell("Customer"), branch, week),
              "GRID_WEB_TIMECARD_DETAIL", Sql("?, ?, ?", branch, Cell("Customer ID"), JexStrToDate(week)));
}

bool TWebTimecardForm::MayBeImported()
{
    const auto statuses = MakeDialog<TWebTimecardsImportTypeForm>();
    const bool chosen = statuses->ShowModal() == mrOk;
    FStatuses = statuses->Chosen();
    return chosen;
}

QString TWebTimecardForm::CheckOut(int row) const
{
    return Sql(
        "EXECUTE Jex_SET_WEB_TIMECARD_CHECKOUT @customer_id = ?, @weekending = ?, @branch_id = ?, @status_list = ?",
        Cell("Customer ID", row), JexStrToDate(Cell("Week Ending", row)), Cell("Branch", row), FStatuses);
}

void TWebTimecardForm::RequestApprovals()
{
    if (!MayChange("EC02", "You don't have permission to request approvals."))
        return;
    if (HasPortal())
        db1->ExecuteCommand(
            Sql("EXECUTE portal_ee_timecard_notify ?",
                db1->ExecuteCommand(Sql("SELECT Code FROM portal_timecard_notify_type WHERE Description = ?",
                                        pdcbNotifyType->GetEditText()))));
    else if (
        Confirmed(
            "Move ALL timecards in editing status to pending status and\r\nsend an email to each supervisor to approve his or her timecard batches?",
            mbNo))
        OpenScreen(TLoader::SendSupervisorEmails);
    Refresh();
}
