#include "backoffice/timecards/ExpectedTimecards.h"

#include "backoffice/timecards/BatchForm.h"
#include "controls/fields/DateRange.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "orders/orders.h"
#include "platform/forms/Cursor.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"
#include "screens/lookups/List.h"
#include "screens/register/WindowQueue.h"
#include "screens/shared/GroupMail.h"
#include "screens/shared/RecordNames.h"

#include <QBoxLayout>

// ---- For whom

class TfrmGroup : public TBaseOKCancelForm
{
public:
    explicit TfrmGroup(const QString &batchBranch);
    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    // What the list of expected timecards selects by; without a key it is all of them.
    QString KeyType() const { return FKey.isEmpty() ? QString() : Modes[FMode].KeyType; }
    const QString &Key() const { return FKey; }
    QString KeyName() const { return FKey.isEmpty() ? QString() : lblChosen->text(); }
    TDateRange *DateRange = Own<TDateRange>("DateRange");

    struct Mode {
        const char *Caption, *Name, *KeyType;
    };
    static constexpr Mode Modes[] = {{"C&ustomer", "rbCustomer", "CM"}, {"&Division", "rbDivision", "DV"},
                                     {"O&rder", "rbOrder", "OM"},       {"&Group Timesheet", "rbGroup", "GR"},
                                     {"&Branch", "rbBranch", "PC"},     {"&All Expected", "rbAll", ""}};
    enum { Customer, Division, Order, Group, Branch, All };
    TJexCombo *pdcbGroup = Own<TJexCombo>("pdcbGroup");
    QLabel *lblChosen = Own<QLabel>("lblChosen");

private:
    void ChooseMode(int mode);
    void Lookup();
    void Choose(const QString &key, const QString &name);

    const QString FBranch;
    std::array<TJexRadioButton *, std::size(Modes)> FButtons;
    TMenuItem *FLookup;
    QString FKey;
    int FMode = All;
};

TfrmGroup::TfrmGroup(const QString &batchBranch) : FBranch(batchBranch)
{
    SetTitle("Select Timecard Group");
    mnuMain->SaveMenu()->SetCaption("Select");
    FLookup = mnuMain->Insert(2, "Lookup", 0, [this] { Lookup(); });
    for (std::size_t mode = 0; mode < FButtons.size(); ++mode)
        FButtons[mode] = Own<TJexRadioButton>(Modes[mode].Name);
}

void TfrmGroup::Design()
{
    Page page(Content());
    Page &modes = page.Group(" Timecards of ");
    for (int mode = 0; mode < int(FButtons.size()); ++mode)
        modes.Add(FButtons[std::size_t(mode)], Modes[mode].Caption)
            .CaptionRight()
            .InGroup(1)
            .NotSaved()
            .OnClick([this, mode] { ChooseMode(mode); });
    FButtons[Branch]->setToolTip("Branch is Set by Batch:  " + FBranch);
    page.Add(pdcbGroup, "Group").NotSaved().Width(320).OnClick([this] {
        Choose(pdcbGroup->GetEditText().section(" - ", 0, -2), pdcbGroup->GetEditText()); // without its count
    });
    page.Add(lblChosen);
    page.Add(DateRange);
}

void TfrmGroup::FormShow()
{
    TBaseOKCancelForm::FormShow();
    const QDate last = LastDayOfPreviousTimecardWeek();
    DateRange->SetWeek(last.addDays(-6));
    FButtons[All]->SetStateWithNoEvent(true);
    ChooseMode(All);
}

void TfrmGroup::ChooseMode(int mode)
{
    FMode = mode;
    Choose({}, mode == Branch  ? "Branch is Set by Batch:  " + FBranch
               : mode == Group ? QString("Uses User-Defined Field 3 on the Order")
                               : QString());
    SetVisible(pdcbGroup, mode == Group);
    FLookup->SetEnabled(mode < Branch);
    if (mode < Branch)
        Lookup();
}

void TfrmGroup::Choose(const QString &key, const QString &name)
{
    FKey = key;
    lblChosen->setText(name);
}

