#pragma once

#include <QStringList>

// Proofs timecard batches and prints, or shows, what was found. The title names them: "Batch 12", "multiple batches".
// True when all of them may be approved.
bool ProofAndPrint(const QStringList &batches, bool preview, const QString &title);
