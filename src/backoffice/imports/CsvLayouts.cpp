// Comma-separated timecards: one customer's five columns without labels, and those of a workforce system.
#include "backoffice/imports/TimecardImportConvert.h"

#include "backoffice/imports/CSVImport.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/TextLib.h"
#include "platform/forms/CodePage.h"

#include <QRegularExpression>

void TTimecardBatchImportConvert01::LoadCsv(const QString &file)
{
    FSheet.FromCsv(ReadTextFile(file));
    FSheet.TidyCells();
    FFileName.clear(); // what the next spreadsheet finds is none of its own
}

bool TTimecardBatchImportConvert01::ValidStandardCSVFile(const QString &file)
{
    LoadCsv(file);
    return CSVImport::HasItsLabels(FSheet);
}

QString TTimecardBatchImportConvert01::ConvertCsv(const QString &file)
{
    static const std::vector<TExcelColumn> REQ_KRONOS_HEADERS = {
        {"CERTIFIED_BATCH", 0}, {"ASSIGNMENT_ID", 0}, {"PAYCODE", 0},   {"UNITS", 0},     {"PAY_RATE", 0},
        {"BILL_RATE", 0},       {"WEEKENDING", 0},    {"INVOICE_1", 0}, {"INVOICE_2", 0}, {"INVOICE_3", 0}};
    LoadCsv(file);
    if (ValidLumbreyCSV())
        return Converted([&] { return MakeLumbreyCSVtoIIF(file); });
    if (FSheet.HasLabels(REQ_KRONOS_HEADERS))
        return Converted([&] { return MakeKronosCSVtoIIF(file); });
    return {};
}

// ---- Week ending, hours, employee, "REG" or "OT", job code

bool TTimecardBatchImportConvert01::ValidLumbreyCSV()
{
    const auto fits = [&](int column, const char *pattern) {
        return QRegularExpression(QRegularExpression::anchoredPattern(pattern),
                                  QRegularExpression::CaseInsensitiveOption)
            .match(FSheet.Cell(column, 0).trimmed())
            .hasMatch();
    };
    return FSheet.ColCount() == 5 && fits(0, "[0-9/-]{10}") && fits(1, "[0-9.]*") &&
           fits(2, "[0-9BCDFGHJKLMNPQRSTVWXYZ]{8}") && fits(3, "REG|OT") &&
           db1->ExecuteCommand(
               Sql("SELECT COUNT(*) FROM JobBillCode WHERE Billing_Code = ?", FSheet.Cell(4, 0).trimmed())) == u"1";
}

QString TTimecardBatchImportConvert01::MakeLumbreyCSVtoIIF(const QString &file)
{
    QString customer = db1->ConfigSysReadString(Setting::LumbreyCustomerID);
    if (customer.isEmpty()) {
        customer = ChooseCustomer ? ChooseCustomer() : QString();
        if (customer.isEmpty())
            return file;
        db1->ExecuteCommand(Sql("EXECUTE JexConfigWriteString ?, ?", Setting::LumbreyCustomerID, customer));
    }
    const QString job =
        db1->ExecuteCommand(Sql("SELECT Customer_Name FROM CustomerMaster WHERE Customer_ID = ?", customer));
    QStringList lines;
    for (int row = 0; row < FSheet.RowCount(); ++row) {
        ShowProgress(row);
        if (FSheet.IsRowEmpty(row))
            continue;
        const auto cell = [&](int column) { return FSheet.Cell(column, row).trimmed(); };
        // Any other code stays recognisable as unknown: taken for overtime, vacation would be paid as such.
        const QString kind = cell(3).toUpper(), code = kind == u"REG" ? "HOUR" : kind == u"OT" ? "OVER" : "?" + kind;
        const QString project = GetAsgnNumberByCustEmpBill(customer, cell(2), cell(4), WeekDate(cell(0)));
        lines << QStringList{"TIMEACT",
                             cell(2),
                             MonthFirst(WeekDate(cell(0))),
                             job,
                             "",
                             "",
                             project.isEmpty() ? QString(NoAssignment) : project,
                             CellNumber(cell(1)).ToString(),
                             "1",
                             code}
                     .join('\t');
    }
    WriteInterchangeFile(file + ".iif", InterchangeForm::A, lines, true);
    return file + ".iif";
}

// ---- The workforce system

QString TTimecardBatchImportConvert01::MakeKronosCSVtoIIF(const QString &file)
{
    QStringList lines;
    for (int row = 1; row < FSheet.RowCount(); ++row) {
        ShowProgress(row);
        if (FSheet.IsRowEmpty(row))
            continue;
        const auto cell = [&](const char *label) { return FSheet.GridValueBelowRow(row, label, 0).trimmed(); };
        const QString assignment = LeftPad(cell("ASSIGNMENT_ID"), 8, '0');
        const QList<QStringList> found = db1->GetRows(Sql(
            "SELECT A.AssignmentNumber, E.Last_Name + ', ' + E.First_Name, C.Customer_Name + ' / ' + D.Division_Name "
            "FROM OrderAssignment A JOIN EmployeeMaster E ON E.Employee_ID = A.Employee_ID "
            "JOIN CustomerMaster C ON C.Customer_ID = A.Customer_ID "
            "JOIN DivisionMaster D ON D.Division_ID = A.Division_ID WHERE A.Assignment_ID = ?",
            assignment));
        const QStringList names = found.value(0, {"", "(? Assignment " + assignment + " ?)", ""});
        lines << QStringList{"TIMEACT",
                             names[1],
                             MonthFirst(WeekDate(cell("WEEKENDING"))),
                             names[2],
                             cell("PAY_RATE"),
                             "",
                             names[0],
                             CellNumber(cell("UNITS")).ToString(),
                             "1",
                             cell("PAYCODE"),
                             cell("BILL_RATE"),
                             "",
                             cell("INVOICE_1"),
                             cell("INVOICE_2"),
                             cell("INVOICE_3"),
                             cell("CERTIFIED_BATCH")}
                     .join('\t');
    }
    WriteInterchangeFile(file + ".iif", InterchangeForm::D, lines, true);
    return file + ".iif";
}
