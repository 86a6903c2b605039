#pragma once

#include <QString>
#include <array>

class TJexCombo;

// The accounting summary follows the money that is held for a client (a corporation with one of its departments), line
// by line.
struct TReserveLine {
    int Line = 0; // 1 to 11
    int ReserveID = 0, Account = 0;
    QString Description, AccountAndDescription;
};
using TReserveLines = std::array<TReserveLine, 11>; // an empty one has no reserve id

// The common lines; lines 4 to 9 are the client's own where it has chosen some.
TReserveLines ReserveLinesFor(int corporation, int department);
void FillReserveLines(TJexCombo &field, const TReserveLines &lines); // "4 - Reserve 1"; keeps the choice
const TReserveLine *ReserveLineOf(const TJexCombo &field, const TReserveLines &lines);
void SelectReserveLine(TJexCombo &field, const TReserveLines &lines, int reserveID);

// "Client Reserve Line Setup", of one client or of all.
void SetUpClientReserveLines(const QString &corporation = {}, const QString &department = {});

// Whether the summary of a date's week is closed: what is dated so comes too late for it.
bool IsSummaryFinalized(int department, QDate date);

// The reasons that transfers have.
int TransferReason(bool external);

// A new item for 0. The answer is the stored item, 0 when cancelled.
int EditAdjustment(int item, const QString &corporation = {}, const QString &department = {});
int EditReserveTransfer(int item, bool external);

void ShowAccountingSummary(const QString &department = {});
