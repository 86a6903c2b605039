#pragma once

#include "controls/fields/EditMask.h"

#include <QDate>
#include <functional>

class TJexPopupMenu;

// The box of date fields: masked entry, a calendar with F2, and a menu of quick dates. It takes dates written in any
// usual way and shows them in one.
class TJexDateEdit : public TMaskedBox
{
public:
    explicit TJexDateEdit(QWidget *parent = nullptr); // shows today

    QDate GetDate() const; // null for none
    void SetDate(QDate date);
    void Clear();
    bool NoDate() const { return IsBlank(); }
    bool ValidDataValue() const;
    QString InvalidDataMessage() const;
    bool AllowBlank = true;
    bool IsPast = false;                // "65" is 1965 then, and no day after today is taken
    std::function<void()> OnDateChange; // another date than the last one
    virtual void DateChange();

    void PopupDateHelper(); // the calendar
    void GotoToday();
    void GotoTomorrow();
    void NextMonday();
    void GotoYesterday();
    void ClearField();
    void ShowMenu(const QPoint &position);

    // The steps of entering and leaving. False: the text is no date; the user has been told and stays.
    void EnterBox();
    bool LeaveBox();

protected:
    // A box outside of a date field does for itself what the field does otherwise.
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void contextMenuEvent(QContextMenuEvent *event) override;

private:
    bool InField() const; // a date field handles focus and keys
    bool MayChange() const;
    bool IsTooLate() const;
    void ShowDate(QDate date);
    void Goto(QDate date);

    TJexPopupMenu *FMenu = nullptr;
    QDate FLastDate, FLastValidDate;
    bool FTells = false;
};

// What "Next Monday" means: the coming one, but from a Sunday or a Monday the one of the week after.
QDate MondayAfter(QDate day);
