#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "foundation/values/Dates.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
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
            const bool may = JexSecurityManager.HasObjectSecurity(status.Right);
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

// ---- The timecards of a group

class TWebTimecardDetailsForm : public TBaseOKCancelForm
{
public:
    TWebTimecardDetailsForm(const QString &title, const QString &parameters)
    {
        SetScreenID("EC02");
        SetTitle(title);
        mnuMain->Delete(mnuMain->SaveMenu());
        gridDetails->SetJexSQLProcedure("GRID_WEB_TIMECARD_DETAIL");
        gridDetails->SetJexSQLParameters(parameters);
        resize(Scaled(780, this), Scaled(480, this));
    }
    void Design() override { Page(Content()).Add(gridDetails); }
    void FormShow() override
    {
        TBaseOKCancelForm::FormShow();
        gridDetails->RefreshSQL();
    }
    TJexGridSQL *gridDetails = Own<TJexGridSQL>("gridDetails");
};

// ---- All groups

// Hours that employees and supervisors entered on the web portal, by branch, customer and week.
class TWebTimecardForm : public TBaseOKCancelForm
{
public:
    TWebTimecardForm();
    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexRadioButton *rbBranch = Own<TJexRadioButton>("rbBranch"), *rbCustomer = Own<TJexRadioButton>("rbCustomer");
    TJexCombo *pdcbBranch = Own<TJexCombo>("pdcbBranch"), *pdcbCustomer = Own<TJexCombo>("pdcbCustomer"),
              *pdcbNotifyType = Own<TJexCombo>("pdcbNotifyType");
    TJexButton *btnRequest = Own<TJexButton>("btnRequest");
    QLabel *lblRequest = Own<QLabel>("lblRequest");
    TJexGridSQL *gridSummary = Own<TJexGridSQL>("gridSummary");

private:
    void Refresh();
    void ShowDetails();
    void Import();
    void RequestApprovals();
    void ShowNotification();
    bool HasPortal() const { return FHasPortal; }
    TMenuItem *FDetails, *FSelectAll, *FImport;
    const bool FHasPortal = !db1->ConfigSysReadString("Wrenlow\\site_id").trimmed().isEmpty(); // in this database
};

static const ScreenEntered Entered{{.Loader = TLoader::LoadWebTimecards,
                                    .ScreenID = "EC02",
                                    .Open = [](const TOpenRequest &) { MakeDialog<TWebTimecardForm>()->ShowModal(); }}};

TWebTimecardForm::TWebTimecardForm()
{
    SetScreenID("EC02");
    SetTitle("Wrenlow Web Timecards");
    mnuMain->Delete(mnuMain->SaveMenu());
    int place = 1;
    mnuMain->Insert(place++, "Refresh", 0, [this] { Refresh(); });
    FDetails = mnuMain->Insert(place++, "Details", 0, [this] { ShowDetails(); });
    FSelectAll = mnuMain->Insert(place++, "Select All", 0, [this] { gridSummary->SetCheckbox(true, "Select"); });
    FImport = mnuMain->Insert(place++, "Import Selected<br>Timecards", 0, [this] { Import(); });
    resize(Scaled(1000, this), Scaled(620, this));
}

void TWebTimecardForm::Design()
{
    Page page(Content());
    Page &choice = page.Row();
    const auto refresh = [this] { Refresh(); };
    choice.Add(rbBranch, "&Branch").CaptionRight().InGroup(1).NotSaved().OnClick(refresh);
    choice.Add(rbCustomer, "Cu&stomer").CaptionRight().InGroup(1).NotSaved().OnClick(refresh);
    choice.Add(pdcbBranch).Codes("cfg_branchProfile").NotSaved().OnClick(refresh);
    choice.Add(pdcbCustomer).NotSaved().NoClear().Width(320).OnClick(refresh);
    page.Add(gridSummary);
    gridSummary->SetJexSQLProcedure("GRID_WEB_TIMECARD_SUMMARY");
    gridSummary->OnDblClick = [this] { ShowDetails(); };

    Page &request = page.Group(" Request Approvals ");
    request.Add(pdcbNotifyType, "Notification").NotSaved().OnClick([this] { ShowNotification(); });
    request.Add(lblRequest);
    lblRequest->setWordWrap(true);
    lblRequest->setTextFormat(Qt::PlainText);
    request.Add(btnRequest, "Request Approvals").OnClick([this] { RequestApprovals(); });
}

