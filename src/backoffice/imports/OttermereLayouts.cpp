// Three layouts of one customer. They give hours by day or week and leave it to us where overtime starts.
#include "backoffice/imports/TimecardImportConvert.h"
#include "foundation/values/Dates.h"

namespace
{
const QStringList OTTERMERE_WEEKDAYS = {"SUN", "MON", "TUES", "WED", "THURS", "FRI", "SAT"};
const QStringList OTTERMERE_WEEKDAYS_OT = {"", "", "", "WEDOT", "THUROT", "FRIOT", "SATOT"};

// A person in a row. Without an assignment the line says why, and the import names it.
struct Worker {
    QString Name, Number, Note;
    std::optional<Decimal> Pay, Bill;
};

Worker ReadWorker(const QString &nameCell, const QString &numberCell)
{
    Worker worker{nameCell.trimmed(), numberCell.trimmed(), {}, {}, {}};
    if (!worker.Name.isEmpty() && worker.Number.isEmpty()) {
        worker.Number = GetEmpIDByName(worker.Name);
        if (worker.Number.isEmpty())
            worker.Note = "Unable to find employee number for " + worker.Name + ".";
    }
    if (worker.Number.size() != 8) {
        const QString named = NicknameToEmployeeID(worker.Number), number = RecordNumber(worker.Number);
        worker.Number = named.isEmpty() && number.size() == 8 ? number : named;
    }
    return worker;
}

std::optional<Decimal> ReadRate(const QString &cell)
{
    const QString text = cell.trimmed();
    const Decimal rate = CellNumber(text.isEmpty() ? "0.00" : text.startsWith('$') ? text.mid(1) : text).Rounded(2);
    return rate > Decimal(0) ? std::optional(rate) : std::nullopt;
}

std::optional<Decimal> OvertimeRate(const std::optional<Decimal> &rate)
{
    return rate ? std::optional((*rate * *Decimal::FromText("1.5")).Rounded(2)) : std::nullopt;
}

QString Line(const Worker &worker, QDate date, const QString &company, const QString &project, const Decimal &units,
             const QString &code, bool withRates)
{
    const auto rate = [](const std::optional<Decimal> &value) { return value ? value->ToString() : QString(); };
    QStringList fields = {"TIMEACT",   worker.Name, MonthFirst(date), company, rate(worker.Pay),
                          worker.Note, project,     units.ToString(), "1",     code};
    if (withRates)
        fields << rate(worker.Bill);
    return fields.join('\t');
}

QString FindProject(Worker &worker, const QString &customerId, QDate date, const QString &place)
{
    const QString found = GetAsgnNumber(customerId, worker.Number, date);
    if (!found.isEmpty())
        return found;
    worker.Note = (worker.Note + place.arg(worker.Name)).trimmed();
    return NoAssignment;
}

// A week's hours, of which those behind the threshold are overtime.
QStringList SplitWeek(Worker worker, QDate date, const QString &company, const QString &project, const Decimal &hours,
                      bool withRates)
{
    const Decimal threshold = GetCustStartOT(project);
    QStringList lines;
    if (!threshold.IsNegative())
        lines << Line(worker, date, company, project, std::min(threshold, hours), "REGHRS", withRates);
    if (threshold < hours) {
        worker.Pay = OvertimeRate(worker.Pay);
        worker.Bill = OvertimeRate(worker.Bill);
        lines << Line(worker, date, company, project, threshold.IsNegative() ? hours : hours - threshold, "OT15",
                      withRates);
    }
    return lines;
}

Decimal Hours(const QString &cell)
{
    return CellNumber(cell.trimmed().isEmpty() ? "0.0" : cell);
}
} // namespace

SpreadsheetLayout::Result ConvertOttermere(TTimecardBatchImportConvert01 &converter, const QString &)
{
    const ImportSheet &sheet = converter.Sheet();
    const QString company = sheet.GridValueSameRow(3, 1, "COMPANY NAME:"), customer = GetCustomerID(company);
    const QDate ending = WeekDate(sheet.GridValueSameRow(5, 1, "WeekEnding:"));
    SpreadsheetLayout::Result result;
    const int end = sheet.GridRowLabelExists(9, "CLIENT SIGNATURE");
    for (int row = 8; row < end; ++row) {
        converter.ShowProgress(row);
        if (sheet.GridValueBelowRow(row, "EMPLOYEES NAME", 7).trimmed().isEmpty())
            continue;
        const Decimal hours = Hours(sheet.GridValueBelowRow(row, "TOTAL", 7));
        if (hours.IsZero())
            continue;
        Worker worker = ReadWorker(sheet.GridValueBelowRow(row, "EMPLOYEES NAME", 7),
                                   sheet.GridValueBelowRow(row, "Employee #", 7));
        const QString project =
            FindProject(worker, customer, ending, " Unable to find assignment for %1 on " + MonthFirst(ending) + ".");
        result.Lines += SplitWeek(worker, ending, company, project, hours, false);
    }
    return result;
}

