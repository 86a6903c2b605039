#pragma once

#include <QString>
#include <QStringList>
#include <functional>

// File names and files. "/" parts folders; names from other systems may have "\" too.

bool FileExists(const QString &file);                                   // a file, not a folder
QString JustFileName(const QString &path);                              // without folder and extension
QString ChangeExtension(const QString &path, const QString &extension); // an empty extension removes it
QString AppendToFileName(const QString &path, const QString &text);     // in front of the extension
QString AddBackSlash(const QString &path);                              // trimmed, with a slash at its end
QString RemoveBackSlash(const QString &path);
QString NonExistingFileName(const QString &file); // the name itself, or a free one made from it

QString FileFirstLine(const QString &file);
qint64 GetFileSize(const QString &file);             // 0 when it cannot be read
void CLearROAttr(const QString &file);               // makes a read-only file writable
QStringList FillListOfFiles(const QString &pattern); // "folder/*.RPT": full names, sorted

// Deletes all that is in the folder, except names that begin with "."; false when something remains, which is told.
void DelOldFiles(const QString &folder, const QString &pattern, int days); // changed more days ago

QString FileModifiedDate(const QString &file, bool showWeekDay);                // "01-31-2009 16:05 [ Saturday ]"
QString ApplicationDate(bool showWeekDay);                                      // of this program
QString ReplaceApplicationDate(const QString &text, const QString &searchText); // by the year of that date
