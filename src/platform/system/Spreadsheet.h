#pragma once

#include <QList>
#include <QStringList>
#include <vector>

class TextTable;

// Reads a worksheet of a spreadsheet file, each cell as it is shown there; without a name the first one. Raises
// Exception when the office programs are missing or can't read the file. False: there is no such worksheet.
bool ReadWorksheet(const QString &file, const QString &sheet, TextTable &cells);

// Writes a new workbook, every cell as a text; it takes an older one's place when it is whole. Raises Exception.
struct TWorksheet {
    QString Name;
    QList<QStringList> Rows;
};
void WriteWorkbook(const QString &file, const std::vector<TWorksheet> &sheets);
