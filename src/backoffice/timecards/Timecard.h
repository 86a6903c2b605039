#pragma once

#include "backoffice/timecards/TimecardLines.h"

#include <QDate>
#include <QStringList>

enum TEnumTimecardType { tctNone, tctRegular, tctVendor, tctCareer };

// A timecard, or in a career batch the invoice entry of a placement: what it says beside its lines, and its way from
// and to the database. Knows no window.
class TTimecard
{
public:
    TTimecard(int batchKey, const QString &batchType);

    int FBatchID;
    bool FCareerOrder;
    QString FTimecardKey = "-1"; // of the database; "-1": not stored yet
    TTimecardLines Lines;

    // What the clerk enters.
    QString RecordKey; // the assignment; in a career batch the order
    QString DocumentNumber, Frequency = "W", InvoiceId, PONumber;
    QDate WeekEnding, StartDate;
    int DaysWorked = 0, WeeksWorked = 1;

    // What the assignment tells.
    struct Assignment {
        QString EmployeeName, EmployeeKey, Description, Job, ProcessingComment, CheckHandling, VendorKey, VendorName,
            BillingProfile, WorkState;
        bool HasPayroll = false, NeedsPurchaseOrder = false;
        struct Rates {
            QString Code;
            Currency Pay, Bill;
        };
        std::array<Rates, 3> Rates; // regular, overtime, double time; the vendor's when there is one
    } Assignment;
    TEnumTimecardType Type() const;

    bool IsStored() const { return FTimecardKey.toInt() >= 0; }
    void Load(const QString &timecardKey); // the stored one, with its lines
    void ChooseRecord(const QString &key); // of a new one: with its lines, priced; the entries of other lines are gone
    bool HasNegativePay() const;

    // All of it in one transaction, after which the batch must be proofed anew. replaces: person or order were changed,
    // so a stored timecard goes and this one takes its place.
    void Save(bool replaces = false);
    void Delete();

private:
    void ReadAssignment();
    void ReadLines();
    void PriceNewLines();
    QString FLoadedPONumber;
};

// What timecards with negative amounts need: the codes by which an advance is paid out and taken back.
bool AllowsNegativePay();
