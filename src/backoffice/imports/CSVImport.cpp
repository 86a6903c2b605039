#include "backoffice/imports/CSVImport.h"

#include "backoffice/imports/ImportSheet.h"
#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/database/SqlText.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "platform/TextTable.h"
#include "platform/forms/CodePage.h"
#include "platform/system/SaveFile.h"

#include <algorithm>

namespace
{
const QStringList CSV_COLUMN_NAMES = {"Assignment Number",
                                      "Collection Format",
                                      "Pay Code",
                                      "Total Hours Worked",
                                      "Weekending Date",
                                      "Last 4 Social Security Number",
                                      "Employee First Name",
                                      "Employee Last Name",
                                      "Employee ID",
                                      "Pay Rate"};

// The one that parts the first two lines into the same number of values, and into the most.
QChar FindDelimiter(const QString &text)
{
    const QString first = text.section('\n', 0, 0), second = text.section('\n', 1, 1);
    QChar found = ',';
    qsizetype most = 0;
    for (const QChar delimiter : QString(",;#\t|@*-+&"))
        if (const qsizetype count = first.count(delimiter);
            count > most && (second.isEmpty() || count == second.count(delimiter))) {
            found = delimiter;
            most = count;
        }
    return found;
}

ImportSheet ReadTable(const QString &file)
{
    QString text = ReadTextFile(file);
    if (text.startsWith("sep=", Qt::CaseInsensitive)) // tells a spreadsheet what parts the values
        text = text.section('\n', 1);
    ImportSheet table;
    table.FromCsv(text, FindDelimiter(text));
    table.TidyCells();
    if (!CSVImport::HasItsLabels(table))
        throw Exception("File failed to import.  Please check that the columns are correct and resubmit.");
    return table;
}

QHash<QString, QString> ReadProfile(const QString &profile)
{
    QHash<QString, QString> codes;
    if (profile != u"0")
        for (const QStringList &row :
             db1->GetRows(Sql("SELECT RTRIM(LTRIM(UPPER(PayCode_ToMap))), RTRIM(LTRIM(UPPER(Korvel_PayCode))) "
                              "FROM IMPORT_TC_PAYCODE_MAPPING WHERE Format_ID = ?",
                              profile)))
            codes.insert(row[0], row[1]);
    return codes;
}

// Hundredths of an hour, halves to the even neighbour.
int Hundredths(const Decimal &hours)
{
    const Decimal exact = hours * Decimal(100), rounded = exact.Rounded(0);
    const int number = int(rounded.ToDouble());
    return (rounded - exact).Abs() == *Decimal::FromText("0.5") && number % 2 ? number - 1 : number;
}

QString WithPlaces(int whole, int places)
{
    return QString("%1.%2").arg(whole).arg(places, 2, 10, QChar('0'));
}
} // namespace

bool CSVImport::HasItsLabels(const TextTable &table)
{
    bool fits = table.ColCount() >= CSV_COLUMN_NAMES.size();
    for (int column = 0; fits && column < table.ColCount(); ++column) // spreadsheets add empty ones
        fits = table.Cell(column, 0).trimmed().compare(CSV_COLUMN_NAMES.value(column), Qt::CaseInsensitive) == 0;
    return fits;
}

CSVImport::CSVImport()
{
    FIsStandardCsv = FGivesWeeks = true;
    FRegularPayCode = db1->ConfigSysReadString(Setting::PayCodeRegular);
    FOvertimePayCode = db1->ConfigSysReadString(Setting::PayCodeOvertime);
    FDoubleTimePayCode = db1->ConfigSysReadString(Setting::PayCodeDoubletime);
    FAmountCodes = db1->GetOneColumn("SELECT RTRIM(Code) FROM CodePayBill WHERE IsAmountOnly = 1", 1);
}

QString CSVImport::IsHoursValidForCollectionFormat(const QString &format, const QString &hours)
{
    const Decimal value = Decimal::FromText(hours).value_or(0);
    const int hundredths = Hundredths(value), whole = hours.trimmed().section('.', 0, 0).toInt(),
              places = hundredths - whole * 100;
    if (format == u"1" && places % 25 != 0)
        return "Hours don't follow format chosen. Decimal must be 0, 25, 50 or 75.";
    if (format == u"3" && places > 59)
        return "Hours don't follow format chosen. Decimal must be less than 60.";
    return format == u"2" ? value.ToString(2) : WithPlaces(hundredths / 100, hundredths % 100);
}

