#pragma once

#include "foundation/Globals.h"
#include "payroll/payroll.h"

#include <functional>

// A check with the number under which it left the printer, or the hand that wrote it.
struct TIssuedCheck {
    QString PRHistoryKey, PRTaxGroupKey, BatchKey, CheckNumber, CheckDate, CheckbookKey, CheckAmount, EMNAMELASTFIRST;
    int Operation = 0; // 0: a check; 2: a page to align the paper
};

// What one run of the printer takes.
struct TCheckPrint {
    QString BatchKey, PRTaxGroupKey;
    TPayType PayType = TPayType::Check;
    TEnumCheckAlignment Alignment = caCheck;
    TEnumPrintDestination Destination = pdPrinter;
    QString SortOrder, Printer, CheckbookKey;
    const char *NumberKind = "CHECKS"; // whose numbers they take
    int StartingNumber = 1;
};

// Prints a batch and books what has come out of the printer. Before that the user is asked which checks came out well:
// the question takes away the others. The answer is the last number on paper; none when nothing was printed.
std::optional<int> PrintCheckBatch(const TCheckPrint &print, const std::function<void()> &confirm);

// Notes issued checks, in the place of what an earlier attempt has left, and books them: number, checkbook, ledger.
// Both belong into one transaction, unless there is somebody to ask in between.
void NoteIssuedChecks(const std::vector<TIssuedCheck> &checks);
void BookIssuedChecks(const TIssuedCheck &check, bool onlyThisOne);

// What follows for the ledger, when the agency has it posted at once.
void PrepareLedger(const QString &taxGroup, const QString &batch);
