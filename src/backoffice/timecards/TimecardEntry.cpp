#include "backoffice/timecards/TimecardEntry.h"

#include "backoffice/timecards/SideDialogs.h"
#include "controls/layout/Icons.h"
#include "controls/layout/Page.h"
#include "controls/layout/ScreenFields.h"
#include "foundation/database/Database.h"
#include "foundation/database/Lookups.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SettingsAtOnce.h"
#include "foundation/database/SqlText.h"
#include "foundation/database/StoredProcedure.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Money.h"
#include "platform/forms/MessageBox.h"
#include "platform/system/SysInfoApps.h"
#include "screens/bases/FormSettings.h"
#include "screens/lookups/EmployeeSelect.h"
#include "screens/lookups/List.h"
#include "screens/shared/Act.h"
#include "screens/shared/RecordNames.h"

#include <QApplication>
#include <QScopeGuard>
#include <QScopedValueRollback>

namespace
{
// Answers that hold until the Payroll and Accounting Manager is opened anew.
bool SaveWithoutAsking = false, DeleteWithoutAsking = false;
QString LastEmployee; // whom "/" goes on with
TFormSettings LastPlace;

int AskOnce(const QString &text, TMsgType type, unsigned buttons, bool &always, TMsgButton byDefault = mbYes)
{
    if (always)
        return mrYes;
    const int answer =
        ShowMessageBox({.Text = text, .Type = type, .Buttons = buttons | mbYesToAll, .Default = byDefault});
    always = answer == mrYesToAll;
    return always ? int(mrYes) : answer;
}

const TJexPanel *FieldOf(const QWidget *control) // none: it stands by itself
{
    while (control && !dynamic_cast<const TJexPanel *>(control))
        control = control->parentWidget();
    return dynamic_cast<const TJexPanel *>(control);
}

bool TakesText(const TJexPanel *field)
{
    return dynamic_cast<const TJexxEdit *>(field) || dynamic_cast<const TJexxDate *>(field);
}
} // namespace

void ResetNoPrompt()
{
    SaveWithoutAsking = DeleteWithoutAsking = false;
}

TfrmPennonAdvanced::TfrmPennonAdvanced()
{
    SetScreenID("TC07");
    CheckForChanges();
    SetTitle("Korvel - Advanced Timecard");
    int place = mnuMain->IndexOf(mnuMain->SaveMenu()) + 1;
    FAddDeduction = mnuMain->Insert(place++, "Add Deduction", 0, [this] { EditDeduction({}); });
    FEditDeduction =
        mnuMain->Insert(place++, "Edit Deduction", 0, [this] { EditDeduction(gridDeductions->CellText("Row Key")); });
    FDeleteDeduction = mnuMain->Insert(place++, "Delete Deduction", 0, [this] { DeleteDeduction(); });
    resize(Scaled(1040, this), Scaled(700, this));
}

// ---- Design

void TfrmPennonAdvanced::Design()
{
    Page page(Content());
    page.Add(pcMain);
    pcMain->OnChange = [this] { RefreshDeductions(); };
    DesignTimecard();
    Page(tsDeductions).Add(gridDeductions);
    gridDeductions->SetJexSQLProcedure("GRID_PR_DEDUCTION_PENDING");
    gridDeductions->OnDblClick = [this] { EditDeduction(gridDeductions->CellText("Row Key")); };
    gridDeductions->OnSQLDone = [this] { EnableDeductions(); };
}