// ---- Reading

QString CSVImport::AssignmentQuery(const QString &condition)
{
    return "SELECT OrderAssignment.AssignmentNumber, OrderAssignment.Assignment_ID, "
           "CAST(ROUND(OrderAssignment.RateRGPay, 2) AS VARCHAR), "
           "CAST(ROUND(OrderAssignment.RateOTPay, 2) AS VARCHAR), "
           "CAST(ROUND(OrderAssignment.RateDTPay, 2) AS VARCHAR), "
           "EmployeeMaster.Last_Name + ', ' + EmployeeMaster.First_Name, "
           "CustomerMaster.Customer_Name + ' / ' + DivisionMaster.Division_Name, OrderMaster.Position_Title "
           "FROM OrderAssignment JOIN EmployeeMaster ON EmployeeMaster.Employee_ID = OrderAssignment.Employee_ID "
           "JOIN CustomerMaster ON CustomerMaster.Customer_ID = OrderAssignment.Customer_ID "
           "JOIN DivisionMaster ON DivisionMaster.Division_ID = OrderAssignment.Division_ID "
           "JOIN OrderMaster ON OrderMaster.Order_ID = OrderAssignment.Order_ID WHERE " +
           condition;
}

void CSVImport::ShowAssignment(ImportLine &line, const QStringList &details)
{
    static constexpr int places[] = {COL_ASSIGNMENT_NUMBER,
                                     COL_ASSIGNMENT_ID,
                                     COL_REG_PAYRATE_FROM_ASSIGN,
                                     COL_OT_PAYRATE_FROM_ASSIGN,
                                     COL_DT_PAYRATE_FROM_ASSIGN,
                                     COL_EMPLOYEE_NAME,
                                     COL_CUSTDIV_NAME,
                                     COL_JOB_TITLE};
    for (int i = details.isEmpty() ? 1 : 0; i < int(std::size(places)); ++i)
        line[places[i]] = details.value(i);
}

QString CSVImport::PayRateFor(const ImportLine &line, const QString &payCode) const
{
    const auto is = [&](const QString &code) { return payCode.compare(code, Qt::CaseInsensitive) == 0; };
    if (payCode.isEmpty() || is(FRegularPayCode))
        return line[COL_REG_PAYRATE_FROM_ASSIGN];
    if (is(FOvertimePayCode))
        return line[COL_OT_PAYRATE_FROM_ASSIGN];
    if (is(FDoubleTimePayCode))
        return line[COL_DT_PAYRATE_FROM_ASSIGN];
    const QString rate = db1->ExecuteCommand(Sql("SELECT CAST(ROUND(R.RatePay, 2) AS VARCHAR) FROM OrderAssignment A "
                                                 "CROSS APPLY dbo.PayCodeRates(A.Assignment_ID, A.Order_ID, ?) R "
                                                 "WHERE A.Assignment_ID = ?",
                                                 payCode, line[COL_ASSIGNMENT_ID]));
    return rate.isEmpty() ? "0.00" : rate;
}

std::optional<int> CSVImport::AssignmentNumber(const ImportLine &line)
{
    bool isNumber = false;
    const int number = line[COL_ASSIGNMENT_NUMBER].toInt(&isNumber);
    return isNumber && number >= 0 ? std::optional(number) : std::nullopt;
}

// A row of the file, as it stands there and as it is understood. Codes are the agency's by the customer's.
ImportLine CSVImport::ReadLine(const TextTable &table, int row, const QHash<QString, QString> &codes) const
{
    const auto cell = [&](int column) {
        const QString text = table.Cell(column, row).trimmed();
        return text.size() > 1 && text.startsWith('"') && text.endsWith('"') ? text.mid(1, text.size() - 2) : text;
    };
    ImportLine line{row, QStringList(ColumnCount)};
    for (int column = 0; column < 5; ++column)
        line[COL_ASSIGNMENT_NUMBER + column] = line[COL_CSV_ORIG_ASSIGNMENT_NUMBER + column] = cell(column);
    for (int column = 5; column < CSV_COLUMN_NAMES.size(); ++column)
        line[COL_CSV_LAST4SSN + column - 5] = cell(column);
    if (FMappingProfile != u"0")
        line[COL_PAY_CODE] = codes.value(cell(2).toUpper());
    if (const auto hours = Decimal::FromText(cell(3)))
        line[COL_TOTAL_HOURS_WORKED] = hours->ToString();
    if (!InvalidDate(cell(4)))
        line[COL_WEEKENDING_DATE] = line[COL_CSV_ORIG_WEEKENDING_DATE] = NearDate(cell(4)).toString("MM/dd/yyyy");
    return line;
}

