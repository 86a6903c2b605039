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

    struct TRates {
        QString Code;
        Currency Pay, Bill;
    };
    // What the assignment tells.
    struct TAssignment {
        QString EmployeeName, EmployeeKey, Description, Job, ProcessingComment, CheckHandling, VendorKey, VendorName,
            BillingProfile, WorkState, Reference; // the last is a placement's
        bool HasPayroll = false, NeedsPurchaseOrder = false;
        std::vector<TRates> Rates; // regular, overtime, double time, then other codes; the vendor's when there is one
    } Assignment;
    TEnumTimecardType Type() const;

    bool IsStored() const { return FTimecardKey.toInt() >= 0; }
    void Load(const QString &timecardKey); // the stored one, with its lines
    void ChooseRecord(const QString &key); // with its lines, priced; entries that aren't stored are gone
    void ChooseWeek(QDate last);           // before a new one is stored
    bool HasNegativePay() const;
    QString RateReason(const TTimecardLine &line) const; // where its rates come from, or how they differ from that

    // All of it in one transaction, after which the batch must be proofed anew. replaces: person or order were changed,
    // so a stored timecard goes and this one takes its place.
    void Save(bool replaces = false);
    void Delete();

private:
    void ReadAssignment();
    void ReadLines();
    void PriceNewLines();
    void PriceAmounts();
    void OweVendorFee();
    bool IsWeekBilled() const;
    const TRates *RatesOf(const QString &code) const;
    QString FLoadedPONumber, FLoadedRecordKey;
};

// What timecards with negative amounts need: the codes by which an advance is paid out and taken back.
bool AllowsNegativePay();
