// Single lines of a timecard file are mended here before they are imported.
#include "backoffice/imports/FileImportForm.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/layout/Page.h"
#include "foundation/database/Database.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"
#include "screens/lookups/EmployeeSelect.h"
#include "screens/register/ScreenRegister.h"

namespace
{
constexpr char NoHours[] = "Please enter the hours of this line.";

// The assignment that a person chooses for a line; an empty key when none was.
TEmployeeAssignment ChooseAssignment(const QString &customer, const QString &employee)
{
    const auto search = MakeDialog<TdlgEmployeeSelect>();
    search->Initialize(customer, employee, {}, db1);
    return search->ShowModal() == mrOk ? search->Chosen() : TEmployeeAssignment();
}

// Writes a value into the line; true when that changed it.
bool Put(ImportLine &line, int place, const QString &value)
{
    const bool changed = line[place] != value;
    line[place] = value;
    return changed;
}

void ShowOriginal(Page &group, const char *caption, const QString &value)
{
    auto *text = new QLabel;
    text->setTextFormat(Qt::PlainText);
    group.Add(text, QString(caption) + ":  " + value);
}
} // namespace

// ---- The interchange format

class TTimecardBatchImportEditIIFForm : public TBaseOKCancelForm
{
public:
    TTimecardBatchImportEditIIFForm(ImportLine &line, const IIFImport &import) : FLine(line), FImport(import)
    {
        SetTitle("Timecard Import - Edit IIF Item");
    }
    void Design() override;
    void FormShow() override;

    TJexxEdit *pdedProject = Own<TJexxEdit>("pdedProject"), *pdedEmployeeName = Own<TJexxEdit>("pdedEmployeeName"),
              *pdedCustomer = Own<TJexxEdit>("pdedCustomer");
    TJexNumEdit *pdneDuration = Own<TJexNumEdit>("pdneDuration"), *pdneItem = Own<TJexNumEdit>("pdneItem"),
                *pdneBItem = Own<TJexNumEdit>("pdneBItem");
    TJexCombo *pdcbPaycode = Own<TJexCombo>("pdcbPaycode");
    TJexxDate *pddtWeekEndingDate = Own<TJexxDate>("pddtWeekEndingDate");
    std::array<TJexxEdit *, 3> Invoice{Own<TJexxEdit>("pdedInvoice1"), Own<TJexxEdit>("pdedInvoice2"),
                                       Own<TJexxEdit>("pdedInvoice3")};

protected:
    bool MayBeSaved() override { return !pdneDuration->GetValue().IsZero() || Refuse(NoHours, pdneDuration); }
    bool Save() override;

private:
    void Lookup();
    ImportLine &FLine;
    const IIFImport &FImport;
};

void TTimecardBatchImportEditIIFForm::Design()
{
    Page page(Content());
    Page &before = page.Column().Group(" Original Values "), &now = page.Column().Group(" New Values ");
    const auto original = [&](const char *caption, int place) { ShowOriginal(before, caption, FLine[place]); };
    original("Project", COL_PROJECT);
    original("Employee", COL_EMP);
    original("Customer", COL_JOB);
    original("Units", COL_DURATION);
    original("Code", COL_PITEM);
    original("Pay Rate", COL_ITEM);
    original("Bill Rate", COL_BITEM);
    original("Date", COL_DATE);
    for (int i = 0; FImport.FUseInvoiceFields && i < 3; ++i)
        original(i == 0 ? "Invoice Field 1" : i == 1 ? "Invoice Field 2" : "Invoice Field 3", COL_INVOICE_1 + i);
    original("Note", COL_NOTE);

    now.Add(pdedProject, "Assignment Number (PROJECT)").Length(10).Lookup([this] { Lookup(); }).Jump([this] {
        const QString assignment =
            db1->ExecuteCommand(Sql("SELECT Assignment_ID FROM OrderAssignment WHERE AssignmentNumber = ?",
                                    pdedProject->GetEditText().toInt()));
        if (!assignment.isEmpty())
            OpenScreen(TLoader::LoadAssignmentForm, {.Key = assignment, .Modal = true});
    });
    now.Add(pdedEmployeeName, "Employee").Length(50);
    now.Add(pdedCustomer, "Customer (JOB)").Length(50);
    now.Add(pdneDuration, "Units (DURATION)").Kind(ntFloat).Format(",0.00;-,0.00").Required();
    now.Add(pdcbPaycode, "Pay/Bill Code (PITEM)").Codes("CodePayBillNoACAFee").Required();
    now.Add(pddtWeekEndingDate, "Week Ending (DATE)").Required();
    const auto rate = [&](TJexNumEdit *field, const char *caption, bool isUsed) {
        now.Add(field, caption).Format("$,0.00;($,0.00)")->SetRequired(isUsed);
        SetVisible(field, isUsed);
    };
    rate(pdneItem, "Pay Rate (ITEM)", FImport.FUseItemForRate);
    rate(pdneBItem, "Bill Rate (BITEM)", FImport.FUseBItemForBillRate);
    for (std::size_t i = 0; i < Invoice.size(); ++i) {
        now.Add(Invoice[i], QString("Invoice Field %1").arg(i + 1)).Length(15);
        SetVisible(Invoice[i], FImport.FUseInvoiceFields);
    }
}

