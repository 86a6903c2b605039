#pragma once

#include <QString>
#include <functional>

class QWidget;

// How a service wants the lines of its files.
struct TFileFormat {
    QChar Separator = u'\t';
    enum { WhereNeeded, Always, Never } Quotes = Never;
    bool QuotesEmpty = false;
};

// Writes the rows of a statement into a file and answers how many there were; without any there is no file. What the
// statement notes as sent stays so only when the whole file is there.
int ExportRows(const QString &statement, const QString &fileName, const TFileFormat &format = {});
// Are there any rows? Leaves nothing behind.
bool AnythingToExport(const QString &statement);

// Asks for the name of a file to write; empty when the user gives up. The kind is a filter: "Text files (*.txt)".
QString AskExportFile(QWidget *parent, const QString &title, const QString &kind, const QString &proposed = {});
// Tests answer here.
extern std::function<QString(const QString &title, const QString &proposed)> ExportFileHook;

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