void TfrmPennonAdvanced::DesignTimecard()
{
    Page page(tsTimecard);
    Page &who = page.Column(), &when = page.Column(), &how = page.Column();
    who.Add(dfEmployeeKey, "Employee Number")
        .Length(20)
        .AlignRight()
        .OnExit([this] { EmployeeEntered(); })
        .Lookup([this] { SearchEmployee(dfEmployeeKey->GetEditText()); });
    who.Add(dfOrderNumber, "Order Number").Length(8).OnExit([this] { EmployeeEntered(); }).Lookup([this] {
        SearchOrder();
    });
    who.Add(dfAssignmentKey, "Assignment Number").Length(8).ReadOnly();
    for (QLabel *label : {lblEmployee, lblJob, lblComment}) {
        who.Add(label);
        label->setWordWrap(true);
        label->setTextFormat(Qt::PlainText);
    }
    QPalette red = lblComment->palette();
    red.setColor(QPalette::WindowText, Qt::red);
    lblComment->setPalette(red);
    when.Add(dfWeekEnding, "Week Ending").Required().OnExit([this] {
        if (!dfStartDate->GetDataValueChanged() && dfWeekEnding->GetDate().isValid() &&
            dfWeekEnding->GetDataValueChanged())
            dfStartDate->LoadDate(dfWeekEnding->GetDate().addDays(-6));
        if (FTimecard) {
            FTimecard->ChooseWeek(dfWeekEnding->GetDate());
            Grid->Refresh();
        }
    });
    when.Add(dfStartDate, "Start Date");
    when.Add(pdcmbFrequency, "Frequency")
        .Codes("PR_TIMECARD_FREQUENCY")
        .Width(150)
        .Required(); // 1280 pixels hold it all
    when.Add(dfDocumentNumber, "Document Number").Length(10);
    when.Add(dfDaysWorked, "Days Worked").Kind(ntInteger);
    when.Add(dfWeeksWorked, "Weeks Worked").Kind(ntInteger);
    how.Add(dfCheckHandling, "Check Handling").Codes("CODEPRCHECKHANDLING_VISIBLE_ONLY");
    how.Add(dfInvoiceId, "Invoice ID").Length(15).OnExit([this] { InvoiceEntered(); }).Lookup([this] {
        LookupInvoice();
    });
    how.Add(pdePONumber, "PO Number").Length(50).Width(130);
    how.Add(pdcbOverrideACAFee, "Override ACA Fee").OnClick([this] {
        if (FTimecard) {
            FTimecard->Lines.OverrideACAFee = pdcbOverrideACAFee->GetChecked();
            FTimecard->Lines.CopyToOthers();
            Grid->Refresh();
            Grid->EnterGrid();
        }
    });
    how.Add(lblWorkState);

    Page &title = page.Row();
    title.Add(lblTimecardType);
    QFont bold = lblTimecardType->font();
    bold.setBold(true);
    lblTimecardType->setFont(bold);
    title.Add(btnCalculator).Hint("Show the calculator").OnClick([] { TSysInfoApps::ShowCalculator(); });
    btnCalculator->setIcon(StandardIcon("calculator"));
    page.Add(Grid);
    page.Add(lblRates);
    Page &burden = page.Group(AdditionalBurdenGroup, " Additional Burden ").Row();
    burden.Add(lblBurden);
    lblBurden->setTextFormat(Qt::RichText);
    burden.Add(btnBurden, "Edit").OnClick([this] { EditBurden(); });

    Grid->OnChanged = [this] { LineChanged(); };
    Grid->OnMenu = [this](TTimecardLine &line, const QPoint &place) {
        if (line.Discount.IsZero() && line.PayExtended.IsZero() && line.BillExtended.IsZero())
            return;
        FMenuLine = &line;
        popLine->Popup(place + QPoint(5, 5));
    };
    popLine->Add("Set Discount Info for this Row", [this] { EditOtherInfo(int(TLineInfo::Discount)); });
    popLine->Add("Clear Discount for this Row", [this] { ClearDiscounts(false); });
    popLine->Add("Clear Discounts for All Rows", [this] { ClearDiscounts(true); });
    popLine->Add("Set Reference Info", [this] { EditOtherInfo(int(TLineInfo::Reference)); });
    popLine->Add("Set Invoice Field Info", [this] { EditOtherInfo(int(TLineInfo::Invoice)); });
}

// ---- The timecard

