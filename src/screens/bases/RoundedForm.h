#pragma once

#include "screens/bases/BForm.h"

// A small green window without a frame, with round corners: for what comes up by itself.
class TRoundedForm : public TBForm
{
public:
    TRoundedForm();

protected:
    void resizeEvent(QResizeEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
};
