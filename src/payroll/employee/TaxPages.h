#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexGroupBox.h"
#include "controls/layout/JexHoverLabel.h"
#include "platform/forms/PageControl.h"
#include "screens/bases/RecordForm.h"

#include <QLabel>

class Page;

// What is kept back from an employee's pay: the pages "State / Local Taxes" and "Deductions / Benefits" of the payroll
// master. Taxes and deductions are stored at once by their own dialogs. With the outside tax engine the taxes follow
// from where the employee lives and works, and somebody has to have looked at each of them.
class TTaxPages
{
    TRecordForm &FForm;

public:
    TTaxPages(TRecordForm &form, TPageControl *pages);
    void Design();
    void Loaded();
    void ShowTaxes();
    void AllowCommands();
    void GoToUnchecked(); // the first tax that nobody has looked at
    bool MayClose() const { return !FChoosingLocation; }

    TTabSheet *tsStateLocalTaxes, *tsDeductions;

    TJexGroupBox *gbSymmetry = FForm.Own<TJexGroupBox>("gbSymmetry");
    TJexxEdit *pdedGNIS = FForm.Own<TJexxEdit>("pdedGNIS"), *pdedGNISMunic = FForm.Own<TJexxEdit>("pdedGNISMunic"),
              *pdedGNISSchool = FForm.Own<TJexxEdit>("pdedGNISSchool");
    QLabel *lblGNIS = FForm.Own<QLabel>("lblGNIS"), *lblSetupComplete = FForm.Own<QLabel>("lblSetupComplete");
    TJexButton *btnSetupGNIS = FForm.Own<TJexButton>("btnSetupGNIS");
    TJexHoverLabel *shortClearReset = FForm.Own<TJexHoverLabel>("shortClearResetStateLocalTaxes");
    TJexCombo *pdcbPSD = FForm.Own<TJexCombo>("pdcbPSD");
    TJexCheckbox *pdckShowInactiveTaxes = FForm.Own<TJexCheckbox>("pdckShowInactiveTaxes");

    // A list with its commands.
    struct List {
        TJexGridSQL *Grid;
        TJexButton *Add, *Edit, *Delete;
    };
    const List States = MakeList("StateTaxes"), Locals = MakeList("LocalTaxes"), Deductions = MakeList("Deductions");

private:
    List MakeList(const char *name);
    void DesignList(Page &page, const List &list, const char *procedure, std::function<void(bool isNew)> edit,
                    std::function<void()> remove);
    void EditState(bool isNew);
    void EditLocal(bool isNew);
    void EditDeduction(bool isNew);
    void MarkChecked(const char *table, const QString &where);
    void ShowDeductions();
    void ShowLocation();
    void ChooseLocation();
    void EditUnchecked();
    void ClearTaxes();
    static bool HasLibrary(); // after telling
    static bool HasUnchecked(const TJexGridSQL &grid);

    bool FUsingSTE, FChoosingLocation = false;
};