void TTimecardBatchImportEditIIFForm::FormShow()
{
    TBaseOKCancelForm::FormShow();
    const auto amount = [&](TJexNumEdit *field, int place) { field->SetLValue(JexStrToCurrency(FLine[place])); };
    pdedProject->setLEditText(FLine[COL_PROJECT].trimmed());
    pdedEmployeeName->setLEditText(FLine[COL_EMP].trimmed());
    pdedCustomer->setLEditText(FLine[COL_JOB].trimmed());
    pdneDuration->SetLValue(ReadHours(FLine[COL_DURATION]).value_or(0)); // also hours that a check has refused
    pdcbPaycode->LoadCode(FLine[COL_PITEM_OK]);
    pddtWeekEndingDate->LoadDate(JexStrToDate(FLine[COL_DATE_OK]));
    amount(pdneItem, COL_ITEM);
    amount(pdneBItem, COL_BITEM);
    for (std::size_t i = 0; i < Invoice.size(); ++i)
        Invoice[i]->setLEditText(FLine[COL_INVOICE_1 + int(i)]);
    TJexPanel *first = FLine[COL_DATE_OK].isEmpty()       ? static_cast<TJexPanel *>(pddtWeekEndingDate)
                       : FLine[COL_PITEM_OK].isEmpty()    ? pdcbPaycode
                       : FLine[COL_DURATION_OK].isEmpty() ? pdneDuration
                                                          : static_cast<TJexPanel *>(pdedProject);
    first->SetFocus();
}

void TTimecardBatchImportEditIIFForm::Lookup()
{
    const TEmployeeAssignment chosen = ChooseAssignment(pdedCustomer->GetEditText(), pdedEmployeeName->GetEditText());
    if (chosen.AssignmentKey.isEmpty())
        return;
    if (const QString number = db1->ExecuteCommand(
            Sql("SELECT AssignmentNumber FROM OrderAssignment WHERE Assignment_ID = ?", chosen.AssignmentKey));
        !number.isEmpty())
        pdedProject->SetEditText(number);
    pdedCustomer->SetEditText(chosen.CustomerName);
    if (!chosen.EmployeeName.isEmpty())
        pdedEmployeeName->SetEditText(chosen.EmployeeName);
}

bool TTimecardBatchImportEditIIFForm::Save()
{
    const auto put = [&](const TJexPanel *field, int place, const QString &value) {
        if (field->GetDataValueChanged())
            Put(FLine, place, value);
    };
    put(pdedProject, COL_PROJECT, pdedProject->GetEditText());
    put(pdedCustomer, COL_JOB, pdedCustomer->GetEditText());
    put(pdedEmployeeName, COL_EMP, pdedEmployeeName->GetEditText());
    put(pdcbPaycode, COL_PITEM, pdcbPaycode->GetCDCode().toUpper());
    put(pdneItem, COL_ITEM, pdneItem->GetValue().ToString());
    put(pdneBItem, COL_BITEM, pdneBItem->GetValue().ToString());
    for (std::size_t i = 0; i < Invoice.size(); ++i)
        put(Invoice[i], COL_INVOICE_1 + int(i), Invoice[i]->GetEditText());
    put(pdneDuration, COL_DURATION, pdneDuration->GetValue().ToString()); // a file's 7.125 hours stay, shown as 7.13
    Put(FLine, COL_DATE, DateText(pddtWeekEndingDate->GetDate()));
    return true;
}

bool EditInterchangeLine(ImportLine &line, const IIFImport &import)
{
    const QStringList before = line.Values;
    return MakeDialog<TTimecardBatchImportEditIIFForm>(line, import)->ShowModal() == mrOk && line.Values != before;
}

// ---- The standard CSV

