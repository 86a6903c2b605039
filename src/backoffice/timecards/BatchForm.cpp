#include "backoffice/timecards/BatchForm.h"

#include "backoffice/timecards/BatchHeader.h"
#include "backoffice/timecards/Batches.h"
#include "backoffice/timecards/ExpectedTimecards.h"
#include "backoffice/timecards/Proofing.h"
#include "backoffice/timecards/TimecardEntry.h"
#include "controls/layout/Page.h"
#include "foundation/Globals.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/user/Security.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"

TBatchForm::TBatchForm()
{
    SetScreenID("TC01");
    MakeMenu();
    resize(Scaled(1100, this), Scaled(620, this));
}

// ---- Design

void TBatchForm::MakeMenu()
{
    mnuMain->SaveMenu()->SetVisible(false);
    int place = mnuMain->Items().size() - 1;
    const auto add = [&](const char *caption, std::function<void()> work) {
        return mnuMain->Insert(place++, caption, 0, std::move(work));
    };
    add("Preview<br>Proofing Report", [this] { Proof(true); });
    add("Add Timecards", [this] { AddTimecards(); });
    add("New Timecard", [this] { NewTimecards(); });
    add("Edit Timecard", [this] { EditTimecard(); });
    add("Delete Timecard...", [this] { DeleteTimecard(); });
    add("Select Career Order<br>for Invoicing", [this] { NewTimecards(); });
    add("Edit Career Invoicing<br>Order Entry", [this] { EditTimecard(); });
    add("Remove Career Order<br>from Invoicing", [this] { DeleteTimecard(); });
    add("Edit Batch", [this] { EditBatch(); });
    FApprove = add("Approve Batch", {});
    TMenuSection &approve = FApprove->AddSection();
    approve.Add("Approve for Payroll", 1, [this] { Approve(true, false); });
    approve.Add("Approve for Billing", 2, [this] { Approve(false, true); });
    approve.Add("Approve for Payroll and Billing", 3, [this] { Approve(true, true); });

    popTimecards->setDefaultAction(popTimecards->Add("&Edit", [this] { EditTimecard(); }));
    popTimecards->Add("&Delete", [this] { DeleteTimecard(); });
    popTimecards->addSeparator();
    popTimecards->Add("&New", [this] { NewTimecards(); });
    popTimecards->OnPopup = [this] { EnableDisable(); };
}

void TBatchForm::Design()
{
    Page page(Content());
    Page &properties = page.Group(gbProperties, "Batch Properties");
    Page &left = properties.Column(), &right = properties.Column();
    const auto add = [this](Page &column, const char *caption, QLabel *value, QLabel *title = nullptr) {
        title = title ? title : new QLabel(this);
        column.Add(title, caption);
        title->setMinimumWidth(Scaled(105, this));
        column.Beside(value);
        QFont bold = value->font();
        bold.setBold(true);
        value->setFont(bold);
        value->setTextFormat(Qt::PlainText);
    };
    add(left, "Batch Number:", lblBatchNumber);
    add(left, "Invoice Date:", lblInvoiceDate);
    add(left, "Payroll Status:", lblPayrollStatus, lblPayrollTitle);
    add(left, "Billing Status:", lblBillingStatus);
    add(right, "Description:", lblDescription);
    add(right, "Branch:", lblBranch);
    add(right, "Frequency:", lblFrequency);
    page.Add(lblCount);
    page.Add(lvTimecards);

    const struct {
        const char *Heading;
        int Width;
        Qt::Alignment Alignment;
    } columns[] = {{"Employee", 160, Qt::AlignLeft},
                   {"Customer", 235, Qt::AlignLeft},
                   {"Time Slip Number", 110, Qt::AlignRight},
                   {"Document", 75, Qt::AlignRight},
                   {"Week Ending", 90, Qt::AlignHCenter},
                   {"WC State", 65, Qt::AlignLeft},
                   {"Vendor", 100, Qt::AlignLeft}};
    lvTimecards->SetFixedRows(1);
    lvTimecards->SetRowCount(1);
    lvTimecards->SetColCount(int(std::size(columns)));
    for (int column = 0; column < int(std::size(columns)); ++column) {
        lvTimecards->SetCell(column, 0, columns[column].Heading);
        lvTimecards->SetColWidth(column, Scaled(columns[column].Width, this));
        lvTimecards->SetColAlignment(column, columns[column].Alignment);
    }
    lvTimecards->SetAutoSort(true);
    lvTimecards->SetSortMark(Employee, false);
    lvTimecards->OnDblClick = [this] { EditTimecard(); };
    lvTimecards->OnContextMenu = [this](int, int, const QPoint &place) { popTimecards->Popup(place); };
}

