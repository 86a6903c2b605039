#pragma once

#include "platform/Exception.h"

#include <QStringList>
#include <functional>
#include <map>
#include <vector>

// The word processor, as the program uses it: to edit a document of ours, and to turn one kind of document into
// another.

bool CheckWord(); // there is one

// Opens a document and returns at once; `closed` is called when it has been closed again (TLentDocument takes care of
// the file). The word processor runs beside one that the user may have open already. Raises EAppExec when it can't be
// started. One that was installed without windows lends none: then our own editor opens the document.
void EditWithWordProcessor(const QString &file, std::function<void()> closed);

// Writes a copy of another kind ("rtf", "pdf", "docx") into a folder and answers its name; empty when that failed. How
// to write it may follow a colon, in the word processor's own words.
QString ConvertDocument(const QString &file, const QString &kind, const QString &folder);

// Documents made from templates, all of them in one run: the word processor takes longer to start than to write fifty
// letters. Fields are written $$$Name$$$, or as fields of the word processor with that name (REF, MERGEFIELD,
// DOCVARIABLE).
struct TLetter {
    QString Template;                  // stays as it is
    std::map<QString, QString> Values; // by names in lower case
    QStringList Appended = {};         // further documents, each on a new page
    QStringList Files = {};            // where it is written: .rtf, .docx, .pdf or .txt
    QStringList Missing = {};          // afterwards: fields without a value, which stay in the text
    QString Key = {};                  // whose it is, for the caller
};
class EWordProcessor : public Exception
{
    using Exception::Exception;
};
void WriteLetters(std::vector<TLetter> &letters); // all, or EWordProcessor tells which one failed