void TfrmGroup::Lookup()
{
    TJexxEdit chosen;
    QString name;
    if (FMode == Customer) {
        if (LookUpCustomer(chosen, name))
            Choose(chosen.GetEditText(), "Customer:  " + name);
    } else if (FMode == Division) {
        if (LookUpDivision(chosen, name)) {
            const QString division = db1->ExecuteCommand(
                Sql("SELECT Division_Name FROM DivisionMaster WHERE Division_ID = ?", chosen.GetEditText()));
            Choose(chosen.GetEditText(), "Customer/Division:  " + name + " / " + division);
        }
    } else if (FMode == Order) {
        if (const auto order = LookUpOrder(TOrderLookup::Timecards, FBranch))
            Choose(order->OrderID, order->CustomerName + " / Order " + order->OrderID + ' ' + order->Description);
    } else if (FMode == Group) { // a user-defined field of the orders
        QStringList groups;
        for (const QStringList &row :
             db1->GetRows(Sql("SELECT UserDefined3, COUNT(*) FROM OrderMaster "
                              "WHERE UserDefined3 > '' AND (? = '' OR Branch_ID = ?) GROUP BY UserDefined3 ORDER BY 1",
                              FBranch, FBranch)))
            groups << QString("%1 - %2 %3 this group")
                          .arg(row[0].trimmed(), row[1], row[1] == u"1" ? "order uses" : "orders use");
        pdcbGroup->SetItems(groups);
        pdcbGroup->SetFocus();
    }
}

void TfrmGroup::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    if (key == Qt::Key_F2 && FLookup->Enabled() && !DateRange->isAncestorOf(ActiveControl())) {
        key = 0;
        Lookup();
    } else {
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
}

// ---- What is expected

class TfrmAllExpectedTimecards : public TBaseViewGridForm
{
public:
    TfrmAllExpectedTimecards(TBatchForm &batch, const TfrmGroup &group);
    void Design() override;
    void FormShow() override;
    void mnuSelectClick() override;
    void mnuRefreshClick() override { Search(); }
    void EnableDisable() override
    {
        TBaseViewGridForm::EnableDisable();
        const bool anyRow = viewGridSQL->GetRowCount() > 0;
        FSelectMenuItem->SetEnabled(anyRow && Allows("TC07", stReadWriteChange));
        popRows->EnableDisableItems(anyRow);
    }

    TDateRange *DateRange = Own<TDateRange>("DateRange");
    TJexButton *btnSearch = Own<TJexButton>("btnSearch");
    TJexPopupMenu *popRows = Own<TJexPopupMenu>("popRows");

private:
    void Search();
    TBatchForm &FBatchForm;
    const QString FKeyType, FLookupKey;
};

TfrmAllExpectedTimecards::TfrmAllExpectedTimecards(TBatchForm &batch, const TfrmGroup &group)
    : FBatchForm(batch), FKeyType(group.KeyType()), FLookupKey(group.Key())
{
    SetScreenID("TC08");
    const QString caption = "All Expected Timecards " + group.KeyName();
    SetTitle(batch.BranchKey().isEmpty() ? caption : caption.trimmed() + " in " + batch.BranchKey());
    DateRange->SetRange(group.DateRange->GetStartDate(), group.DateRange->GetEndDate());
    DateRange->SetRangeMode(group.DateRange->GetRangeMode());
    int place = mnuMain->IndexOf(FHelpMenuItem);
    const auto send = [this](GroupMessage kind, const char *ticks) {
        SendToTickedRows(*viewGridSQL, kind, "Employee Key", "EM", "employees have been");
        TickRows(*viewGridSQL, ticks, false); // nobody gets it twice
    };
    mnuMain->Insert(place++, "EMail Selected", 0, [send] { send(GroupMessage::EMail, "Email ?"); });
    mnuMain->Insert(place++, "SMS Selected", 0, [send] { send(GroupMessage::Text, "Text ?"); });
    resize(Scaled(1100, this), Scaled(640, this));
}