// ---- The batch

void TBatchForm::Open(int batchKey, QDate endingDate, bool vessick)
{
    FBatchKey = batchKey;
    FEndingDate = endingDate;
    FVessick = vessick;
    Initialize(true);
}

void TBatchForm::Initialize(bool refreshList)
{
    TStoredProcedure batch("JexAIM_BatchGet");
    batch.NullAll();
    batch.ParamByName("BatchKey").SetAsInteger(FBatchKey);
    batch.Execute();
    const auto text = [&](const char *name) { return batch.ParamByName(name).GetAsString().trimmed(); };
    FBatchType = text("BatchType");
    FBillingStatus = text("BillingStatus");
    FPayrollStatus = IsCareer() ? "N/A" : text("PayrollStatus");
    FBranchKey = text("ProfitCenterKey");
    const QString frequency = text("Frequency");
    if (FTimeCardLastFrequency.isEmpty())
        FTimeCardLastFrequency = frequency;

    static const std::map<QString, const char *> titles = {{"C", " Career Batch Type "}, {"D", " Temp Batch Type "},
                                                           {"T", " Temp Batch Type "},   {"I", " Imported "},
                                                           {"W", " Orsel Batch Type "},  {"Q", " Vessick Batch "}};
    const auto title = titles.find(FBatchType);
    gbProperties->SetLabel(title == titles.end() ? " UNKNOWN Batch Type " : title->second);
    SetTitle(QString("Batch %1").arg(FBatchKey));
    lblBatchNumber->setText(QString::number(FBatchKey));
    lblInvoiceDate->setText(DateText(batch.ParamByName("InvoiceDate").GetAsDateTime().Date()));
    const auto description = [this](const QString &code, const char *table) {
        const auto [place, isNew] = FDescriptions.try_emplace(table + code);
        if (isNew)
            place->second = GetCodeDescription(code, table);
        return place->second;
    };
    const auto status = [&](const QString &code) { return description(code, "CodeAIMTransferStatus"); };
    SetVisible(lblPayrollTitle, !IsCareer());
    SetVisible(lblPayrollStatus, !IsCareer());
    lblPayrollStatus->setText(status(FPayrollStatus));
    lblBillingStatus->setText(status(FBillingStatus));
    lblDescription->setText(text("Comment"));
    const auto named = [&](const QString &code, const char *table) {
        const QString name = description(code, table);
        return name.isEmpty() ? code : code + " - " + name;
    };
    lblBranch->setText(named(FBranchKey, "CFG_BranchProfile"));
    lblFrequency->setText(named(frequency, "PR_TIMECARD_FREQUENCY"));

    for (const char *caption : {"Select Career Order for Invoicing", "Edit Career Invoicing Order Entry",
                                "Remove Career Order from Invoicing"})
        mnuMain->MenuItemByCaption(caption)->SetVisible(IsCareer());
    for (const char *caption : {"New Timecard", "Edit Timecard", "Delete Timecard", "Add Timecards"})
        mnuMain->MenuItemByCaption(caption)->SetVisible(!IsCareer());
    const bool mayChange = Allows(GetScreenID(), stReadWriteChange),
               pay = mayChange && FPayrollStatus == u"7" && MayApproveBatches(true),
               bill = mayChange && FBillingStatus == u"7" && MayApproveBatches(false);
    mnuMain->MenuItemByCaption("Preview Proofing Report")->SetEnabled(mayChange); // it sets the batch's status
    FApprove->SubMenuItemByTag(1)->SetEnabled(pay);
    FApprove->SubMenuItemByTag(2)->SetEnabled(bill);
    FApprove->SubMenuItemByTag(3)->SetEnabled(pay && bill);
    FApprove->SetEnabled(pay || bill);
    if (refreshList)
        RefreshList();
}

