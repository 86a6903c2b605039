#pragma once

#include "screens/dialogs/AskFile.h"

// How a service wants the lines of its files.
struct TFileFormat {
    QChar Separator = u'\t';
    enum { WhereNeeded, Always, Never } Quotes = Never;
    bool QuotesEmpty = false;
    bool FixedPlaces = false; // a letter is a byte
};

// Writes the rows of a statement into a file and answers how many there were; without any there is no file. What the
// statement notes as sent stays so only when the whole file is there.
int ExportRows(const QString &statement, const QString &fileName, const TFileFormat &format = {});
int RowsToExport(const QString &statement); // how many it would be; leaves nothing behind

// Collecting a year of checks takes as long as it takes.
class TLongQueries
{
public:
    TLongQueries();
    ~TLongQueries();
    TLongQueries(const TLongQueries &) = delete;
    TLongQueries &operator=(const TLongQueries &) = delete;

private:
    const unsigned FBefore;
};
