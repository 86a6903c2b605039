#pragma once

#include "foundation/Globals.h"
#include "foundation/values/DateTime.h"
#include "foundation/values/Decimal.h"

#include <QString>

// Rates of billing codes, the sales pipeline, scheduled hours, and what screens need to post to the ledger.

QString GetBillingCodeAll(const QString &billingCode, const QString &branchId); // a page of text
QString GetBillingCodeDescription(const QString &billingCode);

// True, after telling why, when the probability lies outside the range of the pipeline's stage. The screen then moves
// the focus to the field.
bool InvalidPipelineProbability(const Decimal &probability, const QString &stageCode);
int DefaultProbability(const QString &stageCode);

// "40 hours that aren't billed yet": they go along when an order gets another customer or company. The column of
// OrderMaster says which orders. Empty: there are none.
QString HoursToBill(const char *column, const QString &id);

// Hours of an assignment: those of a week for every week from start to end, and of one week at least.
Decimal JustCalcScheduledHours(const Decimal &hoursPerWeek, QDate start, QDate end);

QString MakeMonthYear(const QString &text);      // "3/12", "312", "03/2012" give "032012"; else empty
bool IsValidDocumentNumber(const QString &text); // empty, a whole number, or anything with a letter

// Posts a batch to the ledger when that is configured, or whatever a document has waiting there: for one company, or
// for each that it concerns. A failure is told, and the caller goes on.
void ExecuteGLBatchPrepare(const QString &documentKey, const QString &taxGroup, const QString &batchKey,
                           TEnumBatchImportMode kind);
