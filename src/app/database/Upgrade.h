#pragma once

#include "app/database/ColumnTypes.h"
#include "app/database/Scripts.h"

#include <QDir>
#include <QHash>
#include <QRegularExpression>
#include <QSet>
#include <QString>
#include <functional>

class TJexDatabase;

// Brings a database up to date with the folder "database": new ones are made, older ones gain what they lack and lose
// nothing. A script that was applied before and has not changed since is skipped; one that fails leaves no trace, so
// the upgrade can be run again.
class Upgrade
{
public:
    using Progress = std::function<void(const QString &stage, int done, int all)>;

    Upgrade(TJexDatabase &database, const QString &root, Progress progress)
        : FDatabase(database), FRoot(root), FProgress(std::move(progress))
    {
    }

    // Everything but the logins. The sample is only loaded into a database without employees and customers. A new
    // database can take all rows of another one, on whatever server that is.
    void Run(bool withSample, TJexDatabase *copied = nullptr);
    // An agency's own reports: scripts with their procedures and their rows of CFG_Reports, and a template for each.
    void RunOwnReports(const QString &folder);
    bool SampleLeftOut() const { return FSampleLeftOut; }
    bool ReadersWait() const { return FReadersWait; } // for writers: colleagues were connected
    int Applied() const { return FApplied; }

private:
    void LetReadersPass();
    void LetThisBuildIn();
    void ReadState();
    bool HasOwnTables() const;
    void ApplyFolder(const QString &folder, const QString &stage);
    void ApplySample();
    void ApplyReportTemplates(const QDir &folder, const QString &which);
    void Apply(const Script &script);
    void Remember(const Script &script);    // as applied
    void ApplyAgain(const QString &folder); // whatever was applied of it before
    void DropFormerObjects();
    bool DropUnused(const QString &name);
    QHash<QString, QString> NewTypes(const Script &table) const; // of columns that the script has otherwise
    void BringColumnsUpToDate(const Script &table);
    void DropFullTextIndex(const QString &table);
    void EachForeignKey(const std::function<void(const Script &, const QRegularExpressionMatch &)> &action) const;
    void CopyRows(TJexDatabase &from);
    void ReleaseForeignKeys();
    void DropForeignKey(const Script &table, const QRegularExpressionMatch &key);
    void AddMissingForeignKeys();

    TJexDatabase &FDatabase;
    QString FRoot;
    Progress FProgress;
    QHash<QString, QString> FDigests;               // of the scripts applied before
    QSet<QString> FScripts;                         // of this version, in lower case
    QHash<QString, QHash<QString, Column>> FTables; // as they are in the database; names in lower case
    int FApplied = 0;
    bool FSampleLeftOut = false, FReadersWait = false;
};
