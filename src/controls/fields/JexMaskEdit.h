#pragma once

#include "controls/fields/JexLineField.h"

class TMaskedBox;

enum TMaskType { none, SSN, Phone, PhoneExt, MonthYear, MonthDayYear, TimeField, FederalID, PhoneExt5 };

// A text field with an entry mask, one of the usual ones or its own.
class TJexMaskEdit : public TJexLineField
{
public:
    explicit TJexMaskEdit(QWidget *parent = nullptr);

    TMaskType GetMaskType() const { return FMaskType; }
    void SetMaskType(TMaskType type); // with its mask, width and status hint; FederalID keeps the mask
    void SetEditMask(const QString &mask);
    void SetMask(TMaskType type) { SetMaskType(type); }
    void SetMask(const QString &mask) { SetEditMask(mask); }

    QString GetEditText() const; // as shown
    void SetEditText(const QString &text);
    void setLText(const QString &text); // as loaded value
    QString GetLText() const { return FOrigText; }
    QString getsqlval() const;
    QString getpsqlval() const; // for parameters: without quotes, empty when empty
    QString GetSQLText() const override { return getsqlval(); }

    Event OnDblClick; // a right click does the same

    bool CheckChange() const override;
    void ClearChange() override;
    void Clear() override;
    void LoadValue(const QString &text) override { setLText(text); }
    QString RequiredText() const override { return getpsqlval().trimmed(); }
    bool ValidDataValue() const override; // of dates and months
    QString InvalidDataMessage() const override;
    TMaskedBox *Box() const { return FMasked; }

protected:
    void Restore() override { setLText(FOrigText); }
    bool KeyDown(QKeyEvent &key) override;
    bool RightClick(const QPoint &position) override;
    void Exit() override;
    bool eventFilter(QObject *part, QEvent *event) override;

private:
    QString Value() const; // as it is stored
    TMaskedBox *FMasked;
    QString FOrigText;
    TMaskType FMaskType = none;
};
