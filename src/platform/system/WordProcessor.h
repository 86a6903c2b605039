#pragma once

#include <QString>

// The word processor, as the program uses it: to edit a document of ours, and to turn one kind of document into
// another.

bool CheckWord(); // there is one

// Opens a document and returns when the word processor has been closed again; the screens stay alive meanwhile. It runs
// beside one that the user may have open already. Raises EAppExec when it can't be started.
void EditWithWordProcessor(const QString &file);

// Writes a copy of another kind ("rtf", "pdf", "docx") into a folder and answers its name; empty when that failed. How to
// write it may follow a colon, in the word processor's own words.
QString ConvertDocument(const QString &file, const QString &kind, const QString &folder);