void TBatchForm::RefreshList()
{
    const QString selected = lvTimecards->Row() > 0 ? lvTimecards->Cell(Number, lvTimecards->Row()) : QString();
    const QList<QStringList> timecards = db1->GetRows(Sql("EXECUTE JexAIM_TimeCardList ?", FBatchKey));
    lvTimecards->BeginUpdate();
    lvTimecards->SetRowCount(1 + int(timecards.size()));
    for (int row = 1; row <= int(timecards.size()); ++row)
        lvTimecards->SetRowTexts(row, timecards[row - 1]);
    if (lvTimecards->SortColumn() > Employee || lvTimecards->SortDescending())
        lvTimecards->SortBy(lvTimecards->SortColumn(), lvTimecards->SortDescending());
    lvTimecards->EndUpdate();
    if (!timecards.isEmpty())
        lvTimecards->SetRowCol(std::max(1, lvTimecards->FindRow(Number, selected)), Employee);
    lblCount->setText(
        QString("%1 %2 in %3")
            .arg(FormatNumber(",0", timecards.size()), timecards.size() == 1 ? "Timecard" : "Timecards", Caption()));
    EnableDisable();
}

void TBatchForm::EnableDisable()
{
    const bool chosen = lvTimecards->Row() > 0;
    for (const char *caption : {"Edit Timecard", "Delete Timecard", "Edit Career Invoicing Order Entry",
                                "Remove Career Order from Invoicing"})
        mnuMain->MenuItemByCaption(caption)->SetEnabled(chosen);
    for (QAction *item : popTimecards->actions().mid(0, 2))
        item->setEnabled(chosen);
}

void TBatchForm::FormShow()
{
    TBaseOKCancelForm::FormShow();
    lvTimecards->setFocus();
    if (FVessick)
        Later(this, [this] { PayAtOnce(); });
}

void TBatchForm::FormClose(TCloseAction &action)
{
    db1->ExecuteCommand("EXECUTE JexAIM_BATCHRECALC");
    TBaseOKCancelForm::FormClose(action);
}

void TBatchForm::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const auto run = [&](void (TBatchForm::*work)()) {
        key = 0;
        (this->*work)();
    };
    if ((shift & ~Qt::KeypadModifier) || !lvTimecards->hasFocus())
        return TBaseOKCancelForm::FormKeyDown(key, shift);
    switch (key) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
        return run(&TBatchForm::EditTimecard);
    case Qt::Key_Insert:
        return run(&TBatchForm::NewTimecards);
    case Qt::Key_Delete:
        return run(&TBatchForm::DeleteTimecard);
    default:
        return TBaseOKCancelForm::FormKeyDown(key, shift);
    }
}

// ---- Timecards

bool TBatchForm::MayChangeTimecards(const char *what) const
{
    const auto refuse = [](const QString &text) {
        ShowMessageBox({.Text = text, .Type = TMsgType::Error});
        return false;
    };
    if (!MayWriteTimecards("TC07"))
        return false;
    if (IsTrackEditable(FPayrollStatus, FBillingStatus) && IsTrackEditable(FBillingStatus, FPayrollStatus))
        return true;
    const bool isApproved = FBillingStatus == u"1" && (FPayrollStatus == u"1" || IsCareer());
    return refuse(QString("Timecards cannot be %1 this batch because it is %2")
                      .arg(what, isApproved
                                     ? "approved. To change it, use \"Edit Batch\" to set its status back to Editing."
                                     : "currently being processed in Brevane."));
}

