#pragma once

#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/Context.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"

#include <QLabel>

// Asks what has become of a resume that was sent.
class TfrmChangeResumeStatus : public TBaseOKCancelForm
{
public:
    explicit TfrmChangeResumeStatus(const QString &status); // the description of the present one

    void Design() override;
    void FormShow() override;

    TJexCombo *pdcbNewStatus = Own<TJexCombo>("pdcbNewStatus");
    TJexCheckbox *pdckAddToHistory = Own<TJexCheckbox>("pdckAddToHistory");

private:
    const QString FStatus;
};

// "Resume Status": the resumes that were sent for an order, or those of an employee.
class TfrmResumeStatus : public TBaseViewGridForm
{
public:
    TfrmResumeStatus();
    void Open(TJexContext context, const QString &key); // ctOrder or ctEmployee
    bool Shows(TJexContext context, const QString &key) const { return FContext == context && FKey == key; }

    void FormCreate() override;
    void FormShow() override;
    void CalledAgain() override { mnuRefreshClick(); }
    void mnuSelectClick() override { ChangeStatus(); }

    TJexPopupMenu *popResume = Own<TJexPopupMenu>("popResume");

private:
    QString Cell(const char *column) const; // of the current row
    void ChangeStatus();
    void AddHistory(const QString &status);
    void Remove();
    void AddEntry(TJexContext context, const char *formType);
    void OfferCommands();

    TJexContext FContext = ctLink;
    QString FKey;
    QAction *FJumpToOrder;
    std::vector<QAction *> FOfOrder; // only for a resume that was sent for one
};
