#pragma once

#include "controls/layout/JexGroupBox.h"
#include "controls/layout/JexPopupMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <map>

// How the entry of a timecard ended: given up, saved without any hours, so that there is none, or stored.
enum class TEntered { Cancelled, Nothing, Stored };

// A timecard batch and its timecards: they are entered here one after another.
class TBatchForm : public TBaseOKCancelForm
{
public:
    TBatchForm();
    // The opener has locked the batch. An instant payment begins with its timecard and ends with OK when that may be
    // paid, with No when proofing found something, with Cancel when none was entered.
    void Open(int batchKey, QDate endingDate, bool vessick);
    std::function<void(const QString &batchKey, bool payroll, bool invoicing)> MyMarkBatchForTransfer;

    int BatchKey() const { return FBatchKey; }
    const QString &BranchKey() const { return FBranchKey; }
    // Opens the entry of a new timecard, or of a stored one.
    TEntered NewTimecard(const QString &assignment = {}, QDate weekEnding = {}); // no week: that of the card before
    TEntered OpenTimecard(const QString &timecardKey, const QString &assignment = {}, QDate weekEnding = {});
    void Initialize(bool refreshList);

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

    TJexGroupBox *gbProperties = Own<TJexGroupBox>("gbProperties");
    QLabel *lblBatchNumber = Own<QLabel>("lblBatchNumber"), *lblInvoiceDate = Own<QLabel>("lblInvoiceDate"),
           *lblPayrollStatus = Own<QLabel>("lblPayrollStatus"), *lblBillingStatus = Own<QLabel>("lblBillingStatus"),
           *lblDescription = Own<QLabel>("lblDescription"), *lblBranch = Own<QLabel>("lblBranch"),
           *lblFrequency = Own<QLabel>("lblFrequency"), *lblPayrollTitle = Own<QLabel>("lblPayrollTitle"),
           *lblCount = Own<QLabel>("lblCount");
    TStringGrid *lvTimecards = Own<TStringGrid>("lvTimecards");
    TJexPopupMenu *popTimecards = Own<TJexPopupMenu>("popTimecards");

private:
    enum Column { Employee, Customer, Number, Document, WeekEnding, State, Vendor };
    void MakeMenu();
    bool MayChangeTimecards(const char *what) const;
    void NewTimecards(); // until one is cancelled
    void EditTimecard();
    void DeleteTimecard();
    void AddTimecards();
    void EditBatch();
    void Approve(bool payroll, bool invoicing);
    bool Proof(bool preview);
    void PayAtOnce();
    void RefreshList();
    void EnableDisable();
    bool IsCareer() const { return FBatchType == u"C"; }

    int FBatchKey = 0;
    QDate FEndingDate, FTimeCardLastStartDate, FTimeCardLastWeek;
    QString FBatchType, FPayrollStatus, FBillingStatus, FBranchKey, FTimeCardLastFrequency;
    std::map<QString, QString> FDescriptions; // of codes, by their table: the window is refreshed after each timecard
    bool FVessick = false;
    TMenuItem *FApprove;
};
