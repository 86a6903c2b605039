#pragma once

#include <QString>

// The two tracks of a timecard batch, pay and bill, and how the program moves a batch along them.

struct TBatchStatus {
    QString Code, Description;
};
TBatchStatus GetBatchStatus(int batchKey, bool payroll);
// Moves one track, unless it has a status of that description already.
void ChangeBatchStatus(int batchKey, const QString &newStatus, bool payroll);
bool ProcessBatch(const QString &batchKey); // proofs it: true when payroll may have it

bool IsTrackEditable(const QString &status);                 // its timecards may change
bool IsTrackChangeable(const QString &status, bool payroll); // its status may be changed by hand

// Why a batch can't be approved for this; empty when it can.
struct TBatchTracks {
    QString Key, Type, PayStatus, BillStatus;
};
QString ApprovalRefusal(const TBatchTracks &batch, bool payroll, bool invoicing);