SpreadsheetLayout::Result ConvertTarnby(TTimecardBatchImportConvert01 &converter, const QString &file)
{
    static const std::vector<TExcelColumn> labels = {{"Quorrel", 0, true},
                                                     {"WEEK ENDING:", 0, true},
                                                     {"EMPLOYEE NAME", 1},
                                                     {"Emp #", 1},
                                                     {"PAY", 1},
                                                     {"BILL", 1},
                                                     {"SUN", 1},
                                                     {"MON", 1},
                                                     {"TUE", 1},
                                                     {"WED", 1},
                                                     {"THUR", 1},
                                                     {"FRI", 1},
                                                     {"SAT", 1}};
    const QString company = "Quorrel", customer = GetCustomerID(company);
    SpreadsheetLayout::Result result{InterchangeForm::B, {}};
    for (const QString worksheet : {"Days", "Afternoons", "Midnights", "Office"}) {
        const ImportSheet &sheet = converter.Sheet();
        const int end =
            converter.ValidExcelFileSheet(file, worksheet, labels) ? sheet.GridRowLabelExists(3, "SIGNATURE") : -1;
        if (end < 0) // else all of a shift would be left out
            throw Exception(file + " worksheet " + worksheet + " is not in valid Excel format.");
        const QDate ending = WeekDate(sheet.GridValueSameRow(0, 3, "WEEK ENDING:"));
        for (int row = 3; row < end; ++row) {
            converter.ShowProgress(row);
            const auto cell = [&](const QString &label) { return sheet.GridValueBelowRow(row, label, 1); };
            const QString name = cell("EMPLOYEE NAME").trimmed();
            if (cell("Emp #").trimmed().isEmpty() && (name.isEmpty() || name.startsWith("total", Qt::CaseInsensitive)))
                continue; // anybody else is listed, even if nobody of this name is on file
            Decimal hours;
            for (const char *day : {"SUN", "MON", "TUE", "WED", "THUR", "FRI", "SAT"})
                hours += Hours(cell(day));
            if (hours.IsZero())
                continue;
            Worker worker = ReadWorker(cell("EMPLOYEE NAME"), cell("Emp #"));
            worker.Pay = ReadRate(cell("PAY"));
            worker.Bill = ReadRate(cell("BILL"));
            const QString place = worker.Note.isEmpty()
                                      ? "For worksheet \"" + worksheet + "\" unable to find assignment for %1."
                                      : QString(" Unable to find assignment for %1.");
            const QString project = FindProject(worker, customer, ending, place);
            result.Lines += SplitWeek(worker, ending, company, project, hours, true);
        }
    }
    return result;
}

SpreadsheetLayout::Result ConvertWexlin(TTimecardBatchImportConvert01 &converter, const QString &)
{
    const ImportSheet &sheet = converter.Sheet();
    const QString company = sheet.Cell(0, 0).trimmed(), customer = GetCustomerID(company);
    const QDate ending = WeekDate(sheet.GridValueSameRow(0, 3, "WEEK ENDING:"));
    SpreadsheetLayout::Result result{InterchangeForm::B, {}};
    const int last = sheet.GridLastValidRow("EMPLOYEE NAME", 3, 2);
    for (int row = 5; row <= last; ++row) {
        converter.ShowProgress(row);
        const auto cell = [&](const QString &label) { return sheet.GridValueBelowRow(row, label, 3); };
        if (cell("EMPLOYEE NAME").trimmed().isEmpty())
            continue;
        Worker worker = ReadWorker(cell("EMPLOYEE NAME"), cell("Emp #"));
        worker.Pay = ReadRate(cell("PAY"));
        worker.Bill = ReadRate(cell("BILL"));
        Decimal total; // of the week so far
        for (int day = 0; day < 7; ++day) {
            static const char *const labels[] = {"SUN", "MON", "TUE", "WED", "THUR", "FRI", "SAT"};
            const Decimal hours = Hours(cell(labels[day]));
            if (hours.IsZero())
                continue;
            const QDate date = ending.addDays(day - 6);
            const QString project =
                FindProject(worker, customer, date, " Unable to find assignment for %1 on " + MonthFirst(date) + ".");
            const Decimal threshold = GetCustStartOT(project);
            const auto write = [&](const Decimal &units, const QString &code) {
                result.Lines << Line(worker, date, company, project, units, code, true);
                total += units;
            };
            if (total > threshold) {
                write(hours, OTTERMERE_WEEKDAYS_OT[day]);
            } else if (total + hours > threshold) {
                const Decimal over = total + hours - threshold;
                write(threshold - total, OTTERMERE_WEEKDAYS[day]);
                worker.Pay = OvertimeRate(worker.Pay);
                worker.Bill = OvertimeRate(worker.Bill);
                write(over, OTTERMERE_WEEKDAYS_OT[day]);
            } else {
                write(hours, OTTERMERE_WEEKDAYS[day]);
            }
            worker.Note.clear();
        }
    }
    return result;
}
