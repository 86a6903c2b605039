#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/grids/JexGridSQL.h"
#include "screens/bases/BaseForm.h"

class Page;

// The health coverage of an employee by companies, as the server has worked it out. There is nothing to change.
class TfrmEmployeeACASummary : public TBaseForm
{
public:
    TfrmEmployeeACASummary();
    void Open(const QString &employeeId);
    const QString &EmployeeID() const { return FEmployeeID; }

    void Design() override;
    void SetButtons(bool updateMode) override;
    void bRefreshClick() override;
    void CalledAgain() override { bRefreshClick(); }

    QLabel *lblLegend = Own<QLabel>("lblLegend");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

private:
    void View();
    QString FEmployeeID;
    TMenuItem *FView;
};

// One company: the current evaluation beside the trend of the next one.
class TfrmEmployeeACADetail : public TBaseForm
{
public:
    TfrmEmployeeACADetail();
    void Initialize(const QString &employeeId, const QString &taxGroup, bool isCombined);

    void Design() override;
    void SetButtons(bool updateMode) override;

    TJexCombo *pdcmbPRTaxGroupKey = Own<TJexCombo>("pdcmbPRTaxGroupKey");

private:
    void DesignEvaluation(Page &group, const QString &which, int tag);
    void LoadEvaluation(const char *period, int tag);
    void ShowLastUpdate();
    QString FEmployeeID, FTaxGroup;
    bool FIsCombined = false;
};
