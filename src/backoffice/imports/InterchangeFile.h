#pragma once

#include "platform/Exception.h"

#include <QStringList>

// Hours on their way into the back office: a text file of one header line and a line "TIMEACT" for each item, its
// fields parted by tabs. Fields count by their place, whatever the header calls them.

// Places of a line's fields. Behind them stand what the import found out about the line.
enum InterchangeColumn {
    COL_TIMEACT,
    COL_EMP,
    COL_DATE,
    COL_JOB,
    COL_ITEM, // pay rate
    COL_NOTE,
    COL_PROJECT, // assignment number
    COL_DURATION,
    COL_BILLINGSTATUS,
    COL_PITEM, // pay code
    COL_BITEM, // bill rate
    COL_REFERENCE,
    COL_INVOICE_1,
    COL_INVOICE_2,
    COL_INVOICE_3,
    COL_IS_CERTIFIED,
    COL_ERROR,
    COL_PROJECT_OK,
    COL_PITEM_OK,
    COL_DURATION_OK,
    COL_DATE_OK,
    COL_PAYRATE_OK,
    COL_BILLRATE_OK,
    COL_REFERENCE_OK,
    COL_ASSIGNMENTKEY,
    InterchangeColumnCount
};

// A longer header also passes for each shorter one.
enum class InterchangeForm { Unknown, Short, A, B, C, D };
InterchangeForm FormOfHeader(const QString &firstLine);
QString HeaderOf(InterchangeForm form);

struct ImportLine {
    int Number = 0; // in the file, from 1
    QStringList Values;
    const QString &operator[](int column) const { return Values[column]; }
    QString &operator[](int column) { return Values[column]; }
};

QStringList SplitInterchangeLine(const QString &line);
QList<ImportLine> ReadInterchangeFile(const QString &file);
// givesWeeks: its dates are the last days of weeks, not those of the work. Other programs ignore the line that says so.
void WriteInterchangeFile(const QString &file, InterchangeForm form, const QStringList &lines, bool givesWeeks = false);
bool GivesWeeks(const QString &file);

// Turns a file with the short header into one of form A beside it, whose name it answers.
QString MakePelloctoIIF(const QString &file);
