#pragma once

#include "controls/fields/JexLineField.h"

#include <QPointer>

class QLabel;

// The single-line text field.
class TJexxEdit : public TJexLineField
{
public:
    explicit TJexxEdit(QWidget *parent = nullptr);

    QString GetEditText() const; // trimmed: the value that everybody reads
    virtual void SetEditText(const QString &text);
    void setLEditText(const QString &text); // as loaded value
    QString GetLEditText() const { return FOrigText; }
    QString GetSQLText() const override;
    void SelectInitialValue(const QString &where = {}); // loads its column of its table
    QString GetParamSQLText() const; // for parameters: apostrophes doubled, no quotes around it, empty when empty

    void SetPassword(bool password);
    bool FRightButton = false; // a right click looks up

    bool CheckChange() const override { return GetEditText() != FOrigText; }
    void ClearChange() override { setLEditText(GetEditText()); }
    void Clear() override { SetEditText({}); }
    void LoadValue(const QString &text) override { setLEditText(text); }
    QString RequiredText() const override { return GetEditText(); }
    void Loaded() override;

protected:
    void Restore() override { SetEditText(FOrigText); }
    bool KeyDown(QKeyEvent &key) override;
    bool RightClick(const QPoint &position) override;
    QString HintText() const override;

private:
    QString FOrigText;
};

extern QString CurrentUserID; // the user who is logged on

// A text field that holds the key of a record of another table. Leaving it checks that the record exists and that the
// user may see it, and shows its description beside the field.
class TJexxEditKey : public TJexxEdit
{
public:
    explicit TJexxEditKey(QWidget *parent = nullptr) : TJexxEdit(parent) {}

    QString ValidationErrorMessage;    // shown when there is no such record, in place of the usual words
    QString InvalidKeyMessage() const; // "This Contact identifier is not valid. ..."
    void SetDisplayLabel(QLabel *label);
    QString KeyDescription() const { return FKeyDescription; }

    bool IsValidKey(); // there is such a record and the user may see it; an empty field is valid
    bool CheckValidKey() { return IsValidKey(); }
    bool IsOfClosedBranch() const { return FSecurity.Refused; } // that is why it wasn't valid
    bool FailedSecurity(); // asks, and leaves the details of the last refusal as they were
    void LoadValue(const QString &text) override;

protected:
    void Enter() override;
    void ExitWork() override;

private:
    struct Violation {
        QString Context, Key, Answer;
        bool Refused = false;
    };
    bool FoundByNumber();
    bool FoundByName();
    void Refuse();
    QPointer<QLabel> FDisplayLabel;
    QString FOriginalKey, FKeyDescription;
    Violation FSecurity;
};