QString CSVImport::ReadFile(const QString &file)
{
    if (!file.endsWith(".csv", Qt::CaseInsensitive))
        throw Exception(file + " is not a valid CSV file.");
    const ImportSheet table = ReadTable(file);
    const auto codes = ReadProfile(FMappingProfile);
    std::vector<ImportLine> lines;
    QStringList numbers;
    for (int row = 1; row < table.RowCount(); ++row) {
        if (table.IsRowEmpty(row))
            continue;
        lines.push_back(ReadLine(table, row, codes));
        if (const auto number = AssignmentNumber(lines.back()))
            numbers << QString::number(*number);
    }
    numbers.removeDuplicates();
    QHash<QString, QList<QStringList>> assignments; // a number may belong to several
    for (qsizetype first = 0; first < numbers.size(); first += 500)
        for (const QStringList &row :
             db1->GetRows(AssignmentQuery("AssignmentNumber IN (" + numbers.mid(first, 500).join(',') + ")")))
            assignments[row[0]] << row;
    for (ImportLine &line : lines) {
        const auto found = assignments.value(QString::number(line[COL_ASSIGNMENT_NUMBER].toInt()));
        if (found.size() == 1)
            ShowAssignment(line, found[0]);
        line[COL_PAYRATE_FROM_ASSIGN_TO_USE] =
            line[COL_ASSIGNMENT_ID].isEmpty() ? QString() : PayRateFor(line, line[COL_PAY_CODE]);
    }
    Lines = std::move(lines);
    Verify();
    return file;
}

void CSVImport::Save(const QString &file) const
{
    QStringList texts = {CSV_COLUMN_NAMES.join(',')};
    const QHash<QString, QString> codes = ReadProfile(FMappingProfile);
    const auto customers = [&](const ImportLine &line) { // the file is read with the same profile again
        const QString code = line[COL_PAY_CODE], original = line[COL_CSV_ORIG_PAYCODE];
        return code.isEmpty() || codes.value(original.toUpper()) == code ? original : codes.key(code, code);
    };
    for (const ImportLine &line : Lines) {
        const auto or_ = [&](int column, int original) {
            return line[column].isEmpty() ? line[original] : line[column];
        };
        QStringList values = {line[COL_ASSIGNMENT_NUMBER],
                              line[COL_COLLECTION_FORMAT],
                              customers(line),
                              or_(COL_TOTAL_HOURS_WORKED, COL_CSV_ORIG_HOURS),
                              line[COL_WEEKENDING_DATE],
                              line[COL_CSV_LAST4SSN],
                              line[COL_CSV_FIRSTNAME],
                              line[COL_CSV_LASTNAME],
                              line[COL_CSV_EMPLOYID],
                              line[COL_CSV_PAYRATE]};
        for (QString &value : values)
            if (value.contains(',') || value.contains('"')) // "Jessup, Jr." is one value
                value = '"' + value.replace('"', "\"\"") + '"';
        texts << values.join(", ");
    }
    SaveFile(file, (texts.join("\r\n") + "\r\n").toUtf8());
}

// ---- Checks. A line shows all that is wrong with it.

