#pragma once

#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"

class TBaseForm;
class TMenuItem;
class TTabSheet;

// The page of an order that lists its assignments. Changes can be made to all ticked ones at once.
class TOrderAssignments
{
public:
    TOrderAssignments(TBaseForm &order, TTabSheet *page);
    void SetOrder(const QString &orderId) { FOrderID = orderId; }
    void Refresh();
    std::function<QString()> PurchaseOrder; // the order's

    TJexGridSQL *gridAssignments;
    TMenuItem *UpdatesMenu; // "Multiple Assignment Updates"

private:
    struct Update {
        const char *Caption;
        void (TOrderAssignments::*Run)();
        bool InLeftMenu = true;
    };
    static const Update Updates[];
    void MakeMenus();
    void EnableUpdates();
    void Tick(const QString &column); // where it says "Yes"
    void Untick();
    enum Rows { Active, SoftBooked };
    QStringList Ticked(Rows rows) const;              // the assignments of the ticked rows of a kind
    QStringList Chosen(Rows rows) const;              // those of them that are still so
    bool AnyOf(const QStringList &assignments) const; // else the user is told what is missing
    bool EndsAreMeant(const QString &end, const QStringList &assignments) const;
    // As they stand in the list. False when nothing was done.
    bool ActOn(const QStringList &assignments, const std::function<void()> &deed);
    bool Write(const QString &changes, const QStringList &assignments);

    void DeleteSoftBooked();
    QString Doubts(const QStringList &assignments) const; // what an offer would be refused for now
    void ConvertSoftBooked();
    void ChangeRates();
    void End();
    void ChangeEstimatedEnds();
    void ChangePONumbers();

    TBaseForm &FOrder;
    QString FOrderID;
    TJexPopupMenu *FMenu;
};
