#pragma once

#include "foundation/Context.h"

#include <QString>
#include <functional>
#include <optional>

// Local files of a connection, searches on this machine, and a few checks and jobs on the server that screens share.

QString CustomLabelINIFileName();             // the captions that the agency has changed
QString EmptyPathOrPath(const QString &path); // empty for "NONE"

using SearchProgress = std::function<void(const QString &folder)>;
// The folder that holds a file of this name (in any letter case), somewhere below the folder given; else empty.
QString LookForFile(const QString &folder, const QString &fileName, const SearchProgress &progress = {});
// The same on every disk of this machine, the one with the hint path first.
QString SearchAllDrivesForFile(const QString &fileName, const QString &hintPath = {},
                               const SearchProgress &progress = {});

// A file that another program may still be saving; none, after telling so, when it stays locked for two seconds.
std::optional<QByteArray> ReadSavedDocument(const QString &fileName);

// The agency's own proofing report that a configuration key names; empty: the standard one.
QString ReadCustomProofingReportTemplates(const QString &key, const QString &standardReport);

// Start the full-text index when the configuration says so for this occasion: "1" after saving, "2" before searching.
void HistoryStartJob(const QString &trigger);
void ResumeStartJob(const QString &trigger);
void BiographyStartJob(const QString &trigger);

// Whether the user may open a record of this kind ("EM", "CBP", "DV", "CT", "OM", "OA"); if not, the user is told.
bool CheckBranchSecurity(const QString &context, const QString &id);

void CreateWrenlowRegistrationCode(bool employee, const QString &id); // for the web portal
