#pragma once

#include "controls/fields/JexPanel.h"

#include <QDate>

class TJexDateEdit;

// The date field.
class TJexxDate : public TJexPanel
{
public:
    explicit TJexxDate(QWidget *parent = nullptr);

    QDate GetDate() const; // null unless the box holds a valid date
    void SetDate(QDate date);
    void LoadDate(QDate date);   // as loaded value
    QString GetEditText() const; // "/  /" when empty
    void SetEditText(const QString &text);
    void setLEditText(const QString &text); // as loaded value; also MMDDYY. Raises EConvertError for what is no date
    QString GetLEditText() const;
    void SelectToday(int dayOffset = 0);
    QString GetSQLText() const override;
    QString GetParamSQLText() const; // without quotes, empty when empty

    void SetOnDateChange(Event change);
    KeyEvent A_OnKeyDown;

    bool CheckChange() const override;
    void ClearChange() override;
    void Clear() override;
    void LoadValue(const QString &text) override { setLEditText(text); }
    void LoadNoRecord() override;
    void SetTodayWhenNew(bool today) { FTodayWhenNew = today; } // a new record begins with today's date
    QString RequiredText() const override { return GetParamSQLText(); }
    bool ValidDataValue() const override;
    QString InvalidDataMessage() const override;
    void SetRequired(bool required) override;
    TJexDateEdit *Box() const { return FBox; }

protected:
    void Restore() override;
    bool KeyDown(QKeyEvent &key) override;
    bool RightClick(const QPoint &position) override;
    void Enter() override;
    void Exit() override;

private:
    TJexDateEdit *FBox;
    QDate FOrigDate;
    bool FTodayWhenNew = false;
};
