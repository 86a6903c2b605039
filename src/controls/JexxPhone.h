#pragma once

#include "controls/JexPanel.h"

class TMaskedBox;
class TJexPopupMenu;

// A telephone number. F3 or its menu dials it; pasted numbers lose everything but their digits.
class TJexxPhone : public TJexPanel
{
public:
    explicit TJexxPhone(QWidget *parent = nullptr);

    QString GetEditText() const; // digits alone
    void SetEditText(const QString &text);
    void setLEditText(const QString &text); // as loaded value
    QString GetLEditText() const { return FOrigPhone; }
    virtual void PopUpDialHelper(); // dials
    KeyEvent A_OnKeyDown;
    Event A_OnChange;
    void SetKeyType(const QString &type) { FKeyType = type.trimmed(); }
    QString KeyType() const { return FKeyType; }

    bool CheckChange() const override { return GetEditText() != FOrigPhone; }
    void ClearChange() override { setLEditText(GetEditText()); }
    void Clear() override { SetEditText({}); }
    void LoadValue(const QString &text) override { setLEditText(text); }
    void SetBoxIsReadOnly(bool readOnly) override;
    TMaskedBox *Box() const { return FBox; }

protected:
    TJexxPhone(QWidget *parent, TJexFieldType type, const QString &mask, int width, int statusHint);
    QString RawValue() const override { return GetEditText().trimmed(); }
    bool KeyDown(QKeyEvent &key) override;
    bool RightClick(const QPoint &position) override;
    void Exit() override;

private:
    void Paste();
    TMaskedBox *FBox;
    QString FOrigPhone, FKeyType;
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
