#pragma once

#include "controls/calendars/MonthIndex.h"
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/layout/JexPopupMenu.h"
#include "screens/bases/BaseViewGridForm.h"

// The "Task List": what a user, or everybody, still has to do: on one day, at all, or since when it was due.
class TfrmViewTasks : public TBaseViewGridForm
{
public:
    TfrmViewTasks();

    void Design() override;
    void FormCreate() override;
    void FormShow() override;
    void CalledAgain() override { mnuRefreshClick(); }
    void EnableDisable() override;
    void CheckboxEvent(bool ticked, int column, int row) override;
    void mnuSelectClick() override { OpenItem("HISTORY"); }
    void mnuRefreshClick() override { Search(); }
    void FollowTheDay(QDate before);

    TJexRadioButton *radToday = Own<TJexRadioButton>("radToday"), *radAll = Own<TJexRadioButton>("radAll"),
                    *radPastDue = Own<TJexRadioButton>("radPastDue");
    TJexCheckbox *ckAutoPlanner = Own<TJexCheckbox>("ckAutoPlanner");
    TJexCombo *pdcbUser = Own<TJexCombo>("pdcbUser");
    TMonthIndex *MonthView = Own<TMonthIndex>("MonthView");
    TJexButton *bToday = Own<TJexButton>("bToday");
    TJexPopupMenu *popCommands = Own<TJexPopupMenu>("popCommands");

private:
    void ShowDay(QDate day);
    void ShowBusyDays();
    void ChooseView();
    void Search();
    void OfferCommands();

    QString Cell(const char *column, int row = 0) const;
    std::vector<int> TickedRows() const;
    std::vector<int> ChosenRows() const; // the ticked ones, else the current one
    QStringList KeysOf(const std::vector<int> &rows) const;
    void OpenItem(const QString &formType);
    void Complete();
    void Reschedule();

    QAction *FComplete, *FReschedule, *FEdit, *FSchedule, *FDelete;
    bool FSearching = false;
    QString FShown; // what was chosen to be shown
};

// The days between these that have open tasks or appointments; of one user, or of all for "*".
std::set<QDate> DaysWithItems(QDate from, QDate to, const QString &user);
void ShowSuggestedTasks(const QString &user, QDate day);

// ---- Lists of tasks

QString TaskListProcedure();
// Opens what the current row holds; true when it was saved. A call that the automatic planner proposes becomes its
// report.
bool OpenTask(TJexGridSQL &tasks, const QString &formType);
void DeleteTickedTasks(TJexGridSQL &tasks); // but for those that a placement needs
