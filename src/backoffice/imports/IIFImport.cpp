#include "backoffice/imports/IIFImport.h"

#include "foundation/database/Database.h"
#include "foundation/database/Settings.h"
#include "foundation/services/Files.h"
#include "foundation/values/Dates.h"
#include "foundation/values/Formats.h"
#include "foundation/values/Money.h"

#include <QFileInfo>
#include <algorithm>

IIFImport::IIFImport()
{
    ReadSettings();
}

void IIFImport::ReadSettings()
{
    FUseItemForRate = db1->ConfigSysYesNo(Setting::ImportPayRate);
    FUseBItemForBillRate = db1->ConfigSysYesNo(Setting::ImportBillRate);
    FUseZeroItemForRate = db1->ConfigSysYesNo(Setting::ImportZeroPayRate);
    FUseZeroBItemForBillRate = db1->ConfigSysYesNo(Setting::ImportZeroBillRate);
    FUseReference = db1->ConfigSysYesNo(Setting::ImportReferenceOnInvoice);
    FUseInvoiceFields = false;
}

QString IIFImport::ReadFile(const QString &file)
{
    QString name = file;
    const QString kind = QFileInfo(file).suffix().toUpper();
    if (kind == u"XLS" || kind == u"XLSX") {
        name = Converter.ConvertSpreadsheet(file);
        if (name.isEmpty())
            throw Exception(file + " is not in a recognized Excel format.");
    } else if (kind == u"CSV") {
        const QString converted = Converter.ConvertCsv(file);
        if (converted.isEmpty())
            throw Exception(
                Converter.ValidStandardCSVFile(file)
                    ? QString("Please use the Import Timecards - CSV/Comma Delimited File to import this file.")
                    : file + " is not in a recognized CSV format.");
        if (converted == file) // no customer was chosen
            return {};
        name = converted;
    }
    InterchangeForm form = FormOfHeader(FileFirstLine(name));
    if (form == InterchangeForm::Short) {
        name = MakePelloctoIIF(name);
        form = InterchangeForm::A;
    }
    if (form == InterchangeForm::Unknown)
        throw Exception(name + " is not in a recognized IIF format.");
    const QList<ImportLine> lines = ReadInterchangeFile(name);
    ReadSettings();
    FIsKronos = form == InterchangeForm::D; // only the workforce system's files become such
    FGivesWeeks = FIsKronos || GivesWeeks(name);
    if (FIsKronos)
        FUseItemForRate = FUseBItemForBillRate = FUseReference = FUseInvoiceFields = true;
    Lines.assign(lines.begin(), lines.end());
    Verify();
    return name;
}

void IIFImport::Save(const QString &file) const
{
    QStringList texts;
    for (const ImportLine &line : Lines)
        texts << line.Values.join('\t');
    WriteInterchangeFile(file, FIsKronos ? InterchangeForm::D : InterchangeForm::A, texts, FGivesWeeks);
}

// ---- Checks. A line shows the last one that failed.

namespace
{
// Reads an amount, writes it back in its normal form, and answers it when it isn't negative.
QString CheckAmount(QString &cell, const QString &name, const QString &column, QString &error)
{
    const auto amount = column == u"DURATION" ? ReadHours(cell) : ReadNumber(cell);
    if (!amount) {
        error = "The " + name + " in " + column + " is not a numeric value.";
        return {};
    }
    cell = amount->Rounded(4).ToString();
    if (amount->IsNegative()) {
        error = "The " + name + " in " + column + " cannot be negative.";
        return {};
    }
    return cell;
}

QStringList Column(const std::vector<ImportLine> &lines, int column)
{
    QStringList texts;
    for (const ImportLine &line : lines)
        texts << line.Values.value(column).trimmed();
    texts.removeDuplicates();
    return texts;
}

bool IsAssignmentNumber(const QString &text)
{
    bool isNumber = false;
    return text.trimmed().toInt(&isNumber) >= 0 && isNumber;
}
} // namespace

