#pragma once

#include "controls/fields/JexPanel.h"
#include "foundation/values/DateTime.h"

class TJexPopupMenu;
class TMaskedBox;

// The field for a date with a time of day: two boxes, each with a menu of quick choices. Without its date part it is a
// field for a time alone.
class TJexDateTime : public TJexPanel
{
public:
    explicit TJexDateTime(QWidget *parent = nullptr);

    QString GetDateTime() const; // "12/25/2026 08:30 AM"
    void SetDateTime(const QString &text);
    void SetLDateAndTime(const QString &text); // as loaded value
    QString GetLDateTime() const { return FOrigValue; }
    QDate GetDate() const; // raises EConvertError when the box holds none
    void SetDate(QDate date);
    QTime GetTime() const; // the same
    void SetTime(QTime time);
    bool NoDate() const;
    QString GetDateText() const; // digits alone
    QString GetTimeText() const;
    QString Getsqlval() const;
    QString Getpsqlval() const; // for parameters: without quotes, empty when empty
    QString GetSQLText() const override { return Getsqlval(); }

    bool GetEnableDateField() const { return FEnableDateField; }
    void SetEnableDateField(bool enabled);
    void HideDate(); // a field for a time alone
    void FocusDate();
    void FocusTime();
    Event OnDateFieldExit, OnDateChange;

    bool CheckChange() const override;
    void ClearChange() override { SetLDateAndTime(GetDateTime()); }
    void Clear() override { SetDateTime({}); }
    void LoadValue(const QString &text) override { SetLDateAndTime(text); }
    bool ValidDataValue() const override { return InvalidDataMessage().isEmpty(); }
    QString InvalidDataMessage() const override;
    QString RequiredText() const override;
    void SetBoxIsReadOnly(bool readOnly) override;
    void SetEditControlWidth(int) override {} // as wide as its two boxes
    void SetFocus() override;
    TMaskedBox *DateBox() const { return edtDate; }
    TMaskedBox *TimeBox() const { return edtTime; }

protected:
    QString HintText() const override;
    void Restore() override;
    bool KeyDown(QKeyEvent &key) override;
    bool RightClick(const QPoint &position) override;
    bool eventFilter(QObject *part, QEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void changeEvent(QEvent *event) override;

private:
    TJexPopupMenu *DateMenu();
    TJexPopupMenu *TimeMenu();
    void ShowCalendar();
    void GotoTime(const QString &time);
    void ShowValue(const DateTime &value);
    void SizeBoxes();
    bool LeaveDate();
    bool LeaveTime();

    TMaskedBox *edtDate = nullptr, *edtTime = nullptr;
    TJexPopupMenu *FDatePopup = nullptr, *FTimePopup = nullptr;
    QString FOrigValue, FBoxWhenEntered;
    bool FEnableDateField = true;
    bool FRefuses = false; // while a box is checked that the user leaves
};

// The times that every time menu offers, as configured ("8:00 AM,*8:30 AM"; the starred one is the default), set at
// login.
extern QString TimeConfigKey;
extern QString DefaultTime;
QStringList PresetTimes(); // also sets DefaultTime