void TfrmPennonAdvanced::Initialize(const TTimecardRequest &request)
{
    const SettingsAtOnce settings(*db1, "TimeCardManager\\");
    FRequest = request;
    FTimecard = std::make_unique<TTimecard>(request.BatchKey, request.BatchType);
    TTimecard &card = *FTimecard;
    const bool isCareer = card.FCareerOrder, isNew = request.TimecardKey.toInt() < 0;
    if (isNew) {
        card.WeekEnding = request.BatchEndingDate.isValid() ? request.BatchEndingDate : LastDayOfPreviousTimecardWeek();
        card.StartDate = request.StartDate.isValid() ? request.StartDate : card.WeekEnding.addDays(-6);
        if (!request.Frequency.isEmpty())
            card.Frequency = request.Frequency;
        card.ChooseRecord(request.AssignmentKey);
    } else {
        card.Load(request.TimecardKey);
        FDeductedFrom = card.Assignment.EmployeeKey;
    }
    const bool isBilled =
        !isNew && db1->ExecuteCommand(Sql("SELECT ISNULL(IsInvoicePosted, 0) FROM AIM_Timecard WHERE TimecardKey = ?",
                                          request.TimecardKey.toInt())) != u"0";
    card.Lines.PayEditable = request.CanEditPayroll && !isCareer;
    card.Lines.BillEditable = request.CanEditBilling && !isBilled;
    if (isCareer)
        card.Lines.OverrideACAFee = true;

    SetTitle(isNew ? QString(isCareer ? "Enter Invoice Entry in Batch %1" : "Enter New Time Slip in Batch %1")
                         .arg(request.BatchKey)
             : isCareer ? QString("Edit Invoice Entry %1 in Batch %2").arg(card.FTimecardKey).arg(request.BatchKey)
                        : QString("Edit Time Slip %1 in Batch %2").arg(card.FTimecardKey).arg(request.BatchKey));
    ShowFieldsOfKind(isCareer);
    const bool pay = request.CanEditPayroll || isCareer, bill = card.Lines.BillEditable;
    for (TJexPanel *field : std::initializer_list<TJexPanel *>{dfWeekEnding, dfStartDate, dfEmployeeKey, dfOrderNumber})
        field->SetIsReadOnly(!pay || !bill);
    for (TJexPanel *field : std::initializer_list<TJexPanel *>{pdePONumber, pdcbOverrideACAFee})
        field->SetIsReadOnly(!pay && !bill);
    dfDocumentNumber->SetIsReadOnly(!bill || !db1->ConfigSysYesNo(Setting::TimecardNumber));
    for (TJexPanel *field :
         std::initializer_list<TJexPanel *>{dfCheckHandling, pdcmbFrequency, dfDaysWorked, dfWeeksWorked})
        field->SetIsReadOnly(!pay);
    for (QAction *item : popLine->actions().mid(0, 4))
        item->setEnabled(bill);
    ShowFields();
}

// A career order is invoiced without hours of an employee.
void TfrmPennonAdvanced::ShowFieldsOfKind(bool isCareer)
{
    tsTimecard->SetCaption(isCareer ? "Invoice Entry" : "Timecard");
    tsDeductions->SetTabVisible(!isCareer);
    for (TMenuItem *item : {FAddDeduction, FEditDeduction, FDeleteDeduction})
        item->SetVisible(!isCareer);
    SetVisible(dfEmployeeKey, !isCareer);
    SetVisible(dfAssignmentKey, !isCareer);
    SetVisible(dfOrderNumber, isCareer);
    SetVisible(pdcmbFrequency, !isCareer);
    SetVisible(pdcbOverrideACAFee, !isCareer);
    SetVisible(dfCheckHandling, !isCareer && db1->ConfigSysYesNo(Setting::TimecardCheckHandling));
    SetVisible(dfStartDate, db1->ConfigSysYesNo(Setting::TimecardStartDate));
    SetVisible(dfDaysWorked, !isCareer && db1->ConfigSysYesNo(Setting::TimecardDaysWorked));
    SetVisible(dfWeeksWorked, !isCareer && db1->ConfigSysYesNo(Setting::TimecardWeeksWorked));
    SetVisible(AdditionalBurdenGroup, !isCareer && db1->ConfigSysYesNo(Setting::TimecardAdditionalCosting));
}

