#include "reports/engine/DbaseFile.h"

#include "foundation/database/Database.h"
#include "foundation/database/Row.h"
#include "foundation/values/TextLib.h"

#include <QDate>
#include <QSet>
#include <QtEndian>
#include <sql.h>
#include <sqlext.h>

namespace
{
constexpr int HeadLength = 32, BlockLength = 512, NameLength = 10, LongestField = 255, LongestNumber = 20;
const QByteArray EndOfMemo("\x1a\x1a");

template <class T> T ReadNumber(const QByteArray &bytes, int at)
{
    return qFromLittleEndian<T>(bytes.constData() + at);
}
template <class T> void WriteNumber(QByteArray &bytes, int at, T value)
{
    qToLittleEndian<T>(value, bytes.data() + at);
}

void Must(bool done, const char *otherwise)
{
    if (!done)
        throw Exception(otherwise);
}

QByteArray Letters(const QString &text) // Latin-1 has no Ł: it is an L there
{
    QByteArray letters;
    for (const QChar letter : text)
        letters += letter.unicode() < 0x100 ? QByteArray(1, letter.toLatin1()) : PlainLetters(letter);
    return letters;
}

bool IsNumber(int type)
{
    for (const int number : {SQL_BIT, SQL_TINYINT, SQL_SMALLINT, SQL_INTEGER, SQL_BIGINT, SQL_DECIMAL, SQL_NUMERIC,
                             SQL_REAL, SQL_FLOAT, SQL_DOUBLE})
        if (type == number)
            return true;
    return false;
}
} // namespace

void CreateDbf(const QString &fileName, const std::vector<DbfField> &fields)
{
    QByteArray header(HeadLength * int(fields.size() + 1), '\0');
    int length = 1; // the mark of deleted records
    QSet<QString> names;
    bool hasMemo = false;
    for (size_t i = 0; i < fields.size(); ++i) {
        const DbfField &field = fields[i];
        const QString name = field.Name.left(NameLength).toUpper();
        if (names.contains(name))
            throw Exception("Two columns would have the name " + name + " in this file.");
        names << name;
        const int at = HeadLength * int(i + 1);
        header.replace(at, name.size(), name.toLatin1());
        header[at + 11] = field.Type;
        header[at + 16] = char(field.Length);
        header[at + 17] = char(field.Type == 'N' ? field.Decimals : 0);
        length += field.Length;
        hasMemo = hasMemo || field.Type == 'M';
    }
    const QDate today = QDate::currentDate();
    header[0] = char(hasMemo ? 0x83 : 3);
    header[1] = char(today.year() - 1900);
    header[2] = char(today.month());
    header[3] = char(today.day());
    WriteNumber<quint16>(header, 8, quint16(header.size() + 1));
    WriteNumber<quint16>(header, 10, quint16(length));
    QFile file(fileName);
    Must(file.open(QFile::WriteOnly) && file.write(header + '\x0d') > 0, "Error Writing Record");
    if (hasMemo) {
        QByteArray first(BlockLength, '\0');
        first[0] = 1; // the next free block
        QFile memo(fileName.chopped(3) + "dbt");
        Must(memo.open(QFile::WriteOnly) && memo.write(first) == BlockLength, "Error Writing Record");
    }
}

TXBase::TXBase(const QString &fileName)
{
    const qsizetype end = fileName.indexOf(".dbf", 0, Qt::CaseInsensitive);
    const QString name = end < 0 ? fileName : fileName.left(end);
    FFile.setFileName(QFile::exists(name + ".dbf") || end < 0 ? name + ".dbf" : fileName);
    Must(FFile.open(QFile::ReadWrite), "Data File Not Open");
    FHeader = FFile.read(HeadLength);
    Must(FHeader.size() == HeadLength, "Error Reading Header Info.");
    FRecords = ReadNumber<qint32>(FHeader, 4);
    FHeaderLength = ReadNumber<quint16>(FHeader, 8);
    for (int i = 0; i < (FHeaderLength - HeadLength - 2) / HeadLength; ++i) {
        const QByteArray field = FFile.read(HeadLength);
        Must(field.size() == HeadLength, "Error Reading Header Info.");
        FFields.push_back({QString::fromLatin1(field.constData(), qstrnlen(field.constData(), NameLength + 1)),
                           field[11], uchar(field[16]), uchar(field[17])});
    }
    FRecord = QByteArray(ReadNumber<quint16>(FHeader, 10), ' ');
    Must(!FRecord.isEmpty(), "Error Reading Header Info.");
    if (const uchar version = uchar(FHeader[0]); version == 0x83 || version == 0x84) {
        FMemo.setFileName(FFile.fileName().chopped(3) + "dbt");
        Must(FMemo.open(QFile::ReadWrite), "Data File Not Open");
    }
    if (FRecords)
        Go(1);
}

