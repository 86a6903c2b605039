#pragma once

#include "controls/fields/JexCombo.h"

class TJexHoverLabel;

// The general-ledger account of a posting. While the posting's default account applies, the field shows that as a link
// and has no value (NULL); a click on it, or a lookup, chooses another account.
class TJexGLAccountCombo : public TJexCombo
{
public:
    explicit TJexGLAccountCombo(QWidget *parent = nullptr);

    QString PostingID() const { return FPostingID; }
    void SetPostingID(const QString &posting);
    void LookupDefault(); // reads the default again: it may have changed
    bool IsDefault() const;
    QString GetDefaultCode() const;
    QString DefaultText() const;
    TJexHoverLabel *DefaultLabel() const { return FDefaultLabel; }
    QString GetAccount() const; // the number, or "NULL"

    void FillCombo() override;
    QString GetSQLText() const override { return GetAccount(); }
    QString RequiredText() const override { return QStringLiteral("default"); } // there always is an account
    void SetItemIndex(int index) override;
    void SetOnLookup(Event lookup) override;
    void SetEn(bool enabled) override;
    void Loaded() override;
    void LoadLookupSelection() override { DefaultLabelClick(); }

protected:
    bool KeyDown(QKeyEvent &key) override;

private:
    void ShowDefault();
    void DefaultLabelClick();
    TJexHoverLabel *FDefaultLabel;
    QString FPostingID;
};
