// The spreadsheets of customers and their time systems: by which labels each is known, and what it says where.
#include "backoffice/imports/TimecardImportConvert.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"

using Converter = TTimecardBatchImportConvert01;
using Result = SpreadsheetLayout::Result;

namespace
{
// The cells of a row, by the labels above them.
struct Row {
    const ImportSheet &Sheet;
    int Number, LabelRow;
    QString operator[](const char *label) const { return Sheet.GridValueBelowRow(Number, label, LabelRow); }
    bool Has(const char *label) const // a number worth a line
    {
        const QString cell = (*this)[label].trimmed();
        return !cell.isEmpty() && cell != u"0";
    }
};

QString Approved(const Row &row)
{
    return row["Status"].trimmed().compare(u"APPROVED", Qt::CaseInsensitive) == 0 ? "1" : "0";
}

QString Always(const Row &)
{
    return "1";
}

QString Never(const Row &)
{
    return "0";
}

// ---- Layouts that are a list of people with hours or amounts in columns. Records of the same person, code and week
// add up.

using Code = QString TPayBillCodeMapping::*;
struct Units {
    const char *Label;
    Code PayCode;
    const char *BillRate = nullptr; // none: the assignment's
};

struct People {
    int LabelRow = 0;
    const char *Date, *Employee, *Key, *Job; // Key: the customer's own for the assignment
    QString (*Status)(const Row &);
    std::vector<Units> Columns;
    const char *MatchedRate = nullptr; // a bill rate that tells which assignment is meant
    const char *CodeLabel = nullptr;   // the sheet names the pay code itself
};

constexpr Code Hour = &TPayBillCodeMapping::FHourCode, Over = &TPayBillCodeMapping::FOverCode,
               Double = &TPayBillCodeMapping::FDoubleCode, Expense = &TPayBillCodeMapping::FExpenseCode;

// Calls the function with each row of a person, and with a record that has the date and the name. A person whose date
// can't be read stops the import: he would not be paid. So do hours without any date, once they are added; a heading or
// a sum has no key.
void EachPerson(Converter &converter, int labelRow, const char *date, const char *employee, const char *key,
                const std::function<void(const Row &, TIIFInfo &)> &work)
{
    for (int number = labelRow + 1; number < converter.Sheet().RowCount(); ++number) {
        converter.ShowProgress(number);
        const Row row{converter.Sheet(), number, labelRow};
        const QString day = row[date].trimmed();
        TIIFInfo record;
        record.EmployeeName = row[employee].trimmed();
        if (day.isEmpty() ? row[key].trimmed().isEmpty() : InvalidDate(day) && record.EmployeeName.isEmpty())
            continue;
        if (!day.isEmpty() && InvalidDate(day))
            throw EConvertError("\"" + day + "\" is not a date");
        if (!day.isEmpty())
            record.WeekEndingDate = NearDate(day);
        work(row, record);
    }
}

Result Lines(const TRecordList &records)
{
    Result result;
    for (const TIIFInfo &record : records.Records())
        result.Lines << record.LineFormat();
    return result;
}

std::function<Result(Converter &, const QString &)> ListOf(const People &people)
{
    return [people](Converter &converter, const QString &) {
        TRecordList records;
        EachPerson(converter, people.LabelRow, people.Date, people.Employee, people.Key,
                   [&](const Row &row, TIIFInfo &record) {
                       QString customer = people.Job ? row[people.Job].trimmed() : QString();
                       record.Job = customer;
                       const auto rate = [&](const char *label) {
                           return label ? std::optional(CellNumber(row[label])) : std::nullopt;
                       };
                       record.GetAssignmentNumberFromUserDefined1(row[people.Key].trimmed(), customer,
                                                                  rate(people.MatchedRate));
                       record.Status = people.Status(row);
                       for (const Units &column : people.Columns) {
                           record.Duration = CellNumber(row[column.Label]);
                           record.BItem = rate(column.BillRate);
                           record.PayCode =
                               people.CodeLabel ? row[people.CodeLabel].trimmed() : converter.Codes().*column.PayCode;
                           if (!record.Duration.IsZero())
                               records.AddValue(record);
                       }
                   });
        return Lines(records);
    };
}

// ---- Layouts with something of their own

QStringList Item(const QString &employee, const QString &date, const QString &job, const QString &project,
                 const QString &units, const QString &status, const QString &code)
{
    return {"TIMEACT", employee, MonthFirst(WeekDate(date)), job, "", "", project, units, status, code};
}

Result Format11(Converter &converter, const QString &)
{
    static const QHash<QString, QString> codes = {{"ST", "HOUR"}, {"OT", "OVER"}, {"DT", "DOUBLE"}};
    Result result;
    for (int number = 1; number < converter.Sheet().RowCount(); ++number) {
        converter.ShowProgress(number);
        const Row row{converter.Sheet(), number, 0};
        if (!row.Has("Units") || (row["Work Date"].trimmed().isEmpty() && row["Assignment Number"].trimmed().isEmpty()))
            continue;
        const QString code = row["Pay Code"].trimmed();
        result.Lines << Item(row["Employee Name"], row["Work Date"], row["Company"], row["Assignment Number"].trimmed(),
                             CellNumber(row["Units"]).ToString(), "1", codes.value(code, code))
                            .join('\t');
    }
    return result;
}

Result Bellhaven(Converter &converter, const QString &)
{
    TRecordList records;
    EachPerson(converter, 0, "Date", "Emp", "Ref", [&](const Row &row, TIIFInfo &record) {
        QString customer;
        record.GetAssignmentNumberFromInvoiceFieldData(row["Ref"].trimmed(), row["ClientID"].trimmed(), customer,
                                                       row["EmpID"].trimmed());
        record.Status = "0";
        record.Duration = CellNumber(row["Duration"]);
        record.PayCode = row["Type"].trimmed();
        records.AddValue(record);
    });
    return Lines(records);
}

// Hours and minutes stand in columns of their own.
Result Tolvane03(Converter &converter, const QString &)
{
    TRecordList records;
    EachPerson(converter, 8, "Week Ending Date", "Employee Name", "MARSH Project ID",
               [&](const Row &row, TIIFInfo &record) {
                   QString customer = row["Vendor"].trimmed();
                   record.Job = customer;
                   record.GetAssignmentNumberFromUserDefined1(row["MARSH Project ID"].trimmed(), customer);
                   record.Status = Approved(row);
                   for (const auto &[column, code] : {std::pair(6, Hour), std::pair(10, Over), std::pair(14, Double)}) {
                       record.Duration = (CellNumber(row.Sheet.Cell(column, row.Number)) +
                                          CellNumber(row.Sheet.Cell(column + 2, row.Number)) / Decimal(60))
                                             .Rounded(2);
                       record.PayCode = converter.Codes().*code;
                       if (record.Duration > Decimal(0))
                           records.AddValue(record);
                   }
               });
    return Lines(records);
}

Result Tolvane09(Converter &converter, const QString &)
{
    TRecordList records;
    EachPerson(converter, 8, "Week Ending", "Contingent Worker", "SSN", [&](const Row &row, TIIFInfo &record) {
        QString customer;
        record.GetAssignmentNumberFromUserDefined1(row["SSN"].trimmed(), customer);
        record.Status = row["Apprv Stat"].startsWith('Y', Qt::CaseInsensitive) ? "1" : "0";
        const auto add = [&](const char *label, const QString &code) {
            record.Duration = CellNumber(row[label]);
            record.PayCode = code;
            if (!record.Duration.IsZero())
                records.AddValue(record);
        };
        add("Reg Hrs", converter.Codes().FHourCode);
        add("OT Hrs", converter.Codes().FOverCode);
        add("DT Hrs", converter.Codes().FDoubleCode);
        if (row["Misc Desc"].remove(' ').compare(u"SanfranciscoPaidSickLeave", Qt::CaseInsensitive) == 0)
            add("Misc Hrs", "SICK");
    });
    return Lines(records);
}

Result Tolvane12(Converter &converter, const QString &)
{
    static const QHash<QString, QString> statuses = {{"APPROVED", "1"}, {"SUBMITTED", "2"}, {"MISSING", "3"}};
    TRecordList records;
    EachPerson(converter, 0, "Date", "Last Name, First Name Middle Name", "ID", [&](const Row &row, TIIFInfo &record) {
        QString customer;
        record.GetAssignmentNumberFromUserDefined1(row["ID"].trimmed(), customer);
        record.Status = statuses.value(row["Name"].trimmed().toUpper(), "0");
        record.Duration = CellNumber(row["Units"]);
        record.PayCode = converter.Codes().FHourCode;
        if (record.Status != u"3" && !record.Duration.IsZero())
            records.AddValue(record);
    });
    return Lines(records);
}

// The rates hang on the cost centre.
Result Harsewick01(Converter &converter, const QString &)
{
    const auto rate = [](const char *kind, const QString &centre) {
        return CellNumber(db1->ConfigSysReadNamed("TimeCardManager\\Harsewick\\Orlesk\\" + (kind + centre)));
    };
    const auto factor = [](const char *text) { return *Decimal::FromText(text); };
    QHash<QString, std::pair<Decimal, Decimal>> rates;
    for (const QString centre : {"H1", "H2", "R1", "R2", "C2", "1702", "1703"})
        rates[centre] = {rate("PayRate\\", centre), rate("BillRate\\", centre)};
    const QString customerId = db1->ConfigSysReadString(Setting::HarsewickCustomerID),
                  customerName = db1->ConfigSysReadString(Setting::HarsewickCustomerName);
    TRecordList records;
    EachPerson(converter, 0, "Weekending Date", "Last Name", "EE #", [&](const Row &row, TIIFInfo &record) {
        record.EmployeeName += ", " + row["First Name"].trimmed();
        QString customer = customerName;
        record.GetAssignmentNumberFromEmployeeUserDefined1(row["EE #"].trimmed(), customerId, customer);
        record.Status = "1";
        const auto [pay, bill] = rates.value(row["CC"].trimmed());
        const auto add = [&](const char *label, Code code, const Decimal &payFactor, const Decimal &billFactor) {
            record.Duration = CellNumber(row[label]);
            record.PayCode = converter.Codes().*code;
            record.Item = pay * payFactor;
            record.BItem = bill * billFactor;
            if (!record.Duration.IsZero())
                records.AddValue(record);
        };
        add("ST Hrs", Hour, 1, 1);
        add("OT Hrs", Over, factor("1.5"), factor("1.4"));
        add("DT Hrs", Double, 2, factor("1.8"));
    });
    return Lines(records);
}

Result Pelloc(Converter &converter, const QString &)
{
    Result result;
    for (int number = 1; number < converter.Sheet().RowCount(); ++number) {
        converter.ShowProgress(number);
        if (converter.Sheet().IsRowEmpty(number))
            continue;
        const Row row{converter.Sheet(), number, 0};
        for (const auto &[label, code] : {std::pair("Regular Hours", "HOUR"), std::pair("OT Hours", "OVER")})
            if (const Decimal hours = CellNumber(row[label]); !hours.IsZero())
                result.Lines << Item(row["Associate"], row["Week Ending"], row["Client"], row["System#"].trimmed(),
                                     hours.ToString(), Approved(row), code)
                                    .join('\t');
    }
    return result;
}

Result Fendale(Converter &converter, const QString &)
{
    const ImportSheet &sheet = converter.Sheet();
    const QString customer = sheet.Cell(0, 0).trimmed(),
                  ending = sheet.Cell(0, 3).trimmed().mid(int(strlen("WEEK ENDING"))).remove(':').trimmed().left(10);
    Result result{InterchangeForm::C, {}};
    const int last = ending.isEmpty() ? -1 : sheet.GridLastValidRow("NAME", 8, 1);
    for (int number = 9; number <= last; ++number) {
        converter.ShowProgress(number);
        const Row row{sheet, number, 8};
        const QString project = row["Assignment Number"].trimmed();
        const Decimal pay = CellNumber(row["ACTUAL RATE"]).Rounded(2), bill = CellNumber(row["FEE RATE"]).Rounded(2),
                      overtime = *Decimal::FromText("1.5");
        const auto add = [&](const char *label, const char *code, const Decimal &factor) {
            if (!row.Has(label))
                return;
            QStringList fields = Item(row["NAME"], ending, GetCustomerNameFromAssignmentNumber(project, customer),
                                      project, CellNumber(row[label]).ToString(), "1", code);
            fields[COL_ITEM] = (pay * factor).ToString();
            result.Lines << (fields << (bill * factor).ToString() << "").join('\t');
        };
        add("REG HOURS", "HOUR", 1);
        add("OT HOURS", "OVER", overtime);
    }
    return result;
}

Result Corvish01(Converter &converter, const QString &)
{
    Result result;
    const int last = converter.Sheet().GridLastValidRow("Employee Name", 0, 1);
    for (int number = 1; number <= last; ++number) {
        converter.ShowProgress(number);
        const Row row{converter.Sheet(), number, 0};
        const QString project = row["Assignment Number"].trimmed();
        if (row["Weekending"].trimmed().isEmpty() && project.isEmpty())
            continue;
        const auto add = [&](const char *label, const QString &code, const QString &pay, const QString &bill) {
            QStringList fields =
                Item(row["Employee Name"], row["Weekending"], GetCustomerNameFromAssignmentNumber(project, {}), project,
                     CellNumber(row[label]).ToString(), "1", code);
            fields[COL_ITEM] = pay;
            fields[COL_NOTE] = row["Notes"];
            result.Lines << (fields << bill << "").join('\t');
        };
        const auto sheetRate = [&](const char *label) { return RoundTo2Decimals(CellNumber(row[label])); };
        if (row.Has("HOUR"))
            add("HOUR", "HOUR", sheetRate("Pay Rate"), sheetRate("Bill Rate"));
        if (row.Has("OVER")) {
            const TNamedRow rates = db1->Row(
                Sql("SELECT RateOTPay, RateOTBill FROM OrderAssignment WHERE AssignmentNumber = ?", project.toInt()));
            add("OVER", "OVER", rates.Text("RateOTPay"), rates.Text("RateOTBill"));
        }
        if (row.Has("Units")) {
            const QString code = row["Pay Code"].trimmed();
            const TNamedRow rates = db1->Row(Sql("SELECT P.RatePay, P.RateBill FROM OrderAssignment A "
                                                 "CROSS APPLY dbo.PayCodeRates(A.Assignment_ID, A.Order_ID, ?) P "
                                                 "WHERE A.AssignmentNumber = ?",
                                                 code, project.toInt()));
            const auto own = [&](const char *column, const char *label) {
                const QString rate = rates.Text(column);
                return rate.isEmpty() ? sheetRate(label) : rate;
            };
            add("Units", code, own("RatePay", "Pay Rate"), own("RateBill", "Bill Rate"));
        }
    }
    return result;
}

std::vector<TExcelColumn> Labels(int row, std::initializer_list<const char *> names)
{
    std::vector<TExcelColumn> labels;
    for (const char *name : names)
        labels.push_back({name, row});
    return labels;
}

std::vector<TExcelColumn> operator+(std::vector<TExcelColumn> first, const std::vector<TExcelColumn> &second)
{
    first.insert(first.end(), second.begin(), second.end());
    return first;
}
} // namespace

