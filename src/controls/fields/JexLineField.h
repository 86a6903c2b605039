#pragma once

#include "controls/fields/JexPanel.h"

class QLineEdit;

// What the fields with one line of text have in common: texts, numbers, addresses, telephone numbers. Escape brings the
// loaded value back; a right click opens the menu of text boxes.
class TJexLineField : public TJexPanel
{
public:
    void SetMaxLength(int length); // 0: no limit
    int MaxLength() const;
    void SetAlignment(Qt::Alignment alignment);
    QLineEdit *Box() const { return FBox; }
    Event A_OnChange;
    KeyEvent A_OnKeyDown;

protected:
    TJexLineField(TJexFieldType type, QWidget *parent, int width, QLineEdit *box = nullptr);
    virtual void TextChanged();
    void ShowStored(const QString &text); // whole, also when it is longer than what is entered today
    void Restore() override = 0;
    bool MayJump() const override;
    bool KeyDown(QKeyEvent &key) override;
    bool RightClick(const QPoint &position) override;
    QLineEdit *FBox;

private:
    int FLength = 0; // by the design
};
