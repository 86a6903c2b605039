#pragma once

#include <QString>

class TJexCombo;

// Whether the key is that of a batch that isn't posted yet. Lists without a row give an empty one.
bool IsPendingGLBatch(const QString &key);

// The code of a ledger batch's status, which its owner moves on by hand. One status, a setting, lets it be posted.
QString GLBatchStatus(int batch);

// After every change of that status: a batch that becomes approved is stamped with who did it and when; the stamp goes
// when it leaves that status.
void SetClearGLBatchApprovedBy(const QString &previousStatus, const QString &newStatus, int batch);

// Approving has a right of its own: who only sets a status isn't offered that one.
void LeaveOutApproved(TJexCombo &status);

// Whether adjustments or transfers of the accounting summary are in the batch.
bool IsPEOBatch(int batch);

// "New General Ledger Batch"; 0 when cancelled.
int NewGLBatch(const QString &corporation = {});

// A journal entry with its transactions. The transactions of an entry of a read-only batch can only be looked at.
void ShowGLJournal(int batch, int journal, bool editable);
