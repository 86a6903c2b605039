#pragma once

#include <QString>
#include <vector>

class QLabel;
class TForm;

// The table of all screens, read at login: their titles, the names of their record locks, and the order in which a new
// record walks through them.
class TScreenSequence
{
public:
    void ReadScreenIDs();

    QString GetScreenCaption(const QString &screenId) const; // empty for a screen that is not listed
    QString GetFormName(const QString &screenId) const;
    // Gives a listed screen its caption and its id label.
    void SetHelpContext(const QString &screenId, QLabel *idLabel, TForm *form = nullptr) const;

    // The next and the previous step of the wizard that a screen belongs to; empty when there is none.
    QString NextDirectedAddScreen(const QString &screenId) const { return Neighbour(screenId, +1); }
    QString PreviousDirectedAddScreen(const QString &screenId) const { return Neighbour(screenId, -1); }

private:
    struct Screen {
        QString ScreenID, Description, FormName;
        int ContextID, Position;
        bool Required; // a step of the wizard
    };
    const Screen *Find(const QString &screenId) const;
    QString Neighbour(const QString &screenId, int step) const;
    std::vector<Screen> FScreens;
};

extern TScreenSequence ScreenInfo;

// Removes an employee whose wizard was cancelled.
void DeleteALLDirectedADD(const QString &employeeId);