void CSVImport::Verify()
{
    QStringList numbers, codes;
    for (ImportLine &line : Lines) {
        line[COL_PAY_CODE] = line[COL_PAY_CODE].toUpper();
        codes << line[COL_PAY_CODE];
        if (const auto number = AssignmentNumber(line))
            numbers << QString::number(*number);
    }
    numbers.removeDuplicates();
    codes.removeDuplicates();
    const auto assignments = FindMany(*db1, AssignmentsByNumber, numbers);
    const auto payCodes = FindMany(*db1, PayCodesByName, codes);

    FErrorCount = 0;
    for (ImportLine &line : Lines) {
        for (int column = COL_ERROR; column < ColumnCount; ++column)
            line[column].clear();
        QStringList errors = {AssignmentError(line, assignments), PayCodeError(line, payCodes), HoursError(line),
                              WeekError(line)};
        errors.removeAll(QString());
        line[COL_ERROR] = errors.join("\n\r\t");
        FErrorCount += !errors.isEmpty();
    }
    std::ranges::stable_sort(Lines, {},
                             [](const ImportLine &line) { return std::pair(line[COL_ERROR].isEmpty(), line.Number); });
}

// Each fills in what is right, and answers what is wrong.
QString CSVImport::AssignmentError(ImportLine &line, const TFoundRows &assignments)
{
    const auto number = AssignmentNumber(line);
    if (!number)
        return "The assignment number given is not valid.";
    const auto found = assignments.constFind(QString::number(*number));
    if (found == assignments.constEnd())
        return "The assignment number could not be located.";
    line[COL_ASSIGNMENT_ID] = found->Text("Assignment_ID");
    line[COL_ASSIGNMENT_NUMBER_OK] = QString::number(*number);
    return {};
}

QString CSVImport::PayCodeError(ImportLine &line, const TFoundRows &payCodes) const
{
    if (!payCodes.contains(line[COL_PAY_CODE]))
        return FMappingProfile != u"0" && !line[COL_CSV_ORIG_PAYCODE].isEmpty()
                   ? "Please add the Pay Code to the Mapping Profile."
                   : "The Pay code could not be located.";
    line[COL_PAY_CODE_OK] = line[COL_PAY_CODE];
    return {};
}

QString CSVImport::HoursError(ImportLine &line) const
{
    const auto hours = Currency::FromText(line[COL_TOTAL_HOURS_WORKED]);
    const QString format = line[COL_COLLECTION_FORMAT].trimmed();
    if (!hours)
        return "The hour amount is not a numeric value.";
    if (hours->IsNegative())
        return "The hour amount cannot be negative.";
    if (*hours > Currency(MaxStagedUnits))
        return "The number of hours is too large.";
    if (format != u"1" && format != u"2" && format != u"3")
        return "The COLLECTION FORMAT must be a 1, 2 or 3.";
    const QString kept =
        IsHoursValidForCollectionFormat(FormatFor(line[COL_PAY_CODE], format), hours->ToDecimal().ToString());
    if (!Decimal::FromText(kept))
        return kept;
    line[COL_TOTAL_HOURS_WORKED] = line[COL_TOTAL_HOURS_OK] = kept;
    return {};
}

QString CSVImport::WeekError(ImportLine &line)
{
    if (InvalidDate(line[COL_WEEKENDING_DATE]))
        return "The given date is not a valid week ending date.";
    line[COL_WEEKENDING_DATE] = line[COL_WEEKENDINGDATE_OK] = DateText(NearDate(line[COL_WEEKENDING_DATE]));
    return {};
}

// ---- Import

std::vector<StagedHours> CSVImport::GoodLines() const
{
    std::vector<StagedHours> hours;
    for (const ImportLine &line : Lines) {
        if (!line[COL_ERROR].isEmpty())
            continue;
        QStringList fields = line.Values;
        Decimal units = *Decimal::FromText(line[COL_TOTAL_HOURS_WORKED]);
        const QString format = FormatFor(line[COL_PAY_CODE], line[COL_COLLECTION_FORMAT].trimmed());
        if (format == u"3") { // minutes behind the point: 7.30 is seven and a half
            const int hundredths = Hundredths(units);
            units = (Decimal(hundredths / 100) + Decimal(hundredths % 100) / Decimal(60)).Rounded(2);
            fields[COL_TOTAL_HOURS_WORKED] = units.ToString(2);
        }
        hours.push_back({line.Number,
                         line[COL_ASSIGNMENT_ID],
                         line[COL_PAY_CODE],
                         units,
                         JexStrToDate(line[COL_WEEKENDING_DATE]),
                         "1",
                         {},
                         {},
                         {},
                         fields});
    }
    return hours;
}