void TfrmPennonAdvanced::ShowFields()
{
    const TTimecard &card = *FTimecard;
    dfWeekEnding->LoadDate(card.WeekEnding);
    dfStartDate->LoadDate(card.StartDate);
    dfDocumentNumber->setLEditText(card.DocumentNumber);
    pdcmbFrequency->LoadCode(card.Frequency);
    dfInvoiceId->setLEditText(card.InvoiceId);
    dfDaysWorked->SetLValue(card.DaysWorked);
    dfWeeksWorked->SetLValue(card.WeeksWorked);
    pdcbOverrideACAFee->SetStateWithNoEvent(card.Lines.OverrideACAFee);
    ShowAssignment();
    dfEmployeeKey->ClearChange();
    dfOrderNumber->ClearChange();
}

void TfrmPennonAdvanced::ShowAssignment()
{
    const TTimecard &card = *FTimecard;
    const auto &about = card.Assignment;
    const bool isKnown = !card.RecordKey.isEmpty(), isCareer = card.FCareerOrder, isVendor = card.Type() == tctVendor;
    FChosen = isCareer ? card.RecordKey : about.EmployeeKey;
    dfEmployeeKey->SetEditText(isCareer ? QString() : FChosen);
    dfOrderNumber->SetEditText(isCareer ? FChosen : QString());
    dfAssignmentKey->setLEditText(isCareer ? QString() : card.RecordKey);
    lblEmployee->setText(!isKnown           ? QString()
                         : isCareer         ? about.EmployeeName
                         : about.HasPayroll ? about.EmployeeKey + ' ' + about.EmployeeName
                                            : "No Payroll on file for " + about.EmployeeName);
    constexpr int most = 90; // a placement has its whole job description: there is room for how it begins
    const bool isLong = about.Job.size() > most;
    lblJob->setText(isLong ? about.Job.left(most).section(' ', 0, -2) + " ..." : about.Job);
    SetHint(lblJob, isLong ? "<qt>" + about.Job.toHtmlEscaped() + "</qt>" : QString());
    lblComment->setText(FRequest.IsApproved ? "Approved. To change it, use \"Edit Batch\" to set its status to Editing."
                                            : about.ProcessingComment);
    lblTimecardType->setText(!isKnown   ? QString()
                             : isCareer ? "Career Invoice : " + about.Description
                             : isVendor ? "Vendor Timecard : " + about.VendorName
                                        : "Regular Timecard : " + about.Description);
    lblWorkState->setText(about.WorkState.isEmpty() ? QString() : "Work State  " + about.WorkState);
    LoadCombo(*dfCheckHandling, about.CheckHandling);
    dfInvoiceId->SetIsReadOnly(about.BillingProfile.isEmpty() || !card.Lines.BillEditable);
    pdePONumber->setLEditText(card.PONumber);
    pdePONumber->SetRequired(about.NeedsPurchaseOrder);
    Grid->ShowLines(FTimecard->Lines, isCareer   ? TTimecardGrid::Kind::Career
                                      : isVendor ? TTimecardGrid::Kind::Vendor
                                                 : TTimecardGrid::Kind::Regular);
    SetEnabled(Grid, isKnown);
    if (isVendor)
        QApplication::beep(); // not paid by the agency
    ShowBurden();
    LineChanged();
}

void TfrmPennonAdvanced::FormShow()
{
    TBaseOKCancelForm::FormShow();
    GetFormSettings(*this, LastPlace);
    EnableDeductions();
    const QString last = std::exchange(LastEmployee, {});
    if (!FTimecard->RecordKey.isEmpty()) {
        Grid->EnterGrid();
    } else if (FTimecard->FCareerOrder) {
        dfOrderNumber->SetFocus();
        Later(this, [this] { SearchOrder(); });
    } else {
        TJexxEdit *first = dfDocumentNumber->IsReadOnly() ? dfEmployeeKey : dfDocumentNumber;
        first->SetFocus();
        if (!last.isEmpty()) {
            dfEmployeeKey->SetEditText(last);
            Later(this, [this] { EmployeeEntered(); });
        }
    }
}

void TfrmPennonAdvanced::FormClose(TCloseAction &action)
{
    SaveFormSettings(*this, LastPlace);
    TBaseOKCancelForm::FormClose(action);
}

