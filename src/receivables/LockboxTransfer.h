#pragma once

#include "foundation/values/Currency.h"

#include <QString>

// What a lockbox payment leaves over when its documents are paid, and who gets it. It may also belong to another
// customer as a whole.
struct LockboxTransfer {
    enum Kind { None, Customer, Reserve, Account, OverPay };
    Kind Type = None;
    QString Profile; // of the other customer
    int Corporation = 0, Department = 0;
    int GLAccount = 0, ReserveLine = 0, ReserveID = 0, Reason = 0;

    bool TakesRest() const { return Type > Customer; }
    void Read(const QString &payment);
    void Reset(const QString &payment); // at once: the payment has its whole amount again
    void Store(const QString &payment, Currency applied, Currency rest) const; // the row of the payment is there
};

// "Transfer Lockbox Payment"; false when cancelled.
bool EditLockboxTransfer(LockboxTransfer &transfer, const QString &payerProfile, Currency rest);
