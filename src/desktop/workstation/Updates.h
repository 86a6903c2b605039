#pragma once

#include <QString>

class Tfrmlogstatus;
class TJexDatabase;

// A workstation keeps itself at the build that its database asks for: the new program lies in the database, is copied
// from there while the user works, and is installed when it is required.

// True: the caller ends the program, because an update is being installed or this build may not work with the database.
bool UpdateKorvel(bool atLogin, Tfrmlogstatus *progress, TJexDatabase &database);
void CancelUpdateDownload(); // unless the update is required; there is no further one in this run

// On a terminal server: another session is installing an update of this build.
bool SomeoneIsUpdatingCitrix();
void ShowSomeoneIsUpdating(); // by the updater, which stays when this program ends

// ---- For the tests and the administration of updates

// What the database says of builds. Builds are compared as texts: "28-S8".
struct BuildRange {
    QString Least, Most;
    QString Running;
    bool IsBelow() const { return Running < Least; }
    bool IsAbove() const { return Running > Most; }
    QString WrongProgram() const; // the message for a database of another edition; empty when it is the right one
    QString TooOld() const;
    QString TooNew() const;
};
BuildRange ReadBuildRange(TJexDatabase &database);

// The package in a folder is what was stored in the database. If not, it is deleted and the user told.
bool VerifyMD5(const QString &file, TJexDatabase &database);

// The program that installs packages: "upd", beside this one. Tests name another.
QString Updater();
inline QString OtherUpdater;