void TfrmPennonAdvanced::Collect()
{
    TTimecard &card = *FTimecard;
    card.WeekEnding = dfWeekEnding->GetDate();
    card.StartDate = dfStartDate->GetDate().isValid() ? dfStartDate->GetDate() : card.WeekEnding.addDays(-6);
    card.DocumentNumber = dfDocumentNumber->GetEditText();
    card.Frequency = pdcmbFrequency->GetCDCode();
    card.InvoiceId = dfInvoiceId->GetEditText();
    card.PONumber = pdePONumber->GetEditText();
    card.DaysWorked = dfDaysWorked->GetValue().ToString(0).toInt();
    card.WeeksWorked = dfWeeksWorked->GetValue().ToString(0).toInt();
}

bool TfrmPennonAdvanced::IsModified() const
{
    return FReplaces || FTimecard->Lines.IsModified() ||
           std::ranges::any_of(std::initializer_list<const TJexPanel *>{dfWeekEnding, dfStartDate, dfDocumentNumber,
                                                                        pdcmbFrequency, dfInvoiceId, pdePONumber,
                                                                        dfDaysWorked, dfWeeksWorked, dfCheckHandling},
                               &TJexPanel::GetDataValueChanged);
}

bool TfrmPennonAdvanced::IsToBeStored() const
{
    return IsModified() || (!FTimecard->IsStored() && !FTimecard->RecordKey.isEmpty());
}

// ---- Whose timecard it is

void TfrmPennonAdvanced::EmployeeEntered()
{
    if (!FTimecard)
        return;
    const bool isCareer = FTimecard->FCareerOrder;
    const QString typed = (isCareer ? dfOrderNumber : dfEmployeeKey)->GetEditText();
    if (typed == FChosen || FSearching)
        return;
    if (isCareer)
        return SearchOrder();
    if (typed.isEmpty() && !FTimecard->IsStored()) // a stored one belongs to somebody
        return Choose({});
    bool isNumber = false;
    const QString employee = QString::number(typed.toInt(&isNumber)).rightJustified(8, u'0');
    const QString assignment = isNumber ? OnlyAssignmentOf(employee) : QString();
    if (assignment.isEmpty())
        SearchEmployee(isNumber && RecordExists(ctEmployee, employee) ? employee : typed);
    else
        Choose(assignment);
}

// Those of the batch's branch that the week belongs to.
QString TfrmPennonAdvanced::OnlyAssignmentOf(const QString &employee) const
{
    const QStringList found = db1->GetOneColumn(
        Sql("SELECT TOP 2 A.Assignment_ID FROM OrderAssignment A JOIN OrderMaster O ON O.Order_ID = A.Order_ID "
            "WHERE A.Employee_ID = ? AND (? = '' OR O.branch_id = ?) AND A.Start_DateTime < DATEADD(day, 1, ?) "
            "AND (A.End_Actual_Date IS NULL OR A.End_Actual_Date >= ?)",
            employee, FRequest.Branch, FRequest.Branch, dfWeekEnding->GetDate(), dfWeekEnding->GetDate().addDays(-6)),
        1);
    return found.size() == 1 ? found[0].trimmed() : QString();
}

void TfrmPennonAdvanced::SearchEmployee(const QString &text)
{
    const QScopedValueRollback searching(FSearching, true);
    const auto search = MakeDialog<TdlgEmployeeSelect>();
    search->Initialize({}, text, FRequest.Branch, db1);
    if (search->ShowModal() == mrOk) {
        Choose(search->Chosen().AssignmentKey.trimmed());
    } else {
        Choose({});
        dfEmployeeKey->SetFocus();
    }
}

void TfrmPennonAdvanced::SearchOrder()
{
    const QScopedValueRollback searching(FSearching, true);
    if (db1->GetRows("EXECUTE GRID_vwOrderCareerInvoicing").isEmpty()) {
        ShowMessageBox({.Text = "All approved Career Orders have been invoiced", .Type = TMsgType::Information});
        return Choose({});
    }
    static const TListKind orders{.List = {.ScreenID = "OC01",
                                           .Caption = "Career Order Lookup",
                                           .Procedure = "GRID_vwOrderCareerInvoicing",
                                           .Key = "Order ID"},
                                  .Rights = "OC01"};
    const auto list = MakeDialog<TvwL>(orders);
    if (list->ShowModal() != mrOk)
        return Choose({});
    Choose(list->Key().trimmed());
    dfStartDate->SetDate(JexStrToDate(list->Cell("Start")));
}