class TTimecardBatchImportEditCSVForm : public TBaseOKCancelForm
{
    using C = CSVImport;

public:
    TTimecardBatchImportEditCSVForm(ImportLine &line, const CSVImport &import)
        : FLine(line), FImport(import), FAssignment(line)
    {
        SetTitle("Timecard Import - Edit CSV Item");
    }
    void Design() override;
    void FormShow() override;

    TJexxEdit *pdeAssignmentNumber = Own<TJexxEdit>("pdeAssignmentNumber");
    TJexCombo *pdcbCollectionFormat = Own<TJexCombo>("pdcbCollectionFormat"),
              *pdcbPayCode = Own<TJexCombo>("pdcbPayCode");
    TJexNumEdit *pdneHours = Own<TJexNumEdit>("pdneHours");
    TJexxDate *pddtWeekEnding = Own<TJexxDate>("pddtWeekEnding");
    QLabel *lblAssignment = Own<QLabel>("lblAssignment");

protected:
    bool MayBeSaved() override;
    bool Save() override;

private:
    void Lookup();
    void ReadAssignment(const QString &condition);
    void ShowAssignment();
    ImportLine &FLine;
    const CSVImport &FImport;
    ImportLine FAssignment; // what is known of the chosen one, in its places
    QString FHours;         // as the collection format keeps them
};

void TTimecardBatchImportEditCSVForm::Design()
{
    Page page(Content());
    Page &before = page.Column(), &now = page.Column().Group(" New Values ");
    Page &original = before.Group(" Original Values "), &optional = before.Group(" Optional Fields  ( Read Only ) ");
    const struct {
        Page &Group;
        const char *Caption;
        int Place;
    } shown[] = {{original, "Assignment Number", C::COL_CSV_ORIG_ASSIGNMENT_NUMBER},
                 {original, "Collection Format", C::COL_CSV_ORIG_COLLECTION_FORMAT},
                 {original, "Pay Code", C::COL_CSV_ORIG_PAYCODE},
                 {original, "Total Hours Worked", C::COL_CSV_ORIG_HOURS},
                 {original, "Weekending Date", C::COL_CSV_ORIG_WEEKENDING_DATE},
                 {optional, "Last 4 SSN", C::COL_CSV_LAST4SSN},
                 {optional, "First Name", C::COL_CSV_FIRSTNAME},
                 {optional, "Last Name", C::COL_CSV_LASTNAME},
                 {optional, "Employee ID", C::COL_CSV_EMPLOYID},
                 {optional, "Pay Rate", C::COL_CSV_PAYRATE}};
    for (const auto &[group, caption, place] : shown)
        ShowOriginal(group, caption, FLine[place]);

    now.Add(pdeAssignmentNumber, "Assignment Number")
        .Length(10)
        .Required()
        .Lookup([this] { Lookup(); })
        .Jump([this] {
            if (const QString assignment = FAssignment[C::COL_ASSIGNMENT_ID]; !assignment.isEmpty())
                OpenScreen(TLoader::LoadAssignmentForm, {.Key = assignment, .Modal = true});
        })
        .OnExit([this] {
            if (const QString number = pdeAssignmentNumber->GetEditText();
                number != FAssignment[C::COL_ASSIGNMENT_NUMBER])
                ReadAssignment(Sql("AssignmentNumber = ?", number.toInt()));
        });
    pdcbCollectionFormat->A_JexLookupType = ioCodeDescription;
    now.Add(pdcbCollectionFormat, "Collection Format")
        .Items({"1 - Quarterly Hours", "2 - Hundredth Hours", "3 - Hours and Minutes"})
        .Required();
    now.Add(pdcbPayCode, "Pay Code").Codes("CodePayBillNoACAFee").Required().OnClick([this] { ShowAssignment(); });
    now.Add(pdneHours, "Total Hours Worked").Kind(ntFloat).Format(",0.00;-,0.00").Required();
    now.Add(pddtWeekEnding, "Weekending Date").Required();
    now.Add(lblAssignment);
    lblAssignment->setTextFormat(Qt::PlainText);
    lblAssignment->setWordWrap(true);
}

