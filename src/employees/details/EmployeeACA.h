#pragma once

#include "controls/fields/JexCombo.h"
#include "controls/fields/JexNumEdit.h"
#include "controls/fields/JexxDate.h"
#include "controls/grids/JexGridSQL.h"
#include "employees/details/EmpScreen.h"

// The health coverage of an employee by companies, as the server has worked it out. There is nothing to change.
class TfrmEmployeeACASummary : public TEmpScreen
{
public:
    TfrmEmployeeACASummary();
    void Open(const QString &employeeId);

    void Design() override;
    void SetButtons(bool updateMode) override;
    void bRefreshClick() override;

    QLabel *lblLegend = Own<QLabel>("lblLegend");
    TJexGridSQL *viewGridSQL = Own<TJexGridSQL>("viewGridSQL");

private:
    void View();
    TMenuItem *FView;
};

// One company: the current evaluation beside the trend of the next one.
class TfrmEmployeeACADetail : public TEmpScreen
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
    QString FTaxGroup;
    bool FIsCombined = false;
};
