#pragma once

// Makes the journal entries of a ledger batch from the adjustments and transfers in it, in place of those it has. Call
// it in a transaction.
void MakeAdjustmentJournals(int batch);