const std::vector<SpreadsheetLayout> &SpreadsheetLayouts()
{
    static const std::vector<SpreadsheetLayout> layouts = {
        {"Ottermere",
         std::vector<TExcelColumn>{{"COMPANY NAME:", 3}, {"WeekEnding:", 5}} +
             Labels(7, {"EMPLOYEES NAME", "Employee #", "SUN", "MON", "TUES", "WED", "THURS", "FRI", "SAT", "TOTAL"}),
         ConvertOttermere},
        {"OttermereTarnby",
         std::vector<TExcelColumn>{{"Quorrel", 0, true}, {"WEEK ENDING:", 0, true}} +
             Labels(1, {"EMPLOYEE NAME", "Emp #", "PAY", "BILL", "SUN", "MON", "TUE", "WED", "THUR", "FRI", "SAT"}),
         ConvertTarnby},
        {"OttermereWexlin",
         std::vector<TExcelColumn>{{"WEXLIN", 0, true}, {"WEEK ENDING:", 0, true}} +
             Labels(3, {"EMPLOYEE NAME", "Emp #", "PAY", "BILL", "SUN", "MON", "TUE", "WED", "THUR", "FRI", "SAT"}),
         ConvertWexlin, true},
        {"Format11",
         Labels(0, {"Work Date", "Company", "PO Number", "Employee Number", "Employee Name", "Assignment Number",
                    "Pay Code", "Units"}),
         Format11, true},
        {"Bellhaven", Labels(0, {"EmpID", "Emp", "Date", "ClientID", "Ref", "Duration", "Type"}), Bellhaven, true},
        {"Tolvane01",
         Labels(5, {"ID - Work Order/Assignment #", "Date - Expenditure Item Date (Week Ending)",
                    "Current Contractor Full Name", "Timecard Number", "Hours - Regular Hours Worked",
                    "Hours - Overtime Hours Worked", "Spend - Expense Amount"}),
         ListOf({.LabelRow = 5,
                 .Date = "Date - Expenditure Item Date (Week Ending)",
                 .Employee = "Current Contractor Full Name",
                 .Key = "ID - Work Order/Assignment #",
                 .Status = Never,
                 .Columns = {{"Hours - Regular Hours Worked", Hour},
                             {"Hours - Overtime Hours Worked", Over},
                             {"Spend - Expense Amount", Expense}}})},
        {"Tolvane02",
         Labels(0, {"Client",     "Branch",    "Associate",      "SSN",           "Week Ending",  "Timesheet #",
                    "Work Date",  "Status",    "Time Increment", "Billable",      "Total Hours",  "Reg Hours",
                    "OT Hours",   "Dbl Hours", "Break Hours",    "Reg Bill Rate", "OT Bill Rate", "Dbl Bill Rate",
                    "Reg Amount", "OT Amount", "Dbl Amount",     "Total Amount",  "Adj.",         "Approved Date/Time",
                    "Approved By"}),
         ListOf({.Date = "Week Ending",
                 .Employee = "Associate",
                 .Key = "SSN",
                 .Job = "Client",
                 .Status = Approved,
                 .Columns = {{"Reg Hours", Hour, "Reg Bill Rate"},
                             {"OT Hours", Over, "OT Bill Rate"},
                             {"Dbl Hours", Double, "Dbl Bill Rate"}}})},
        {"Tolvane03",
         Labels(8, {"Employee Name", "Employee User ID", "MARSH Project ID", "Branch", "Vendor", "Week Ending Date"}) +
             Labels(9, {"ST", "OT", "DT"}) + Labels(8, {"Total", "Approver", "Status"}),
         Tolvane03},
        {"Tolvane04",
         Labels(0, {"#", "Status", "Week Ending", "Approved Date", "Client", "Associate", "Ss #", "System#",
                    "Regular Hours", "OT Hours", "Bill Rate", "OT Bill Rate", "Regular Amount", "OT Amount"}),
         ListOf({.Date = "Week Ending",
                 .Employee = "Associate",
                 .Key = "Ss #",
                 .Job = "Client",
                 .Status = Approved,
                 .Columns = {{"Regular Hours", Hour, "Bill Rate"}, {"OT Hours", Over, "OT Bill Rate"}},
                 .MatchedRate = "Bill Rate"})},
        {"Tolvane06",
         Labels(0, {"#", "Status", "Week Ending", "Expense Date", "Approved Date", "Client", "Associate",
                    "Tax Id (SSN/NI)", "Expense Type", "external_id, p", "Expense Units", "Amount"}),
         ListOf({.Date = "Week Ending",
                 .Employee = "Associate",
                 .Key = "Tax Id (SSN/NI)",
                 .Job = "Client",
                 .Status = Approved,
                 .Columns = {{"Amount", Expense}}})},
        {"Tolvane07",
         Labels(0, {"#", "Status", "Week Ending", "Expense Date", "Approved Date", "Client", "Associate", "Ss #",
                    "Expense Type", "Expense Units", "Amount"}),
         ListOf({.Date = "Week Ending",
                 .Employee = "Associate",
                 .Key = "Ss #",
                 .Job = "Client",
                 .Status = Approved,
                 .Columns = {{"Amount", Expense}}})},
        {"Tolvane08",
         Labels(0, {"#", "Status", "Approved Date", "Client", "Branch", "Week Ending", "Associate", "Tax Id (SSN/NI)",
                    "System#", "Regular Hours", "OT Hours", "Double Hours", "Total Hours", "Billable Hours",
                    "Regular Amount", "OT Amount", "Double Amount", "Billable Expenses", "Total Amount"}),
         ListOf({.Date = "Week Ending",
                 .Employee = "Associate",
                 .Key = "Tax Id (SSN/NI)",
                 .Job = "Client",
                 .Status = Approved,
                 .Columns = {{"Regular Hours", Hour}, {"OT Hours", Over}, {"Double Hours", Double}}})},
        {"Tolvane09",
         Labels(8, {"Contingent Worker", "Sys ID", "Corp ID", "Assign #", "Week Ending", "Vendor",    "Apprv Stat",
                    "Payroll ID",        "SSN",    "Reg Hrs", "Reg Pay",  "Reg Bill",    "OT Hrs",    "OT Pay",
                    "OT Bill",           "DT Hrs", "DT Pay",  "DT Bill",  "Misc Hrs",    "Misc Desc", "Total"}),
         Tolvane09},
        {"Tolvane10", Labels(0, {"#",         "Status",        "Approved Date",     "Client",
                                 "Branch",    "Week Ending",   "Associate",         "Tax Id (SSN/NI)",
                                 "System#",   "Regular Hours", "OT Hours",          "Double Hours",
                                 "Holiday",   "Sick",          "Vacation",          "Training",
                                 "OT Amount", "Double Amount", "Billable Expenses", "Total Amount"}),
         ListOf({.Date = "Week Ending",
                 .Employee = "Associate",
                 .Key = "Tax Id (SSN/NI)",
                 .Job = "Client",
                 .Status = Always,
                 .Columns = {{"Regular Hours", Hour},
                             {"OT Hours", Over},
                             {"Double Hours", Double},
                             {"Holiday", &TPayBillCodeMapping::FHolidayCode},
                             {"Sick", &TPayBillCodeMapping::FSickCode},
                             {"Vacation", &TPayBillCodeMapping::FVacationCode},
                             {"Training", &TPayBillCodeMapping::FTrainingCode}}})},
        {"Tolvane11",
         Labels(0, {"#", "Status", "Week Ending", "Expense Date", "Approved Date", "Client", "Associate",
                    "Tax Id (SSN/NI)", "Pay Code", "external_id, p", "Expense Units", "Amount"}),
         ListOf({.Date = "Week Ending",
                 .Employee = "Associate",
                 .Key = "Tax Id (SSN/NI)",
                 .Job = "Client",
                 .Status = Approved,
                 .Columns = {{"Amount", Expense}},
                 .CodeLabel = "Pay Code"})},
        {"Tolvane12", Labels(0, {"ID", "Date", "Last Name, First Name Middle Name", "Units", "Name"}), Tolvane12, true},
        {"Harsewick01",
         Labels(0, {"EE #", "Last Name", "First Name", "CC", "Date", "Day", "Year", "ST Hrs", "OT Hrs", "DT Hrs",
                    "Total Hrs", "ST Amt", "OT Amt", "DT Amt", "Job", "EC", "Weekending Date"}),
         Harsewick01},
        {"Yarrow",
         Labels(0, {"w/e_date",
                    "EMP_SSN",
                    "EMPLOYEE_NAME",
                    "NOTES",
                    "YARROWE_ASSMT_NBR",
                    "CLIENT_NAME",
                    "ST_HRS",
                    "OT_HRS",
                    "DT_HRS",
                    "VAC_HRS_ NON-BILL",
                    "HOL_HRS_ NON-BILL",
                    "SICK_HRS_NON-BILL",
                    "HOL_HRS_ BILL",
                    "VAC_HRS_ BILL",
                    "SICK_HRS_BILL",
                    "FRINGE_UNITS",
                    "H&W UNITS",
                    "Days of Taxable Per Diem",
                    "ME&I DAYS",
                    "If Emp Has Billable Exp - Enter #1",
                    "TAXABLE BONUS UNITS",
                    "LODGE_NON_BILL_UNITS",
                    "LODGE_BILL_UNITS",
                    "ST_PD_NON_BILL_UNITS",
                    "ST_PD_BILL_UNITS",
                    "OT_PD_NON_BILL_UNITS",
                    "IE Non Tax Pass Through Unit",
                    "ST_DLR",
                    "ST_BR",
                    "OT_DLR",
                    "OT_BR",
                    "DT_DLR",
                    "DT_BR",
                    "FRINGE_PAY_RATE",
                    "H&W PAY",
                    "H&W BILL",
                    "Per Diem Pay Taxable",
                    "Per Diem Taxable Bill Rate",
                    "ME&I PAY RATE",
                    "ME&I BILL RATE",
                    "Taxable Expenses Pay",
                    "Taxable Expenses Bill Rate",
                    "TAXABLE BONUS PAY RATE",
                    "TAXABLE BONUS BILL RATE",
                    "LODGE_PAY_RATE",
                    "LODGE_BILL_RATE",
                    "ST_PD_PAY_RATE",
                    "ST_PD_BILL_RATE",
                    "OT_PD_PAY_RATE",
                    "IE Non Tax Pass Through Pay Rate",
                    "IE Non Tax Pass Through Bill Rate",
                    "NTX_ BILLABLE_EXPENSES",
                    "PAYBK1-PT Admin",
                    "PAYBK2-AT Admin",
                    "PAYBK3-PT Field",
                    "PAYBK4-AT Field",
                    "PAYBK5-PT SAI(Oswin)"}),
         ConvertYarrow},
        {"Fendale",
         std::vector<TExcelColumn>{{"WEEK ENDING", 3, true}} +
             Labels(8, {"NAME", "Assignment Number", "BADGE", "LAST 4 SSN", "BATCH", "JOB_CODE", "DAY", "SHIFT",
                        "ACTUAL RATE", "REG HOURS", "OT HOURS", "WAGES", "FEE RATE", "TOTAL AMOUNT", "TERM DATE",
                        "INACTIVE COMMENT"}),
         Fendale},
        {"Pelloc", Labels(0, {"Status", "Week Ending", "Client", "Associate", "System#", "Regular Hours", "OT Hours"}),
         Pelloc},
        {"Corvish01",
         Labels(0, {"Branch", "Customer", "Employee Name", "Assignment Number", "HOUR", "OVER", "Pay Code", "Units",
                    "Weekending", "Notes", "Pay Rate", "Bill Rate"}),
         Corvish01},
    };
    return layouts;
}
