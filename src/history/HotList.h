#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxDate.h"
#include "controls/fields/JexxEdit.h"
#include "controls/layout/JexGroupBox.h"
#include "controls/layout/JexLabel.h"
#include "controls/layout/JexPopupMenu.h"
#include "history/history.h"
#include "screens/bases/BaseOKCancelForm.h"
#include "screens/bases/BaseViewGridForm.h"

// Puts an employee on the hot list, or renews the entry. The step can be kept in the history.
class TfrmHotList : public TBaseOKCancelForm
{
public:
    explicit TfrmHotList(const QString &employeeId);

    void Design() override;
    void FormShow() override;

    TJexxDate *hotdate = Own<TJexxDate>("hotdate");
    TJexxEdit *hotreason = Own<TJexxEdit>("hotreason");
    QLabel *lasthot = Own<QLabel>("lasthot");
    TJexGroupBox *grpAddToHistory = Own<TJexGroupBox>("grpAddToHistory");
    TJexCombo *pdcbEvent = Own<TJexCombo>("pdcbEvent"), *pdcbMethod = Own<TJexCombo>("pdcbMethod");
    TJexLabel *lblEmployeeNotActive = Own<TJexLabel>("lblEmployeeNotActive");

protected:
    bool Save() override;
    void Saved() override { RefreshHotList(); }

private:
    void RequireHistoryFields();
    const QString FEmployeeID;
};

// The "Hot List": the employees on it, with the commands on each.
class TfrmViewHotList : public TBaseViewGridForm
{
public:
    TfrmViewHotList();

    void Design() override;
    void FormCreate() override;
    void FormShow() override;
    void CalledAgain() override { mnuRefreshClick(); }
    void mnuSelectClick() override { Run(0); }

    TJexPopupMenu *popEmployee = Own<TJexPopupMenu>("popEmployee");
    QLabel *lblHotMessage = Own<QLabel>("lblHotMessage");

private:
    QString EmployeeID() const; // of the current row
    void Run(int command);
    void OfferCommands();
};
