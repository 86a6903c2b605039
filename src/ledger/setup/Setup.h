#pragma once

#include "screens/bases/SetupForm.h"

// The pages of "General Ledger Configuration": each is a screen of its own.
constexpr char GLConfigurationTitle[] = "General Ledger Configuration - ";

void SetUpFramework();         // the form of account numbers
void SetUpAccounts();          // the chart of accounts
void SetUpPostingDefaults();   // where each kind of posting goes
void SetUpPostingExceptions(); // and where else for some branches
void SetUpPeriods();           // fiscal years, and which books are closed
void SetUpBatchStatuses();     // the steps of a batch
void SetUpCheckbookCategories();
void SetUpDiscountTerms(); // of vendors

// Why a record can't be added: there is one with its "code" or "description".
QString AlreadyUsed(const char *what, const QString &value);

// The chart of accounts to stay open beside another page, which says what a new account is called.
FormPointer<TSetupForm> MakeAccountList(std::function<QString()> newDescription);
