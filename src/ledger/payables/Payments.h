#pragma once

#include <QString>

void EnterManualPayment(const QString &batch);      // a payment that was made outside of Korvel
void ApplyUnappliedDocuments(const QString &batch); // what a vendor owes us pays his invoices
void CreateComputerPayments(const QString &batch);  // without a batch they get a new one
bool TakesPayments(const QString &batch);           // asked with its lock: a colleague may have approved it
