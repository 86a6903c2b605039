#pragma once

#include <functional>

class ComponentOwner;
class TJexDatabase;
class TJexxEdit;

// Leaving a ledger sub-account's field: the number gets its full length; one of padding alone means none.
void CheckSubaccount(TJexxEdit &field);

// Sub-accounts that are stored as numbers, as they are typed: "07". They count as loaded so.
void ShowSubaccounts(const ComponentOwner &screen);

// Prepares a screen's ledger accounts and its sub-accounts, which are the text fields with "subaccount" in their names.
void InitializeGLControls(ComponentOwner &screen, TJexDatabase &database,
                          const std::function<void(TJexxEdit &)> &exit = CheckSubaccount);
