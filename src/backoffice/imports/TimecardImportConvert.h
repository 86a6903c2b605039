#pragma once

#include "backoffice/imports/ImportRecord.h"
#include "backoffice/imports/ImportSheet.h"
#include "backoffice/imports/InterchangeFile.h"
#include "backoffice/imports/PayBillCodeMapping.h"

#include <QDateTime>
#include <functional>

// Rewrites customers' spreadsheets and CSV files as interchange files whose items name the agency's assignments and pay
// codes. A layout is recognised by the labels above its columns.
class TTimecardBatchImportConvert01
{
public:
    TTimecardBatchImportConvert01();

    // The name of the new file, beside the old one; empty when no layout fits.
    QString ConvertSpreadsheet(const QString &file);
    QString ConvertCsv(const QString &file); // the old name when the user chose no customer; empty: no layout fits
    bool ValidStandardCSVFile(const QString &file);

    std::function<void(int done, int all)> OnProgress;
    std::function<bool(const QString &file, const QString &sheet, TextTable &cells)> ReadSheet; // ReadWorksheet
    std::function<QString()> ChooseCustomer; // for files that don't say whose hours they hold; empty when cancelled

    // ---- For the layouts
    const ImportSheet &Sheet() const { return FSheet; }
    const TPayBillCodeMapping &Codes() const { return FPayBillCodeMapping; }
    // Loads the worksheet, the first one without a name, unless it is there already and unchanged.
    bool ValidExcelFileSheet(const QString &file, const QString &sheet, const std::vector<TExcelColumn> &labels);
    void ShowProgress(int row);

private:
    QString Converted(const std::function<QString()> &convert); // what can't be read is told with its row
    void LoadCsv(const QString &file);
    bool ValidLumbreyCSV();
    QString MakeLumbreyCSVtoIIF(const QString &file);
    QString MakeKronosCSVtoIIF(const QString &file);

    ImportSheet FSheet;
    int FRow = -1; // in work
    QString FFileName, FSpreadsheetName;
    QDateTime FChanged; // the file's time when it was loaded
    TPayBillCodeMapping FPayBillCodeMapping;
};

// One layout: its name, the labels that show it, and what it makes of the loaded sheet.
struct SpreadsheetLayout {
    const char *Name;
    std::vector<TExcelColumn> Labels;
    struct Result {
        InterchangeForm Form = InterchangeForm::A;
        QStringList Lines;
    };
    std::function<Result(TTimecardBatchImportConvert01 &converter, const QString &file)> Convert;
    bool GivesDays = false; // on which the work was done; all others tell the last days of weeks
};
const std::vector<SpreadsheetLayout> &SpreadsheetLayouts(); // in the order in which they are tried

// The layouts that have rules of their own.
SpreadsheetLayout::Result ConvertOttermere(TTimecardBatchImportConvert01 &converter, const QString &file);
SpreadsheetLayout::Result ConvertTarnby(TTimecardBatchImportConvert01 &converter, const QString &file);
SpreadsheetLayout::Result ConvertWexlin(TTimecardBatchImportConvert01 &converter, const QString &file);
SpreadsheetLayout::Result ConvertYarrow(TTimecardBatchImportConvert01 &converter, const QString &file);
