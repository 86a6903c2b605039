#pragma once

#include "orders/orders.h"

#include <QStringList>

// What is done with candidates, wherever they are listed.

bool AnySelected(const QStringList &employees); // false, after telling, when there is nobody

// Opens the composer, with today's addresses: the list may be of this morning.
void SendToCandidates(const QStringList &employees, bool asText, const QString &orderId = {});
void AddToCalendars(const QStringList &employees); // one entry for each
void AddToHistories(const QStringList &employees);

// A new order for candidates of a search ("Fennick") or of a match ("Quillon"): asks for the division and whether it is
// a temporary or a career order. When the order is saved they are in its match, whatever has become of the list.
struct TCandidateList {
    const char *Source;
    QString Key, Description;
    QStringList Employees;
};
void CreateOrderFor(const TCandidateList &candidates);

// Lets the user choose an order, adds the candidates to its match and opens both.
void AddToMatchOfOrder(TOrderLookup use, const QStringList &employees);