void TXBase::Go(int record)
{
    if (record < 1 || record > FRecords)
        return;
    const QByteArray read =
        FFile.seek(FHeaderLength + qint64(record - 1) * FRecord.size()) ? FFile.read(FRecord.size()) : QByteArray();
    Must(read.size() == FRecord.size(), "Error Reading Record");
    FRecord = read;
    FRecno = record;
    FModified = false;
}

void TXBase::AppendBlank()
{
    FRecord.fill(' ');
    FRecno = ++FRecords;
    PostChanges();
    WriteHeader();
}

void TXBase::WriteHeader()
{
    WriteNumber<qint32>(FHeader, 4, FRecords);
    Must(FFile.seek(0) && FFile.write(FHeader) == FHeader.size(), "Error Writing Record");
}

int TXBase::OffsetOf(int number) const
{
    Must(number >= 1 && number <= FieldCount(), "Invalid Field Number");
    int offset = 1;
    for (int i = 1; i < number; ++i)
        offset += Field(i).Length;
    return offset;
}

QString TXBase::FieldByNumber(int number) const
{
    return QString::fromLatin1(FRecord.mid(OffsetOf(number), Field(number).Length)).trimmed();
}

void TXBase::PutFieldByNumber(int number, const QString &text)
{
    const int offset = OffsetOf(number);
    const DbfField &field = Field(number);
    if (field.Type == 'M' && !text.isEmpty() && FMemo.isOpen())
        return PutMemo(number, text);
    QByteArray bytes = Letters(text);
    while (bytes.endsWith(' '))
        bytes.chop(1);
    FRecord.replace(offset, field.Length,
                    field.Type == 'C' ? bytes.leftJustified(field.Length, ' ', true)
                                      : bytes.rightJustified(field.Length, ' ', true));
    FModified = true;
}

// Its text goes to the next free block, whose number stands in the record.
void TXBase::PutMemo(int number, const QString &text)
{
    FMemo.seek(0);
    QByteArray first = FMemo.read(BlockLength);
    Must(first.size() == BlockLength, "Error Reading Header Info.");
    const qint32 block = ReadNumber<qint32>(first, 0);
    const QByteArray bytes = Letters(text) + EndOfMemo;
    Must(FMemo.seek(qint64(block) * BlockLength) && FMemo.write(bytes) == bytes.size(), "Error Writing Record");
    WriteNumber<qint32>(first, 0, block + qint32((bytes.size() + BlockLength - 1) / BlockLength));
    Must(FMemo.seek(0) && FMemo.write(first) == BlockLength, "Error Writing Record");
    const int length = Field(number).Length;
    FRecord.replace(OffsetOf(number), length, QByteArray::number(block).rightJustified(length, ' ', true));
    FModified = true;
}

void TXBase::PostChanges()
{
    Must(FFile.seek(FHeaderLength + qint64(FRecno - 1) * FRecord.size()) && FFile.write(FRecord) == FRecord.size(),
         "Error Writing Record");
    FModified = false;
}

void WriteDbf(TJexDatabase &database, const QString &statement, const QString &fileName)
{
    TRow row(database);
    row.InitializeSQL(statement);
    std::vector<DbfField> fields;
    for (int column = 1; column <= row.ColumnCount(); ++column) {
        const bool number = IsNumber(row.GetColumnType(column));
        // A number has room for its sign and its point, too.
        fields.push_back({row.GetColumnName(column), number ? 'N' : 'C',
                          number ? std::min(row.PadWidth(column) + 2, LongestNumber)
                                 : std::clamp(row.PadWidth(column), 1, LongestField),
                          number ? 2 : 0});
    }
    fields.push_back({"PAD", 'C', 1});
    CreateDbf(fileName, fields);
    TXBase table(fileName);
    while (row.MoveNext()) {
        table.AppendBlank();
        for (int column = 1; column <= row.ColumnCount(); ++column)
            table.PutFieldByNumber(column, row.GetColumnData(column));
        table.PostChanges();
    }
    row.Finish();
}
