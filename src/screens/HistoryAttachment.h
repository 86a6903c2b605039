#pragma once

#include <QString>

class TJexDatabase;

// The one file that a history entry can carry: a document, or a resume.
void StoreHistoryAttachment(const QString &historyId, const QString &file, bool isResume, TJexDatabase &database);
void FetchHistoryAttachment(const QString &historyId, const QString &file, TJexDatabase &database);
void DeleteHistoryAttachment(const QString &historyId, TJexDatabase &database);
