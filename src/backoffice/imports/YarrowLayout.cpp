// One customer's sheet has a column for the units and the rates of each of its many pay items.
#include "backoffice/imports/TimecardImportConvert.h"
#include "foundation/values/Dates.h"

SpreadsheetLayout::Result ConvertYarrow(TTimecardBatchImportConvert01 &converter, const QString &file)
{
    // Without a label for the rates the units cell holds an amount: one unit at that price. "-": no such rate.
    static const struct {
        const char *Code, *Units, *Pay, *Bill;
    } items[] = {
        {"REG", "ST_HRS", "ST_DLR", "ST_BR"},
        {"OVER", "OT_HRS", "OT_DLR", "OT_BR"},
        {"DOUBLE", "DT_HRS", "DT_DLR", "DT_BR"},
        {"PDNTX", "ST_PD_NON_BILL_UNITS", "ST_PD_PAY_RATE", "-"},
        {"PDNTX", "ST_PD_BILL_UNITS", "-", "ST_PD_BILL_RATE"},
        {"PDNTX", "OT_PD_NON_BILL_UNITS", "OT_PD_PAY_RATE", "-"},
        {"HOL", "HOL_HRS_ NON-BILL", "ST_DLR", "-"},
        {"HOLB", "HOL_HRS_ BILL", "ST_DLR", "ST_BR"},
        {"SICK", "SICK_HRS_NON-BILL", "ST_DLR", "-"},
        {"SICKB", "SICK_HRS_BILL", "ST_DLR", "ST_BR"},
        {"VAC", "VAC_HRS_ NON-BILL", "ST_DLR", "-"},
        {"VACB", "VAC_HRS_ BILL", "ST_DLR", "ST_BR"},
        {"FRINGE", "FRINGE_UNITS", "FRINGE_PAY_RATE", "-"},
        {"HWPAY", "H&W UNITS", "H&W PAY", "H&W BILL"},
        {"MEI", "ME&I DAYS", "ME&I PAY RATE", "ME&I BILL RATE"},
        {"PDTAX", "Days of Taxable Per Diem", "Per Diem Pay Taxable", "Per Diem Taxable Bill Rate"},
        {"BONUS", "TAXABLE BONUS UNITS", "TAXABLE BONUS PAY RATE", "TAXABLE BONUS BILL RATE"},
        {"EXPTAX", "If Emp Has Billable Exp - Enter #1", "Taxable Expenses Pay", "Taxable Expenses Bill Rate"},
        {"EXPEN", "NTX_ BILLABLE_EXPENSES", "", ""},
        {"EXPEN", "LODGE_BILL_UNITS", "-", "LODGE_BILL_RATE"},
        {"EXPEN", "LODGE_NON_BILL_UNITS", "LODGE_PAY_RATE", "-"},
        {"PAYBK1", "PAYBK1-PT Admin", "", "-"},
        {"PAYBK2", "PAYBK2-AT Admin", "", "-"},
        {"PAYBK3", "PAYBK3-PT Field", "", "-"},
        {"PAYBK4", "PAYBK4-AT Field", "", "-"},
        {"PAYBK5", "PAYBK5-PT SAI(Oswin)", "", "-"},
        {"IENTX", "IE Non Tax Pass Through Unit", "IE Non Tax Pass Through Pay Rate",
         "IE Non Tax Pass Through Bill Rate"},
    };
    const ImportSheet &sheet = converter.Sheet();
    SpreadsheetLayout::Result result{InterchangeForm::C, {}};
    const auto textOf = [&](int row, const char *label) { return sheet.GridValueBelowRow(row, label, 0).trimmed(); };
    int end = sheet.GridLastValidRow("EMP_SSN", 0, 2); // the last row adds up the others
    if (end < 2)
        throw Exception(file + " contains no hours.");
    if (!textOf(end, "w/e_date").isEmpty() && !textOf(end, "YARROWE_ASSMT_NBR").isEmpty())
        ++end; // unless it is a person's: then the sum is missing
    for (int row = 1; row < end; ++row) {
        converter.ShowProgress(row);
        const auto cell = [&](const char *label) { return textOf(row, label); };
        TIIFInfo record;
        record.Project = cell("YARROWE_ASSMT_NBR");
        if (cell("w/e_date").isEmpty() && record.Project.isEmpty())
            continue;
        const bool isKnown = record.IsValidEmployeeAssignment(cell("EMP_SSN"));
        for (const auto &item : items) {
            const QString units = cell(item.Units);
            if (units.isEmpty() || units == u"0")
                continue;
            const auto rate = [&](const char *label) {
                return !*label ? units : *label == '-' ? QString() : cell(label);
            };
            result.Lines << QStringList{"TIMEACT",
                                        cell("EMPLOYEE_NAME"),
                                        MonthFirst(WeekDate(cell("w/e_date"))),
                                        cell("CLIENT_NAME"),
                                        rate(item.Pay),
                                        isKnown ? "" : "Unable to match employee to assignment.",
                                        isKnown ? record.Project : QString(NoAssignment),
                                        *item.Pay ? CellNumber(units).ToString() : "1",
                                        isKnown ? "1" : "0",
                                        item.Code,
                                        rate(item.Bill),
                                        cell("NOTES")}
                                .join('\t');
        }
    }
    return result;
}
