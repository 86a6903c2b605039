#pragma once

#include <QDate>
#include <QString>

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