void IIFImport::Verify()
{
    QStringList numbers = Column(Lines, COL_PROJECT);
    numbers.removeIf([](const QString &text) { return !IsAssignmentNumber(text); });
    const auto assignments = FindMany(*db1, AssignmentsByNumber, numbers);
    const auto payCodes = FindMany(*db1, PayCodesByName, Column(Lines, COL_PITEM));

    FErrorCount = 0;
    for (ImportLine &line : Lines) {
        line.Values.resize(InterchangeColumnCount);
        for (int column = COL_ERROR; column < InterchangeColumnCount; ++column)
            line[column].clear();
        QString &error = line[COL_ERROR];
        if (!IsAssignmentNumber(line[COL_PROJECT])) {
            error = "The value in PROJECT is not an assignment number.";
        } else if (const auto found = assignments.constFind(QString::number(line[COL_PROJECT].toInt()));
                   found != assignments.constEnd()) {
            line[COL_PROJECT_OK] = found->Text("Found");
            line[COL_ASSIGNMENTKEY] = found->Text("Assignment_ID");
        } else {
            error = "The assignment number in PROJECT could not be located.";
        }
        line[COL_PITEM] = line[COL_PITEM].trimmed().toUpper();
        if (payCodes.contains(line[COL_PITEM]))
            line[COL_PITEM_OK] = line[COL_PITEM];
        else
            error = "The Pay/Bill code in PITEM could not be located.";
        if (line[COL_DURATION].trimmed().isEmpty())
            error = "The value in DURATION is not a numeric value.";
        else
            line[COL_DURATION_OK] = CheckAmount(line[COL_DURATION], "value", "DURATION", error);
        if (Decimal::FromText(line[COL_DURATION_OK]).value_or(0) > Decimal(MaxStagedUnits))
            error = "The value in DURATION is too large.";
        line[COL_DATE] = DateMonthFirst(line[COL_DATE].trimmed());
        if (InvalidDate(line[COL_DATE]))
            error = "The value in DATE is not a valid date.";
        else
            line[COL_DATE] = line[COL_DATE_OK] = DateText(NearDate(line[COL_DATE]));
        if (FUseItemForRate)
            line[COL_PAYRATE_OK] = CheckAmount(line[COL_ITEM], "pay rate value", "ITEM", error);
        if (FUseBItemForBillRate)
            line[COL_BILLRATE_OK] = CheckAmount(line[COL_BITEM], "bill rate value", "BITEM", error);
        if (FUseReference)
            line[COL_REFERENCE_OK] = line[COL_REFERENCE];
        FErrorCount += !error.isEmpty();
    }
    std::ranges::stable_sort(Lines, {},
                             [](const ImportLine &line) { return std::pair(line[COL_ERROR].isEmpty(), line.Number); });
}

// ---- Import

std::vector<StagedHours> IIFImport::GoodLines() const
{
    // A rate of 0 means that the file knows none, unless the agency says otherwise.
    const auto rate = [](const QString &text, bool zeroCounts) {
        const auto value = Currency::FromText(text);
        return value && (zeroCounts || !value->IsZero()) ? value : std::nullopt;
    };
    std::vector<StagedHours> hours;
    for (const ImportLine &line : Lines)
        if (line[COL_ERROR].isEmpty())
            hours.push_back({line.Number, line[COL_ASSIGNMENTKEY], line[COL_PITEM],
                             *Decimal::FromText(line[COL_DURATION]), JexStrToDate(line[COL_DATE]),
                             line[COL_BILLINGSTATUS].trimmed(), rate(line[COL_PAYRATE_OK], FUseZeroItemForRate),
                             rate(line[COL_BILLRATE_OK], FUseZeroBItemForBillRate), line[COL_REFERENCE_OK],
                             line.Values});
    return hours;
}
