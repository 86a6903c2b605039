#pragma once

#include <QComboBox>

// The box of a drop-down field, drawn like the other boxes. The wheel scrolls the screen, not the value.
class TJexComboControl : public QComboBox
{
public:
    explicit TJexComboControl(QWidget *field);
    int DropDownWidth = -1; // -1: as wide as the items need, 0: as the box; never more than a third of the screen

    void showPopup() override;
    void wheelEvent(QWheelEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent *event) override;
};
