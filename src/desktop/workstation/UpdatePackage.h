#pragma once

#include <QList>
#include <QStringList>
#include <functional>
#include <optional>

class TJexDatabase;

// A new build as it comes from the maker's server: the program, database scripts and report templates, with a list of
// their digests. The administrator stores it in the database, from which the workstations take it, and applies its
// scripts.
struct UpdatePackage {
    struct File {
        QString Name, Md5;
    };
    QString Build;         // "28-T0"
    QString RequiredBuild; // the lowest build that may take it
    QList<File> Files;
    QString Folder; // where they are, with a slash at its end

    // From the list "files28.ini". Raises Exception when it names no build, or a file that may not be in a package.
    static UpdatePackage Read(const QString &listFile);
    QString PreCheckScript() const; // "P....SQL", or empty
    QString FirstDamaged() const;   // the first file that is missing or not as the list says
};

using UpdateStatus = std::function<void(const QString &text)>;

// --- The maker's server (configuration keys below Korvel\Updates). It has a site of its own for early releases.
void FetchFromUpdateServer(const QString &path, const QString &toFile, TJexDatabase &database, bool earlyRelease);
// A package that is newer than this program, for users who may update. Raises EFtp when the server doesn't answer.
std::optional<UpdatePackage> FindUpdate(TJexDatabase &database, bool earlyRelease);
void FetchUpdate(const UpdatePackage &package, TJexDatabase &database, bool earlyRelease, const UpdateStatus &status);
QString Md5ForToday(); // opens the site of early releases to the administration, for a day

// --- The database
// Checks the files, runs the pre-check and stores all of them, or nothing. False, after telling, when something is
// wrong.
bool UploadPackage(const UpdatePackage &package, TJexDatabase &database, const UpdateStatus &status);
bool IsStored(const UpdatePackage &package, TJexDatabase &database);
QString StoredName(const QString &file, const QString &build);
QStringList StoredBuilds(TJexDatabase &database);
QString NewestStoredBuild(TJexDatabase &database); // whose scripts are there; empty: none
void DeleteStoredBuild(const QString &build, TJexDatabase &database);

// Runs the scripts of the newest build in their order, up to the first that fails. False when one did: the log's file
// is told.
bool ApplyScripts(TJexDatabase &database, const UpdateStatus &status);
// A script proves its success by an answer of its own; without it, or with an error, it has failed.
bool RunScriptWithResults(const QString &script, TJexDatabase &database, const UpdateStatus &status);