void TfrmPennonAdvanced::Choose(const QString &record)
{
    Collect();
    FReplaces = FReplaces || (FTimecard->IsStored() && record != FTimecard->RecordKey);
    FTimecard->ChooseRecord(record);
    ShowAssignment();
    if (!record.isEmpty())
        Grid->EnterGrid();
}

// ---- Lines

void TfrmPennonAdvanced::LineChanged()
{
    if (!FTimecard || !Grid->CurrentLine())
        return;
    lblRates->setText(FTimecard->RecordKey.isEmpty() ? QString() : FTimecard->RateReason(*Grid->CurrentLine()));
    if (FTimecard->Lines.IsModified()) {
        dfDaysWorked->SetValue(FTimecard->Lines.DaysWorked());
        dfWeeksWorked->SetValue(FTimecard->Lines.WeeksWorked());
    }
}

void TfrmPennonAdvanced::EditOtherInfo(int page)
{
    if (!EditLineInfo(*FMenuLine, TLineInfo(page)))
        return;
    FTimecard->Lines.IsOtherChanged = true;
    Grid->Refresh();
}

void TfrmPennonAdvanced::ClearDiscounts(bool all)
{
    for (TTimecardLine &line : FTimecard->Lines.Lines)
        if (all || &line == FMenuLine) {
            line.Discount = 0;
            line.DiscountType.clear();
        }
    FTimecard->Lines.IsOtherChanged = true;
    Grid->Refresh();
}

// ---- Invoice, burden

void TfrmPennonAdvanced::InvoiceEntered()
{
    QString invoice = dfInvoiceId->GetEditText();
    if (invoice.isEmpty() || !dfInvoiceId->GetDataValueChanged())
        return;
    if (invoice.size() < 15)
        invoice = "IVC" + invoice.rightJustified(12, u'0').right(12);
    dfInvoiceId->SetEditText(invoice);
    if (!db1->ExecuteCommand(Sql("SELECT DocumentKey FROM InvoiceNumbers WHERE DocumentKey = ?", invoice)).isEmpty())
        return;
    ShowMessageBox({.Text = QString("\"%1\" is not a valid invoice number.").arg(invoice), .Type = TMsgType::Error});
    dfInvoiceId->SetFocus();
}

void TfrmPennonAdvanced::LookupInvoice()
{
    if (const auto invoice = ChooseInvoice(FTimecard->Assignment.BillingProfile))
        dfInvoiceId->SetEditText(*invoice);
}

void TfrmPennonAdvanced::ShowBurden()
{
    if (!Visible(AdditionalBurdenGroup) || FTimecard->RecordKey.isEmpty())
        return lblBurden->clear();
    const TAdditionalBurden burden = AdditionalBurdenOf(FTimecard->RecordKey);
    const auto part = [](const char *caption, const Decimal &value, const QString &text) {
        return QString(value == 0 ? "%1%2" : "<b>%1%2</b>").arg(caption, text);
    };
    lblBurden->setText(part("Pay $/hr: ", burden.PayHourly, '$' + JexFormatCurr(Currency(burden.PayHourly))) +
                       " &nbsp; " + part("Pay %: ", burden.PayPercent, burden.PayPercent.ToString(3)) + " &nbsp; " +
                       part("Bill %: ", burden.BillPercent, burden.BillPercent.ToString(3)));
}

void TfrmPennonAdvanced::EditBurden()
{
    if (!FTimecard->RecordKey.isEmpty() && EditAdditionalBurden(FTimecard->RecordKey))
        ShowBurden();
}

// ---- Deductions of the employee's next check

void TfrmPennonAdvanced::RefreshDeductions()
{
    if (pcMain->ActivePage() == tsDeductions) {
        gridDeductions->SetJexSQLParameters(Sql("?", FTimecard->Assignment.EmployeeKey));
        gridDeductions->RefreshSQL();
    }
    EnableDeductions();
}

