#pragma once

#include <QDate>
#include <QString>

// Payments of an open batch, one after the other; or what is left of posted payments and credits, applied to documents.
struct PaymentEntry {
    QString Batch, Comment;
    QString Document = {}; // to change; empty: new ones
    QDate Date = {};       // of the payment before
    bool UnappliedCash = false;
};
void EnterPayments(const PaymentEntry &entry);