void TfrmAllExpectedTimecards::Design()
{
    auto *search = new QHBoxLayout;
    search->addWidget(DateRange);
    search->addWidget(btnSearch, 0, Qt::AlignBottom);
    static_cast<QBoxLayout *>(Content()->layout())->insertLayout(0, search);
    btnSearch->setText("&Search");
    btnSearch->SetOnClick([this] { Search(); });
    DateRange->OnChange = [this] { Search(); };
    viewGridSQL->SetJexSQLProcedure("GRID_AllTimecards");
    viewGridSQL->PopupMenu = popRows;
    popRows->setDefaultAction(popRows->Add("View &Timecard", [this] { mnuSelectClick(); }));
    popRows->Add("View &Assignment", [this] {
        OpenScreen(TLoader::LoadAssignmentForm, {.Key = viewGridSQL->CellText("Assignment ID"), .Modal = true});
    });
    popRows->Add("View &Order", [this] {
        OpenScreen(TLoader::LoadOrderMasterForm, {.Key = viewGridSQL->CellText("Order ID"),
                                                  .Context = viewGridSQL->CellText("Customer Name"),
                                                  .Modal = true});
    });
    popRows->addSeparator();
    for (const char *kind : {"Email", "SMS"})
        for (const bool tick : {true, false})
            popRows->Add(QString(tick ? "Select All for %1" : "Unselect All for %1").arg(kind),
                         [this, tick, column = QString(kind == QByteArrayView("SMS") ? "Text ?" : "Email ?")] {
                             TickRows(*viewGridSQL, column, tick);
                         });
}

void TfrmAllExpectedTimecards::FormShow()
{
    TBaseViewGridForm::FormShow();
    Search();
}

void TfrmAllExpectedTimecards::Search()
{
    if (!Showing())
        return;
    const WaitCursor wait;
    StatusBar1->SetText("Selecting Timecards...");
    viewGridSQL->SetJexSQLParameters(Sql("?, ?, ?, ?, ?", DateRange->GetStartDate(), DateRange->GetEndDate(), FKeyType,
                                         FLookupKey, FBatchForm.BranchKey()));
    viewGridSQL->RefreshSQL();
    const int found = viewGridSQL->GetRowCount();
    const QString &branch = FBatchForm.BranchKey();
    StatusBar1->SetText(QString("%1 timecards matched the search").arg(found) +
                        (found > 0 || branch.isEmpty()
                             ? QString()
                             : " in branch " + branch + ". Timecards of another branch need a batch of that branch."));
}

// From the current row on, until one is cancelled. Who has been left without hours is still expected.
void TfrmAllExpectedTimecards::mnuSelectClick()
{
    const QDate end = DateRange->GetEndDate();
    const QDate week = DateRange->GetStartDate().daysTo(end) < 7 ? end : QDate(); // the cards are of the week shown
    for (int row = std::max(1, viewGridSQL->GetRow()); row <= viewGridSQL->GetRowCount(); ++row) {
        if (!viewGridSQL->CellText("Entered", row).isEmpty())
            continue;
        const QString assignment = viewGridSQL->CellText("Assignment ID", row);
        if (db1->DoesTableRowExist("HoursEntered", Sql("AssignmentKey = ? AND WeekEnding = ?", assignment, week))) {
            viewGridSQL->SetCellText("Entered", "1", row); // by a colleague, since the list was read
            continue;
        }
        viewGridSQL->SetRow(row);
        const TEntered entered = FBatchForm.NewTimecard(assignment, week);
        if (entered == TEntered::Cancelled)
            return;
        if (entered == TEntered::Stored)
            viewGridSQL->SetCellText("Entered", "1", row);
    }
    StatusBar1->SetText("There are no more timecards to enter after this row");
}

void EnterExpectedTimecards(TBatchForm &batch)
{
    const auto group = MakeDialog<TfrmGroup>(batch.BranchKey());
    if (group->ShowModal() != mrOk || g_wq.NewWindow() < 0)
        return;
    MakeDialog<TfrmAllExpectedTimecards>(batch, *group)->ShowModal();
    batch.Initialize(true);
}
