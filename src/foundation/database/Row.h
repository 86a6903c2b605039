#pragma once

#include "foundation/Messages.h"
#include "foundation/database/GridColumn.h"
#include "platform/forms/Messages.h"

#include <QByteArray>
#include <QStringList>
#include <functional>
#include <optional>
#include <vector>

class TJexDatabase;

// One statement and its rows, read forward:
//
//     TRow row(*db1);
//     row.InitializeSQL("SELECT Code, Description FROM IO_Skill");
//     while (row.MoveNext())
//         Use(row.GetColumnData(1), row.GetColumnData(2));
//     row.Finish();
//
// While it lives the screen repaints, but no click can start another statement. Columns count from 1. Dates come as the
// program shows them, amounts as the server writes them.
class TRow
{
public:
    // Raises EAbort when the connection was never made; the number then names the caller.
    explicit TRow(TJexDatabase &database, int callerId = 0);
    ~TRow();
    TRow(const TRow &) = delete;
    TRow &operator=(const TRow &) = delete;

    // For a long list: its first rows can be read while the server still finds the others.
    void ReadEarly();

    int InitializeSQL(const QString &statement);      // the driver's return code: 0, 1 or 100 for no data
    bool InitializeSQLBool(const QString &statement); // false: it failed with nothing worth raising
    bool ExecuteSQLCommand(const QString &statement, TMessageList &errors); // true when there were errors
    bool GetProcedureDef(const QString &procedure);                         // the rows describe its parameters

    bool MoveNext();
    bool MoreResults(TMessageList *errors = nullptr); // the next result of the same statement
    // Reads all that is left: errors come up that lie behind the rows read so far. Statements that change something
    // must end with it.
    void Finish(TMessageList *errors = nullptr);

    int ColumnCount() const { return int(FColumns.size()); }
    bool EmptyResult() const { return FEmptyResult; }
    QString GetColumnName(int column) const;
    int GetColumnType(int column) const;         // the driver's number for the SQL type
    bool IsMoney(int column) const;              // of SQL Server's type for amounts
    std::vector<TResultColumn> Describe() const; // all columns
    QString GetColumnData(int column) const;     // without blanks at the right
    QStringList GetColumnsData() const;          // of all columns, in the same way
    QString GetColumnDataWithSpacing(int column) const;
    QString GetColumnDataPad(int column) const; // as wide as the column
    bool IsNull(int column) const;
    QByteArray GetColumnBlob(int column) const; // of binary columns
    int PadWidth(int column) const;             // the column's size or, if longer, its name
    long long GetRowCount() const;              // affected rows; -1 when the driver has none

    void *Handle() const { return FHandle; } // to bind parameters to
    void Cancel() { FCanceled = true; }      // from a handler that runs meanwhile: the statement ends with EUserAbort

private:
    struct Column {
        QString Name;
        short Type = 0;
        int Precision = 0, Scale = 0;
        int Read = 0;      // how its value is read
        size_t Offset = 0; // where it stands in the buffer
        size_t Bytes = 0;  // 0: not in the buffer, fetched by itself
        bool Null = false; // of a value fetched by itself
        bool Cut = false;  // it did not fit into the buffer
        QString Data;
        QByteArray Blob;
    };
    int Execute(const QString &statement);
    bool ProcessResult(int code);
    void Check(int code, TMessageList *errors = nullptr);
    void DefineColumns();
    void Bind();
    void ReadRow();
    void ReadLong(int number, Column &column);
    void IncTick();
    int Await(const std::function<int()> &call);
    void CheckCanceled() const;

    TJexDatabase &FDatabase;
    std::optional<StatementRunning> FRunning;
    void *FHandle = nullptr;
    bool FCanceled = false, FEmptyResult = false, FOpen = false;
    int FTick = 0;
    std::vector<Column> FColumns;
    std::vector<char> FBuffer; // one row as the driver writes it
};
