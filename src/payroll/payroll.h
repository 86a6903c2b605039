#pragma once

#include <QString>
#include <QStringList>
#include <optional>

class TJexDatabase;

// What other areas ask of payroll's screens. All of them are modal.

// An instant payment on its way from the timecards to the check: what one step asked for, the next one offers.
struct TVessickData {
    QString FBranch, FInvoiceDate, FPrinter, FComment, FCheckbook, FFrequency;
    QString FPayrollComment; // of the payroll batch that is to be printed
    void Clear() { *this = {}; }
};

// Calculates the timecard batches that are checked out to this workstation. An instant payment names none, and has its
// comment already.
void PayrollBuildDialog(const QStringList &batches, TJexDatabase &database,
                        const std::optional<QString> &instantPayment = {});

enum class TPayType { Check = 1, DirectDeposit, Paycard };
// Prints the checks of calculated batches, or the slips of those that are paid otherwise.
void PrintPaychecks(TPayType first, TVessickData *instantPayment = nullptr);
// Batches that were printed: once more after a paper jam, or not at all.
void ReprintOrVoidChecks(const QString &instantPaymentComment = {});

// One check, by its key in the payroll history. These answer the modal result: OK when something was changed.
int VoidPaycheck(int check, bool reissue);
int ChangeVoidDate(int check); // of one that is void
int TakeVoidBack(int check);   // the wrong one was voided
// Runs PR_PAY_AGAIN, and answers where the hours are and what is left to do about the customer's bill.
QString PayHoursAgain(const QString &statement);
// What is left to do if nobody pays the hours of void checks again; empty: nothing. The checks are a condition on
// PRHist H.
QString StillToBill(const QString &checks);
// What to do about taxes if these checks of a former quarter are void; empty: nothing.
QString ReturnsToCorrect(const QString &checks);
inline constexpr unsigned TimecardsCopied = 0xA071; // to all screens: there is a new timecard batch
// All checks of an employee become those of another one that the user chooses.
int MoveCheckHistory(const QString &employee, const QString &name);

// With the outside tax engine: the places where an employee is taxed for a new assignment. Does nothing without it.
void SetUpTaxLocations(const QString &employee, const QString &assignment);

// What that engine knows a place by. It has a window of its own to choose one in; false: nothing was chosen.
struct TGnisCodes {
    QString Location, Municipality, School;
};
bool ChooseTaxPlace(const QString &division, TGnisCodes &codes);
QString TaxPlaceHtml(const TGnisCodes &codes);

void OpenPayrollPeriod(); // recurring deductions become due

// A check with all its lines; without one a check that was written by hand is entered.
void LoadEmployeePayrollDetailsForm(const QString &employee, const QString &check = {},
                                    const QString &description = {});
