#pragma once

#include "reports/engine/Data.h"
#include "reports/engine/Template.h"
#include "reports/reports.h"

#include <QMap>

// What a report knows besides its data.
struct ReportValues {
    QMap<QString, Value> Parameters; // by name, in lower case
    QMap<QString, Value> Filled;     // "invoiceinfo.address1", in lower case
    QString Folder;                  // where pictures lie
    QString LeftOut;                 // what a list hasn't got, told below its title
};

// The names in a template and their values while it is laid out. Rows are those of the template's data, in its order.
class ReportNames
{
public:
    ReportNames(const Template &report, const std::vector<ReportRows> &rows, const ReportValues &values);
    const FormulaNames &Of(int source) const { return FNames[size_t(source)]; }

    enum Special { Today, PageNumber, PageCount, RowNumber, SpecialCount };
    // An id names the kind of the thing and its number.
    enum Kind { Field, Parameter, FilledIn, Reckoned, Built };
    static int Id(Kind kind, int number, int source = 0) { return kind << 24 | source << 16 | number; }

private:
    struct Names : FormulaNames {
        std::optional<Name> Find(const QString &name) const override;
        QStringList All() const override;
        const ReportNames *Owner = nullptr;
        int Source = 0;
    };
    const Template &FReport;
    const std::vector<ReportRows> &FRows;
    const ReportValues &FValues;
    std::vector<Names> FNames;
};

inline const QString PageCountMark = QString(QChar(0xE000)); // stands for {pages} until the last page is known

// Drops the rows of the first data for which the condition doesn't hold.
void SelectRows(const Template &report, std::vector<ReportRows> &rows, const ReportValues &values,
                const QString &condition);
ReportResult LayOut(const Template &report, const std::vector<ReportRows> &rows, const ReportValues &values);
