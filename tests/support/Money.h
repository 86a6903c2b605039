#pragma once

#include <QStringList>

class TJexDatabase;

// What must hold after every step with money, from the timecard to the ledger: nobody is paid or billed twice or not at
// all, lines make their totals, and every event balances. Each rule that is broken fails the test and names the first
// records.
void ExpectMoneyHolds(TJexDatabase &database);
// The same without a test's failure: what is broken, empty when all is well.
QStringList BrokenMoneyRules(TJexDatabase &database);
