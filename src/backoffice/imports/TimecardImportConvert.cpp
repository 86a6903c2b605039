#include "backoffice/imports/TimecardImportConvert.h"

#include "foundation/database/Database.h"
#include "platform/system/Spreadsheet.h"

#include <QFileInfo>
#include <QScopeGuard>

TTimecardBatchImportConvert01::TTimecardBatchImportConvert01() : ReadSheet(ReadWorksheet)
{
    FPayBillCodeMapping.Initialize(*db1);
}

void TTimecardBatchImportConvert01::ShowProgress(int row)
{
    FRow = row;
    if (OnProgress)
        OnProgress(row, FSheet.RowCount());
}

bool TTimecardBatchImportConvert01::ValidExcelFileSheet(const QString &file, const QString &sheet,
                                                        const std::vector<TExcelColumn> &labels)
{
    const QDateTime changed = QFileInfo(file).lastModified();
    if (file != FFileName || sheet != FSpreadsheetName || changed != FChanged) {
        FFileName.clear();
        if (!ReadSheet(file, sheet, FSheet))
            return false;
        FSheet.TidyCells();
        FFileName = file;
        FSpreadsheetName = sheet;
        FChanged = changed;
    }
    return FSheet.HasLabels(labels);
}

QString TTimecardBatchImportConvert01::Converted(const std::function<QString()> &convert)
{
    const auto end = qScopeGuard([this] { ShowProgress(FSheet.RowCount()); });
    FRow = -1;
    try {
        return convert();
    } catch (const EConvertError &fault) {
        if (FRow < 0)
            throw;
        throw EConvertError(QString("Row %1: %2").arg(FRow + 1).arg(fault.Message()));
    }
}

QString TTimecardBatchImportConvert01::ConvertSpreadsheet(const QString &file)
{
    FFileName.clear(); // it may have been saved within the same second
    for (const SpreadsheetLayout &layout : SpreadsheetLayouts()) {
        if (!ValidExcelFileSheet(file, {}, layout.Labels))
            continue;
        return Converted([&] {
            const SpreadsheetLayout::Result result = layout.Convert(*this, file);
            WriteInterchangeFile(file + ".iif", result.Form, result.Lines, !layout.GivesDays);
            return file + ".iif";
        });
    }
    return {};
}
