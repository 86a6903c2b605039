#pragma once

#include <QString>

class TextTable;

// Reads a worksheet of a spreadsheet file, each cell as it is shown there; without a name the first one. Raises
// Exception when the office programs are missing or can't read the file. False: there is no such worksheet.
bool ReadWorksheet(const QString &file, const QString &sheet, TextTable &cells);
