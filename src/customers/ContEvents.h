#pragma once

#include "controls/fields/JexButton.h"
#include "screens/bases/BaseOKCancelForm.h"

#include <QListWidget>
#include <set>

class TStringGrid;

// The events that a contact takes part in: greetings, visits and other occasions that come back.
class TfrmContEventDetail : public TBaseOKCancelForm
{
public:
    TfrmContEventDetail();
    void CreateID(const QString &contactId) { FContactID = contactId; }

    void Design() override;
    void FormShow() override;
    bool ChangesMade() override { return Selected() != FStored; }

    QListWidget *lbSelected = Own<QListWidget>("lbSelected"), *lbAvailable = Own<QListWidget>("lbAvailable");
    QLabel *lblEvent = Own<QLabel>("lblEvent"), *lblFrequency = Own<QLabel>("lblFrequency");

protected:
    bool MayBeSaved() override { return Locked() || Refuse("Someone else is changing this contact's events."); }
    bool Save() override;

private:
    void Load();
    void Move(QListWidget *from, bool all);
    void ShowEvent(const QListWidget *list);
    void EnableCommands();
    std::set<QString> Selected() const; // their ids
    QString FContactID;
    std::set<QString> FStored;
    TMenuItem *FOptions;
};

// The latest sales calls on a contact.
class TfrmContactRecentDates : public TBaseOKCancelForm
{
public:
    TfrmContactRecentDates();
    void CreateID(const QString &contactId) { FContactID = contactId; }

    void Design() override;
    void FormShow() override;

    QLabel *lblHeader = Own<QLabel>("lblHeader");
    TStringGrid *gridDates = Own<TStringGrid>("gridDates");

private:
    QString FContactID;
};
