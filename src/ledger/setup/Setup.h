#pragma once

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
