#pragma once

#include "controls/fields/JexCheckbox.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/bases/BaseScrollForm.h"

class TJexGridSQL;

// What a grid shows, ready to be printed or saved as a CSV file.
class TfrmGridSQLPreview : public TBaseScrollForm
{
public:
    explicit TfrmGridSQLPreview(TJexGridSQL &grid);

    void Design() override;
    void FormShow() override;
    void FormClose(TCloseAction &action) override;
    TStringGrid &Preview() { return *gridPreview; }

private:
    void CopyGrid();
    void Print(bool onlySelected);
    void Export();

    TJexGridSQL &FSource;
    TJexSmoothMenu *mnuMain = Own<TJexSmoothMenu>("mnuMain");
    TJexCheckbox *chkShrinkToFit = Own<TJexCheckbox>("chkShrinkToFit");
    TJexRadioButton *rbPortrait = Own<TJexRadioButton>("rbPortrait");
    TJexRadioButton *rbLandscape = Own<TJexRadioButton>("rbLandscape");
    TJexCheckbox *chkShowGridLines = Own<TJexCheckbox>("chkShowGridLines");
    TStringGrid *gridPreview = Own<TStringGrid>("gridPreview");
    TMenuItem *FExport = nullptr;
};
