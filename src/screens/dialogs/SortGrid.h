#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "screens/bases/BForm.h"

#include <QLabel>
#include <array>

class TJexGridSQL;

// "Advanced Sort": orders a grid by up to three columns.
class TfrmSortGrid : public TBForm
{
public:
    explicit TfrmSortGrid(TJexGridSQL &grid);

    void Design() override;
    void FormShow() override;
    void FormKeyDown(int &key, Qt::KeyboardModifiers shift) override;

private:
    static constexpr int Rows = 3;
    void FillRow(int row, const QString &sortItem);
    void ColumnChosen(int row);
    void ClearRow(int row);
    void ClearClicked(int row);
    void EnableDisable();
    QString SortItem(int row) const;
    void bOKClick();

    template <class T> std::array<T *, Rows> OwnRow(const char *first, const char *second, const char *third)
    {
        return {Own<T>(first), Own<T>(second), Own<T>(third)};
    }

    TJexGridSQL &FJexGridSQL;
    std::array<TJexCombo *, Rows> pdcbSort = OwnRow<TJexCombo>("pdcbSort1", "pdcbSort2", "pdcbSort3");
    std::array<TJexRadioButton *, Rows> pdrbAscending =
        OwnRow<TJexRadioButton>("pdrbAscending1", "pdrbAscending2", "pdrbAscending3");
    std::array<TJexRadioButton *, Rows> pdrbDescending =
        OwnRow<TJexRadioButton>("pdrbDescending1", "pdrbDescending2", "pdrbDescending3");
    std::array<TJexButton *, Rows> btnClear{nullptr, Own<TJexButton>("btnClear2"), Own<TJexButton>("btnClear3")};
    std::array<QLabel *, Rows> lblError{nullptr, Own<QLabel>("lblSort2Error"), Own<QLabel>("lblSort3Error")};
    TJexButton *btnOK = Own<TJexButton>("btnOK");
    TJexButton *btnCancel = Own<TJexButton>("btnCancel");
};

// Gives all stored-procedure grids their sort dialog and their print preview.
void InstallGridDialogs();
