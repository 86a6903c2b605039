#include "screens/bases/RoundedForm.h"

#include "controls/layout/RoundedWindow.h"

TRoundedForm::TRoundedForm()
{
    setWindowFlags(Qt::Dialog | Qt::FramelessWindowHint);
    SetPosition(TPosition::ScreenCenter);
}

void TRoundedForm::resizeEvent(QResizeEvent *event)
{
    TBForm::resizeEvent(event);
    CutRounded(*this);
}

void TRoundedForm::paintEvent(QPaintEvent *)
{
    PaintRounded(*this, true);
}