void TfrmPennonAdvanced::EnableDeductions()
{
    const bool hasRow = pcMain->ActivePage() == tsDeductions && gridDeductions->GetRowCount() > 0;
    FEditDeduction->SetEnabled(hasRow);
    FDeleteDeduction->SetEnabled(hasRow && Allows("EM14", stReadWriteChangeDelete));
}

QString TfrmPennonAdvanced::Company() const
{
    return PRTaxGroupKeyFromBranchID(db1->ExecuteCommand(Sql("SELECT O.branch_id FROM OrderAssignment A "
                                                             "JOIN OrderMaster O ON O.Order_ID = A.Order_ID "
                                                             "WHERE A.Assignment_ID = ?",
                                                             FTimecard->RecordKey)));
}

void TfrmPennonAdvanced::EditDeduction(const QString &rowKey)
{
    const QString employee = FTimecard->Assignment.EmployeeKey;
    if (employee.isEmpty())
        return dfEmployeeKey->SetFocus();
    if (!WeekEnding().isValid()) // the deduction is for that week
        return dfWeekEnding->SetFocus();
    if (!EditPendingDeduction({rowKey, employee, FRequest.Branch, WeekEnding(), Company()}))
        return;
    FDeductedFrom = employee;
    db1->ExecuteCommand(Sql("EXECUTE TIMECARD_BATCH_EDITED ?", FRequest.BatchKey));
    RefreshDeductions();
}

void TfrmPennonAdvanced::DeleteDeduction()
{
    if (!Confirmed(QString("Delete deduction %1 for %2?")
                       .arg(gridDeductions->CellText("Deduction"), gridDeductions->CellText("Amount"))))
        return;
    Act(*gridDeductions, [this] { // unless payroll has taken it meanwhile
        db1->ExecuteCommand(Sql("DELETE FROM PR_DEDUCTION_EMPLOYEE_PENDING WHERE RowKey = ?",
                                gridDeductions->CellText("Row Key").toInt()));
        db1->ExecuteCommand(Sql("EXECUTE TIMECARD_BATCH_EDITED ?", FRequest.BatchKey));
    });
    RefreshDeductions();
}

void TfrmPennonAdvanced::AskAboutDeductions()
{
    FMoved.clear();
    const auto &now = FTimecard->Assignment;
    if (FDeductedFrom.isEmpty() || now.EmployeeKey.isEmpty() || FDeductedFrom == now.EmployeeKey)
        return;
    const QString which = Sql("EmployeeKey = ? AND Weekending = ? AND Origin = 'M'", FDeductedFrom, WeekEnding());
    const QStringList deductions =
        db1->GetOneColumn("SELECT DeductionKey FROM PR_DEDUCTION_EMPLOYEE_PENDING WHERE " + which, 1);
    if (!deductions.isEmpty() &&
        Confirmed(QString("%1 has deductions that were entered for this week: %2.\n\nAre they meant for %3?")
                      .arg(GetEmployeeFullName(FDeductedFrom), deductions.join(", "), now.EmployeeName)))
        FMoved = which;
}

// ---- Save and close

bool TfrmPennonAdvanced::MayBeSaved()
{
    if (!Grid->FinishEntry()) {
        Grid->setFocus();
        return false;
    }
    const auto refuse = [this](const char *text) {
        ShowMessageBox({.Text = text, .Type = TMsgType::Error});
        const auto &lines = FTimecard->Lines.Lines;
        const auto negative =
            std::ranges::find_if(lines, [](const TTimecardLine &line) { return line.PayExtended.IsNegative(); });
        Grid->GoTo({int(negative - lines.begin()),
                    negative->PayUnits.IsNegative() ? TimecardColumn::PayUnits : TimecardColumn::PayRate});
        Grid->setFocus();
        return false;
    };
    FDropEmpty = false;
    if (!IsToBeStored())
        return true;
    if (FTimecard->Lines.IsEmpty()) {
        FDropEmpty =
            AskOnce(
                "A timecard cannot be saved if it has neither pay nor bill amount totals.\r\n\r\nIf you click \"No\", you will go back to the editing screen.\r\n\r\n"
                "Would you like to delete this empty timecard?\r\n",
                TMsgType::Confirmation, mbYes | mbNo, DeleteWithoutAsking, mbNo) == mrYes;
        return FDropEmpty;
    }
    if (FTimecard->HasNegativePay()) {
        if (!AllowsNegativePay())
            return refuse("Administrative settings are required for negative values to be saved.");
        if (FTimecard->Type() == tctVendor)
            return refuse(
                "Negative Amounts are not allowed on Vendor Timecards. Please adjust the timecard and make the amounts positive.");
    }
    AskAboutDeductions();
    return true;
}

