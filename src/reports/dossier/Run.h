#pragma once

#include "reports/dossier/Dossier.h"
#include "screens/register/ScreenRegister.h"

#include <QSet>

// A dossier that somebody has asked for: of which record, and what is to stand in it.
class DossierRun : public TDossier
{
public:
    using TDossier::TDossier;
    QString Key, SecondKey;
    QSet<QString> Chosen;                 // captions of the ticked boxes
    QStringList Evaluations;              // assignments whose forms are printed ...
    QList<std::pair<QString, int>> Forms; // ... and those that were, with their last page

    bool Wants(const QString &choice) const { return Chosen.contains(choice); }
    // The record to which this one belongs.
    QString Owner(const char *column, const char *table, const char *key, const char *secondKey = nullptr);
};

// What can be printed by the name of its screen. Only what has choices of its own has a dialog of its own.
struct DossierKind {
    struct Choice {
        const char *Caption;
        const char *Count = ""; // a statement; a box with nothing behind it is disabled
        bool Ticked = false;
    };
    const char *Screen; // "frmEmployeeMaster"
    TLoader Of;         // who may open this for the record may print it
    const char *Name;   // "Employee Master"
    const char *Title;
    void (*Print)(DossierRun &run);
    const char *Table = "", *Key = ""; // where the record must be; else message Missing
    int Missing = 0;
    const char *Dialog = "", *Caption = "", *Preview = ""; // the preview's caption, before the key
    std::vector<Choice> Choices = {};
    bool TitlesItself = false;
};
bool MayPrint(const DossierKind::Choice &choice); // else nothing would come of it
const DossierKind *FindDossier(const QString &screen);

// The numbered messages of error.dat. An unknown one is told as such: it never stops the caller.
struct DossierMessage {
    QString Text;
    QChar Type;
};
DossierMessage GetMessage(int number);
void Message_NED(int number);
