#pragma once

#include <QStringList>

// The two tracks of a timecard batch, pay and bill, and how the program moves a batch along them.

struct TBatchStatus {
    QString Code, Description;
};
TBatchStatus GetBatchStatus(int batchKey, bool payroll);
// Moves one track, unless it has a status of that description already.
void ChangeBatchStatus(int batchKey, const QString &newStatus, bool payroll);
bool ProcessBatch(const QString &batchKey); // proofs it: true when payroll may have it

bool IsTrackEditable(const QString &status); // its timecards may change
// An approved side may change as long as the other one is being edited: both are back to editing then.
bool IsTrackEditable(const QString &status, const QString &other);
bool IsTrackChangeable(const QString &status, bool payroll); // its status may be changed by hand

// Whether the user may approve batches, for payroll or for billing: a right of his own and one of his groups.
bool MayApproveBatches(bool payroll);
// The same for entering, changing and deleting timecards and their batches; "write" tells who may not.
bool MayEditTimecards();
bool MayCheckOutBatches(); // the server refuses it to who only views
bool MayWriteTimecards(const char *screenId = "TC01");

// The batches that are approved for payroll, or for invoicing, and checked out to this workstation. Empty, after
// telling why, when there are none or when they can't be processed together.
QStringList BatchesToProcess(bool payroll);

// Why a batch can't be approved for this; empty when it can.
struct TBatchTracks {
    QString Key, Type, PayStatus, BillStatus;
};
QString ApprovalRefusal(const TBatchTracks &batch, bool payroll, bool invoicing);
