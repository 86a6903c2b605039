#pragma once

#include "backoffice/imports/HoursStaging.h"

#include <QHash>

class TextTable;

// The standard timecard CSV.
class CSVImport : public HoursFile
{
public:
    enum Column {
        COL_ASSIGNMENT_NUMBER,
        COL_COLLECTION_FORMAT,
        COL_PAY_CODE,
        COL_TOTAL_HOURS_WORKED,
        COL_WEEKENDING_DATE,
        COL_EMPLOYEE_NAME,
        COL_ASSIGNMENT_ID,
        COL_JOB_TITLE,
        COL_CSV_LAST4SSN,
        COL_CSV_FIRSTNAME,
        COL_CSV_LASTNAME,
        COL_CSV_EMPLOYID,
        COL_CSV_PAYRATE,
        COL_CSV_ORIG_ASSIGNMENT_NUMBER,
        COL_CSV_ORIG_COLLECTION_FORMAT,
        COL_CSV_ORIG_PAYCODE,
        COL_CSV_ORIG_HOURS,
        COL_CSV_ORIG_WEEKENDING_DATE,
        COL_CUSTDIV_NAME,
        COL_PAYRATE_FROM_ASSIGN_TO_USE,
        COL_REG_PAYRATE_FROM_ASSIGN,
        COL_OT_PAYRATE_FROM_ASSIGN,
        COL_DT_PAYRATE_FROM_ASSIGN,
        COL_ERROR,
        COL_ASSIGNMENT_NUMBER_OK,
        COL_PAY_CODE_OK,
        COL_TOTAL_HOURS_OK,
        COL_WEEKENDINGDATE_OK,
        ColumnCount
    };

    CSVImport(); // reads the pay codes
    static bool HasItsLabels(const TextTable &table);

    QString FMappingProfile = "0"; // translates customers' pay codes; "0": none
    QString FRegularPayCode, FOvertimePayCode, FDoubleTimePayCode;

    QString ReadFile(const QString &file) override;
    void Verify() override;
    void Save(const QString &file) const override;
    QString ErrorOf(const ImportLine &line) const override { return line[COL_ERROR]; }

    // Money has neither quarters of an hour nor minutes, whatever the file has for hours.
    QString FormatFor(const QString &payCode, const QString &format) const
    {
        return FAmountCodes.contains(payCode, Qt::CaseInsensitive) ? "2" : format;
    }
    // Hours as a collection format wants them: 1 quarters, 2 hundredths, 3 minutes behind the point. Else what is
    // wrong.
    static QString IsHoursValidForCollectionFormat(const QString &format, const QString &hours);
    // What the database tells of an assignment, into the line's places; none, or more than one: nothing.
    static void ShowAssignment(ImportLine &line, const QStringList &details);
    static QString AssignmentQuery(const QString &condition);
    QString PayRateFor(const ImportLine &line, const QString &payCode) const;

protected:
    std::vector<StagedHours> GoodLines() const override;

private:
    static std::optional<int> AssignmentNumber(const ImportLine &line);
    ImportLine ReadLine(const TextTable &table, int row, const QHash<QString, QString> &codes) const;
    static QString AssignmentError(ImportLine &line, const TFoundRows &assignments);
    QString PayCodeError(ImportLine &line, const TFoundRows &payCodes) const;
    QString HoursError(ImportLine &line) const;
    static QString WeekError(ImportLine &line);
    QStringList FAmountCodes;
};