TEntered TBatchForm::OpenTimecard(const QString &timecardKey, const QString &assignment, QDate weekEnding)
{
    const auto entry = MakeDialog<TfrmPennonAdvanced>();
    const QDate week = weekEnding.isValid() ? weekEnding : FEndingDate;
    const bool mayChange = MayEditTimecards(), pay = IsTrackEditable(FPayrollStatus, FBillingStatus),
               bill = IsTrackEditable(FBillingStatus, FPayrollStatus);
    entry->Initialize({.BatchKey = FBatchKey,
                       .BatchType = FBatchType,
                       .Branch = FBranchKey,
                       .Frequency = FTimeCardLastFrequency,
                       .BatchEndingDate = week,
                       .StartDate = week == FTimeCardLastWeek ? FTimeCardLastStartDate : QDate(),
                       .TimecardKey = timecardKey,
                       .CanEditPayroll = mayChange && pay,
                       .CanEditBilling = mayChange && bill,
                       .IsApproved = !pay && !bill && (FPayrollStatus == u"1" || FBillingStatus == u"1"),
                       .AssignmentKey = assignment});
    const bool saved = entry->ShowModal() == mrOk;
    if (saved || timecardKey != u"-1") { // the next new one begins like the last that was seen
        FTimeCardLastFrequency = entry->Frequency();
        FTimeCardLastStartDate = entry->StartDate();
        FTimeCardLastWeek = entry->WeekEnding();
    }
    if (!saved || !entry->IsStored())
        return saved ? TEntered::Nothing : TEntered::Cancelled;
    if (const QDate entered = entry->WeekEnding(); entered.isValid() && entered != FEndingDate) {
        TStoredProcedure change("JexAIM_BatchChangeWE");
        change.ParamByName("BatchKey").SetAsInteger(FBatchKey);
        change.ParamByName("LastWeekEnding").SetAsDateTime(entered);
        change.Execute();
        FEndingDate = entered;
    }
    return TEntered::Stored;
}

TEntered TBatchForm::NewTimecard(const QString &assignment, QDate weekEnding)
{
    return MayChangeTimecards("added to") ? OpenTimecard("-1", assignment, weekEnding) : TEntered::Cancelled;
}

void TBatchForm::NewTimecards()
{
    bool any = false;
    while (NewTimecard() != TEntered::Cancelled)
        any = true;
    if (any)
        Initialize(true);
}

void TBatchForm::EditTimecard()
{
    if (lvTimecards->Row() > 0)
        Initialize(OpenTimecard(lvTimecards->Cell(Number, lvTimecards->Row())) != TEntered::Cancelled);
}

void TBatchForm::DeleteTimecard()
{
    const int row = lvTimecards->Row();
    if (!MayChangeTimecards("deleted from") || row <= 0 || !MayDelete("TC07") ||
        !Confirmed("Delete the selected timecard?"))
        return;
    TStoredProcedure remove("JexAIM_TimeCardDelete");
    remove.ParamByName("TimecardKey").SetAsInteger(lvTimecards->Cell(Number, row).toInt());
    remove.Execute();
    lvTimecards->DeleteRow(row);
    if (const int left = lvTimecards->RowCount() - 1; left > 0)
        lvTimecards->SetRowCol(std::min(row, left), Employee);
    Initialize(true);
}

void TBatchForm::AddTimecards()
{
    if (MayChangeTimecards("added to"))
        EnterExpectedTimecards(*this);
}

// ---- The batch as a whole

void TBatchForm::EditBatch()
{
    const bool pay = IsTrackChangeable(FPayrollStatus, true), bill = IsTrackChangeable(FBillingStatus, false);
    if (!pay && !bill)
        return void(
            ShowMessageBox({.Text = "This batch cannot be edited because it is currently being processed in Brevane.",
                            .Type = TMsgType::Error}));
    const auto header = MakeDialog<TEditBrevaneBatchDlg>();
    header->Initialize(FBatchKey, FBatchType, bill, pay, false, nullptr);
    if (header->ShowModal() == mrOk)
        Initialize(false);
}

void TBatchForm::Approve(bool payroll, bool invoicing)
{
    MyMarkBatchForTransfer(QString::number(FBatchKey), payroll, invoicing);
    Initialize(false);
}

bool TBatchForm::Proof(bool preview)
{
    const bool passed = ProofAndPrint({QString::number(FBatchKey)}, preview, Caption());
    Initialize(false);
    return passed;
}

void TBatchForm::PayAtOnce()
{
    if (NewTimecard() != TEntered::Stored)
        return SetModalResult(mrCancel);
    Initialize(true);
    SetModalResult(Proof(false) ? mrOk : mrNo);
}