void TTimecardBatchImportEditCSVForm::FormShow()
{
    TBaseOKCancelForm::FormShow();
    pdeAssignmentNumber->setLEditText(FLine[C::COL_ASSIGNMENT_NUMBER]);
    pdcbCollectionFormat->LoadCode(FLine[C::COL_COLLECTION_FORMAT]);
    pdcbPayCode->LoadCode(FLine[C::COL_PAY_CODE_OK]);
    pdneHours->SetLValue(ReadHours(FLine[C::COL_TOTAL_HOURS_WORKED]).value_or(0)); // also what a check has refused
    pddtWeekEnding->LoadDate(JexStrToDate(FLine[C::COL_WEEKENDINGDATE_OK]));
    ShowAssignment();
    TJexPanel *first = FLine[C::COL_WEEKENDINGDATE_OK].isEmpty() ? static_cast<TJexPanel *>(pddtWeekEnding)
                       : FLine[C::COL_PAY_CODE_OK].isEmpty()     ? pdcbPayCode
                       : FLine[C::COL_TOTAL_HOURS_OK].isEmpty()  ? pdneHours
                                                                 : static_cast<TJexPanel *>(pdeAssignmentNumber);
    first->SetFocus();
}

void TTimecardBatchImportEditCSVForm::Lookup()
{
    const TEmployeeAssignment chosen =
        ChooseAssignment(FAssignment[C::COL_CUSTDIV_NAME].section(" / ", 0, 0), FAssignment[C::COL_EMPLOYEE_NAME]);
    if (chosen.AssignmentKey.isEmpty())
        return;
    ReadAssignment(Sql("Assignment_ID = ?", chosen.AssignmentKey));
    pdeAssignmentNumber->SetEditText(FAssignment[C::COL_ASSIGNMENT_NUMBER]);
}

// Nothing is known of an assignment that isn't there, or of a number that several have.
void TTimecardBatchImportEditCSVForm::ReadAssignment(const QString &condition)
{
    const QList<QStringList> found = db1->GetRows(CSVImport::AssignmentQuery(condition));
    FAssignment[C::COL_ASSIGNMENT_NUMBER] = pdeAssignmentNumber->GetEditText();
    CSVImport::ShowAssignment(FAssignment, found.size() == 1 ? found[0] : QStringList());
    ShowAssignment();
}

void TTimecardBatchImportEditCSVForm::ShowAssignment()
{
    const bool isKnown = !FAssignment[C::COL_ASSIGNMENT_ID].isEmpty();
    FAssignment[C::COL_PAYRATE_FROM_ASSIGN_TO_USE] =
        isKnown ? FImport.PayRateFor(FAssignment, pdcbPayCode->GetCDCode()) : QString();
    lblAssignment->setText(isKnown
                               ? QString("%1\n%2\n%3\nPay Rate %4")
                                     .arg(FAssignment[C::COL_EMPLOYEE_NAME], FAssignment[C::COL_CUSTDIV_NAME],
                                          FAssignment[C::COL_JOB_TITLE], FAssignment[C::COL_PAYRATE_FROM_ASSIGN_TO_USE])
                               : QString());
}

bool TTimecardBatchImportEditCSVForm::MayBeSaved()
{
    if (pdneHours->GetValue().IsZero())
        return Refuse(NoHours, pdneHours);
    FHours = CSVImport::IsHoursValidForCollectionFormat(
        FImport.FormatFor(pdcbPayCode->GetCDCode(), pdcbCollectionFormat->GetCDCode()),
        pdneHours->GetValue().ToString());
    return Decimal::FromText(FHours).has_value() ||
           Refuse(
               "Hours entered is not valid for the format entered. Please refer to the documentation for guidelines.",
               pdneHours);
}

bool TTimecardBatchImportEditCSVForm::Save()
{
    for (const int place : {C::COL_ASSIGNMENT_NUMBER, C::COL_ASSIGNMENT_ID, C::COL_EMPLOYEE_NAME, C::COL_JOB_TITLE,
                            C::COL_CUSTDIV_NAME, C::COL_PAYRATE_FROM_ASSIGN_TO_USE, C::COL_REG_PAYRATE_FROM_ASSIGN,
                            C::COL_OT_PAYRATE_FROM_ASSIGN, C::COL_DT_PAYRATE_FROM_ASSIGN})
        FLine[place] = FAssignment[place];
    FLine[C::COL_COLLECTION_FORMAT] = pdcbCollectionFormat->GetCDCode();
    FLine[C::COL_PAY_CODE] = pdcbPayCode->GetCDCode().toUpper();
    FLine[C::COL_TOTAL_HOURS_WORKED] = FHours;
    FLine[C::COL_WEEKENDING_DATE] = DateText(pddtWeekEnding->GetDate());
    return true;
}

bool EditCsvLine(ImportLine &line, const CSVImport &import)
{
    const QStringList before = line.Values;
    return MakeDialog<TTimecardBatchImportEditCSVForm>(line, import)->ShowModal() == mrOk && line.Values != before;
}
