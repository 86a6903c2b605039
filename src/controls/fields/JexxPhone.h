#pragma once

#include "controls/fields/JexLineField.h"

class TMaskedBox;
class TJexPopupMenu;

// A telephone number. F3 or its menu dials it.
class TJexxPhone : public TJexLineField
{
public:
    explicit TJexxPhone(QWidget *parent = nullptr);

    QString GetEditText() const; // digits alone
    void SetEditText(const QString &text);
    void setLEditText(const QString &text); // as loaded value
    QString GetLEditText() const { return FOrigPhone; }
    virtual void PopUpDialHelper(); // dials

    bool CheckChange() const override { return GetEditText() != FOrigPhone; }
    void ClearChange() override { setLEditText(GetEditText()); }
    void Clear() override { SetEditText({}); }
    void LoadValue(const QString &text) override { setLEditText(text); }
    bool ValidDataValue() const override;
    QString InvalidDataMessage() const override;
    TMaskedBox *Box() const { return FMasked; }

protected:
    TJexxPhone(QWidget *parent, TJexFieldType type, const QString &mask, int width, int statusHint);
    QString RawValue() const override { return GetEditText().trimmed(); }
    void Restore() override { SetEditText(FOrigPhone); }
    bool KeyDown(QKeyEvent &key) override;
    bool RightClick(const QPoint &position) override;
    void Exit() override;

private:
    void Paste();
    TMaskedBox *FMasked;
    QString FOrigPhone;
    TJexPopupMenu *FMenu = nullptr;
};

class TJexxFax : public TJexxPhone
{
public:
    explicit TJexxFax(QWidget *parent = nullptr);
};

// A social security number: all nine digits, or none.
class TJexxSSN : public TJexxPhone
{
public:
    explicit TJexxSSN(QWidget *parent = nullptr);
};
