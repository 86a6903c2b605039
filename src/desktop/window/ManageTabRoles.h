#pragma once

#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QListWidget>

// "Manage Role Tabs": which screens stand on the tabs of each role, and in which order. The administration opens it for
// all roles but the personal one, the workstation setup holds it for that one alone.
class TfrmManageTabRoles : public TBaseOKCancelForm
{
public:
    explicit TfrmManageTabRoles(QWidget *parent = nullptr);
    void PersonalRoleOnly();
    bool Changed() const { return FChanged; }
    void Apply();
    bool Applied() const { return FApplied; } // at least once

    void FormShow() override;
    bool ChangesMade() override { return FChanged; }

    TJexCombo *pdcbRole = Own<TJexCombo>("pdcbRole");
    QListWidget *lbAvailable = Own<QListWidget>("lbAvailable");
    QListWidget *lbSelected = Own<QListWidget>("lbSelected");
    TJexButton *btnAdd = Own<TJexButton>("btnAdd");
    TJexButton *btnRemove = Own<TJexButton>("btnRemove");
    TJexButton *btnMoveUp = Own<TJexButton>("btnMoveUp");
    TJexButton *btnMoveDown = Own<TJexButton>("btnMoveDown");
    TJexButton *btnApply = Own<TJexButton>("btnApply");
    TJexButton *btnCancelChanges = Own<TJexButton>("btnCancelChanges");

protected:
    bool Save() override;

private:
    void ReadScreens();
    void AddScreen();
    void RemoveScreen();
    void Move(int step);
    void SetChanged(bool changed);
    void EnableButtons();

    QStringList FAvailable; // the full set
    bool FChanged = false, FPersonal = false, FApplied = false;
};

// A tab's line of TABROLES as the list shows it, and back.
QString ShownTabLine(const QString &line);
QString StoredTabLine(const QString &shown);