void TWebTimecardForm::FormShow()
{
    TBaseOKCancelForm::FormShow();
    QStringList customers = {"(ALL)"};
    for (const QStringList &row : db1->GetRows("EXECUTE Jex_GET_WEB_TIMECARD_CUSTOMERS"))
        customers << row[1].trimmed() + " - (" + row[0].trimmed() + ")";
    pdcbCustomer->SetItems(customers);
    pdcbCustomer->SetItemIndex(0);
    SetVisible(pdcbNotifyType, HasPortal());
    if (HasPortal())
        pdcbNotifyType->FillComboCommand("SELECT Description FROM portal_timecard_notify_type ORDER BY Description");
    ShowNotification();
    User.SelectBranch(*pdcbBranch);
    rbBranch->SetStateWithNoEvent(true);
    Refresh();
}

void TWebTimecardForm::ShowNotification()
{
    const QString type = pdcbNotifyType->GetEditText();
    lblRequest->setText(HasPortal()
                            ? db1->ExecuteCommand(Sql(
                                  "SELECT screen_text FROM portal_timecard_notify_type WHERE Description = ?", type))
                            : QString("Each supervisor with pending timecards will receive an email informing them "
                                      "that they have timecards to approve."));
    btnRequest->setEnabled(HasPortal() ? !type.isEmpty() : FindScreen(TLoader::SendSupervisorEmails) != nullptr);
}

void TWebTimecardForm::Refresh()
{
    if (!Showing())
        return;
    const bool byBranch = rbBranch->GetChecked();
    SetVisible(pdcbBranch, byBranch);
    SetVisible(pdcbCustomer, !byBranch);
    const QString customer = pdcbCustomer->GetEditText().section(" - (", -1).chopped(1);
    const bool isAll = pdcbCustomer->GetItemIndex() <= 0;
    gridSummary->SetJexSQLParameters(Sql("?, ?", byBranch ? OrNull(pdcbBranch->GetCDCode()) : OrNull({}),
                                         byBranch || isAll ? OrNull({}) : OrNull(customer)));
    gridSummary->RefreshSQL();
    for (TMenuItem *item : {FDetails, FSelectAll, FImport})
        item->SetEnabled(gridSummary->GetRowCount() > 0);
}

void TWebTimecardForm::ShowDetails()
{
    if (gridSummary->GetRow() <= 0)
        return;
    const auto cell = [this](const char *column) { return gridSummary->CellText(column).trimmed(); };
    const QString branch = cell("Branch"), week = cell("Week Ending");
    MakeDialog<TWebTimecardDetailsForm>(
        QString("All timecards for %1 (%2) with a week ending date of %3").arg(cell("Customer"), branch, week),
        Sql("?, ?, ?", branch, cell("Customer ID"), JexStrToDate(week)))
        ->ShowModal();
}

void TWebTimecardForm::Import()
{
    if (!MayChange("TC01", "You may not make timecard batches."))
        return;
    std::vector<int> rows;
    for (int row = 1; row <= gridSummary->GetRowCount(); ++row)
        if (gridSummary->CellText("Select", row) == u"1")
            rows.push_back(row);
    if (rows.empty())
        return void(ShowMessageBox({.Text = "Please select the items you wish to import."}));
    const auto statuses = MakeDialog<TWebTimecardsImportTypeForm>();
    if (statuses->ShowModal() != mrOk)
        return;
    const WaitCursor wait;
    Transaction transaction(*db1);
    for (const int row : rows)
        db1->ExecuteCommand(Sql(
            "EXECUTE Jex_SET_WEB_TIMECARD_CHECKOUT @customer_id = ?, @weekending = ?, @branch_id = ?, @status_list = ?",
            gridSummary->CellText("Customer ID", row).trimmed(),
            JexStrToDate(gridSummary->CellText("Week Ending", row)), gridSummary->CellText("Branch", row).trimmed(),
            statuses->Chosen()));
    db1->ExecuteCommand("EXECUTE WebTimecardMakeBatches");
    transaction.Commit();
    Refresh();
}

void TWebTimecardForm::RequestApprovals()
{
    if (HasPortal())
        db1->ExecuteCommand(
            Sql("EXECUTE portal_ee_timecard_notify ?",
                db1->ExecuteCommand(Sql("SELECT Code FROM portal_timecard_notify_type WHERE Description = ?",
                                        pdcbNotifyType->GetEditText()))
                    .trimmed()));
    else if (ShowMessageBox({.Text = "Move ALL timecards in editing status to pending status and\r\nsend an email to "
                                     "each supervisor to approve his or her timecard batches?",
                             .Type = TMsgType::Confirmation,
                             .Buttons = mbYes | mbNo}) == mrYes)
        OpenScreen(TLoader::SendSupervisorEmails);
    Refresh();
}

void TWebTimecardForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_F5) {
        key = 0;
        Refresh();
    } else {
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
}
