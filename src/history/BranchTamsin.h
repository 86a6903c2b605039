#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexxEdit.h"
#include "screens/bases/BForm.h"

#include <QLabel>
#include <array>

// The lines of a branch on its evaluation forms, beside a picture that shows where they are printed.
class TfrmBranchTamsin : public TBForm
{
public:
    TfrmBranchTamsin();

    void Design() override;

    TJexxEdit *tamsinline1 = Own<TJexxEdit>("tamsinline1"), *tamsinline2 = Own<TJexxEdit>("tamsinline2"),
              *tamsinline3 = Own<TJexxEdit>("tamsinline3");
    const std::array<TJexxEdit *, 3> Lines{tamsinline1, tamsinline2, tamsinline3};
    QLabel *imgForm = Own<QLabel>("imgForm"); // a double click resets customised captions
    TJexButton *bOK = Own<TJexButton>("bOK"), *bCancel = Own<TJexButton>("bCancel");

protected:
    void paintEvent(QPaintEvent *event) override; // a frame, and what leads from the picture to the fields
};
