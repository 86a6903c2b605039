#pragma once

#include <QString>
#include <functional>

class TJexDatabase;

// Every workstation keeps copies of code lists, templates and report files in the connection's local folder. The login
// renews them.

struct SynchronizeOptions {
    QString ServerDate;      // as the login has read it
    QString DatabaseVersion; // of its build
    QString Build;           // of this program
    bool HidingDOTs = false;
};
using SynchronizeProgress = std::function<void(const QString &status, int percent)>;

void SynchronizeWorkstation(TJexDatabase &database, const SynchronizeOptions &options,
                            const SynchronizeProgress &progress);

// Writes a file that the database keeps into the folder. An older copy stays until the new one is whole.
enum TBlobToFileMode {
    fmConfigFile,                     // chosen by its extension
    fmWorkstationFileInvoiceTemplate, // by its name, among the invoicing templates
    fmWorkstationFile                 // by its name
};
void SynchronizeExecuteBlobToFile(TJexDatabase &database, const QString &extension, const QString &folder,
                                  TBlobToFileMode mode, const QString &fileName);

void SetUpReportStuff(TJexDatabase &database); // the report files that are shipped with the program
// The agency's own proofing report that a configuration key names; empty: the standard one.
QString ReadCustomProofingReportTemplates(const QString &key, const QString &standardReport);

// One section of the drop-down codes as the lines of a code file: "code - description", finer levels indented by tabs.
QStringList CodeFileLines(const QStringList &ioCodes, const QString &section);
