#pragma once

#include <QByteArray>
#include <QFile>
#include <QString>
#include <functional>
#include <vector>

class TJexDatabase;

// Tables in dBase III files: what label programs and older reports read.

struct DbfField {
    QString Name; // at most 10 characters
    char Type;    // C text, N number, M memo
    int Length, Decimals = 0;
};

// Writes an empty table in place of what was there. Readers of these files overlook the last field.
void CreateDbf(const QString &fileName, const std::vector<DbfField> &fields);

// An open table and its current record.
class TXBase
{
public:
    explicit TXBase(const QString &fileName); // with or without ".dbf"; its first record is current
    int RecordCount() const { return FRecords; }
    int FieldCount() const { return int(FFields.size()); }
    int Recno() const { return FRecno; }
    bool IsBof() const { return FRecno <= 1; }
    bool IsEof() const { return FRecno >= FRecords; }
    const DbfField &Field(int number) const { return FFields[size_t(number - 1)]; } // counted from 1

    void Go(int record);
    void GotoEOF() { Go(FRecords); }
    void AppendBlank();
    QString FieldByNumber(int number) const;
    void PutFieldByNumber(int number, const QString &text);
    bool Deleted() const { return FRecord.startsWith('*'); }
    bool Modified() const { return FModified; }
    void PostChanges();

private:
    int OffsetOf(int number) const;
    void WriteHeader();
    void PutMemo(int number, const QString &text);
    QFile FFile, FMemo;
    std::vector<DbfField> FFields;
    QByteArray FHeader, FRecord;
    int FRecords = 0, FRecno = 0, FHeaderLength = 0;
    bool FModified = false;
};

// The rows of a statement as a table.
void WriteDbf(TJexDatabase &database, const QString &statement, const QString &fileName);