bool TfrmPennonAdvanced::Save()
{
    if (FDropEmpty) {
        FTimecard->Delete();
        return true;
    }
    if (!IsToBeStored())
        return true;
    Collect();
    if (const QString handling = dfCheckHandling->GetCDCode();
        Visible(dfCheckHandling) && handling != FTimecard->Assignment.CheckHandling) {
        TStoredProcedure change("JexEMP_CheckHandling");
        change.ParamByName("EmployeeKey").SetAsString(FTimecard->Assignment.EmployeeKey);
        change.ParamByName("HandlingCode").SetAsString(handling);
        change.Execute();
    }
    FTimecard->Save(FReplaces);
    if (!FMoved.isEmpty())
        db1->ExecuteCommand(Sql("UPDATE PR_DEDUCTION_EMPLOYEE_PENDING SET EmployeeKey = ?, PRTaxGroupKey = ? WHERE ",
                                FTimecard->Assignment.EmployeeKey, Company()) +
                            FMoved);
    return true;
}

void TfrmPennonAdvanced::Saved()
{
    LastEmployee = FKeepEmployee ? FTimecard->Assignment.EmployeeKey : QString();
}

void TfrmPennonAdvanced::FormKeyDown(int &key, Qt::KeyboardModifiers shift)
{
    const TJexPanel *field = FieldOf(ActiveControl());
    const bool isInGrid = Grid->isAncestorOf(ActiveControl()), isEnter = IsEnter(key);
    if (!TakesText(field) && (key == Qt::Key_Asterisk || key == Qt::Key_Slash)) {
        const QScopedValueRollback keeping(FKeepEmployee, key == Qt::Key_Slash);
        key = 0;
        mnuMain->Click(mnuMain->SaveMenu());
    } else if (isEnter && !isInGrid && shift == (shift & Qt::KeypadModifier) && field) {
        key = 0;
        const bool isWho = dfEmployeeKey->isAncestorOf(ActiveControl()) || dfOrderNumber->isAncestorOf(ActiveControl());
        if (isWho && !FChosen.isEmpty() && dfEmployeeKey->GetEditText() + dfOrderNumber->GetEditText() == FChosen)
            Grid->EnterGrid();
        else if (field == dfDocumentNumber && FChosen.isEmpty()) // where the entry began: now the person
            (FTimecard->FCareerOrder ? dfOrderNumber : dfEmployeeKey)->SetFocus();
        else
            focusNextChild();
    } else {
        TBaseOKCancelForm::FormKeyDown(key, shift);
    }
}

bool TfrmPennonAdvanced::ChangesMade()
{
    Grid->FinishEntry();
    return IsModified();
}

int TfrmPennonAdvanced::AskToSave()
{
    const auto forTheNext = qScopeGuard([always = SaveWithoutAsking] { SaveWithoutAsking |= always; });
    if (std::exchange(FHasAsked, true)) // it was refused: whoever can't mend that must be able to leave
        SaveWithoutAsking = false;
    if (!FChosen.isEmpty())
        return AskOnce("Changes were made.\r\n\r\nSave changes?", TMsgType::Warning, mbYes | mbNo | mbCancel,
                       SaveWithoutAsking);
    return AskOnce(
               QString(
                   "No %1 Number has been assigned to this\r\ntimecard and changes have been made.\r\n\r\nConfirm cancelling?")
                   .arg(FTimecard->FCareerOrder ? "Order" : "Employee"),
               TMsgType::Warning, mbYes | mbNo, SaveWithoutAsking) == mrYes
               ? mrNo
               : mrCancel;
}
