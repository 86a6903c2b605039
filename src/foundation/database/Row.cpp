#include "foundation/database/Row.h"

#include "foundation/database/Database.h"
#include "foundation/database/DriverThread.h"
#include "foundation/database/Odbc.h"
#include "foundation/services/Logs.h"
#include "foundation/values/Formats.h"
#include "foundation/values/TextLib.h"

#include <QElapsedTimer>
#include <algorithm>
#include <cstring>

namespace
{
constexpr int StepsBetweenMessages = 50;

enum Reading { AsText, AsNumber, AsMoment, AsTime, AsLongText, AsBytes };

// Longer columns are fetched by themselves, in pieces.
constexpr int LongestInBuffer = 8000;

Reading ReadingOf(int type, SQLULEN size)
{
    switch (OlderTypeNumber(type)) {
    case SQL_DATE:
    case SQL_TIMESTAMP:
        return AsMoment;
    case SQL_TIME:
        return AsTime;
    case LONG_TEXT:
        return AsLongText;
    case LONG_BINARY:
        return AsBytes;
    case SQL_VARBINARY:
        return size == 0 || size > LongestInBuffer ? AsBytes : AsText;
    case SQL_CHAR:
    case SQL_VARCHAR:
        return size == 0 || size > LongestInBuffer ? AsLongText : AsText;
    case SQL_BINARY:
        return AsText; // as hexadecimal digits
    case SQL_BIT:
    case SQL_TINYINT:
    case SQL_SMALLINT:
    case SQL_INTEGER:
    case SQL_BIGINT:
    case SQL_DECIMAL:
    case SQL_NUMERIC:
    case SQL_REAL:
    case SQL_FLOAT:
    case SQL_DOUBLE:
        return AsNumber;
    default:
        return AsLongText;
    }
}

struct InBuffer {
    SQLSMALLINT Type;
    size_t Bytes;
};

InBuffer BufferOf(int reading, SQLULEN size, int type)
{
    const size_t digits = type == SQL_BINARY || type == SQL_VARBINARY ? size * 2 : size;
    switch (reading) {
    case AsMoment:
        return {SQL_C_TYPE_TIMESTAMP, sizeof(SQL_TIMESTAMP_STRUCT)};
    case AsTime:
        return {SQL_C_TYPE_TIME, sizeof(SQL_TIME_STRUCT)};
    case AsNumber:
        return {SQL_C_CHAR, std::clamp<size_t>(size + 4, 48, 512)};
    default: // a character may take two places
        return {SQL_C_WCHAR, (2 * digits + 1) * sizeof(SQLWCHAR)};
    }
}

QString MomentText(const SQL_TIMESTAMP_STRUCT &m)
{
    return DateTimeText(DateTime(QDate(m.year, m.month, m.day), QTime(m.hour, m.minute, m.second)));
}

// Some drivers leave out the zero before the point.
QString NumberText(const char *text, qsizetype length)
{
    const bool negative = length && *text == '-';
    if (length > negative && text[negative] == '.')
        return (negative ? QStringLiteral("-0") : QStringLiteral("0")) +
               QLatin1StringView(text + negative, length - negative);
    return QString::fromLatin1(text, length);
}
} // namespace

TRow::TRow(TJexDatabase &database, int callerId) : FDatabase(database)
{
    database.ReplaceLostConnection();
    if (!database.Connected())
        throw EAbort(QStringLiteral("Unable to get database handle ") + QString::number(callerId));
    if (!database.FNoHandleBlocking && OnMainThread())
        FRunning.emplace();
    if (SQLAllocHandle(SQL_HANDLE_STMT, database.FConnection, &FHandle) != SQL_SUCCESS) {
        FHandle = nullptr;
        database.CheckODBCError();
        throw ESQLError(QStringLiteral("The database statement could not be created."));
    }
    ++FDatabase.FStatements;
    const auto seconds = SQLULEN(database.FQueryTimeout * database.FQueryTimeoutMultiplier + 0.5F);
    if (seconds) // a driver that has none does without
        SQLSetStmtAttr(FHandle, SQL_ATTR_QUERY_TIMEOUT, SQLPOINTER(seconds), SQL_IS_UINTEGER);
}

TRow::~TRow()
{
    SQLFreeHandle(SQL_HANDLE_STMT, FHandle);
    --FDatabase.FStatements;
}

void TRow::ReadEarly()
{
    SQLSetStmtAttr(FHandle, LOCAL_SERVER_ROWS_EARLY, SQLPOINTER(1), SQL_IS_UINTEGER); // others do it by themselves
}

// For what the server may take its time over.
int TRow::Await(const std::function<int()> &call)
{
    return CallDriver(call, [this] {
        ProcessMessages();
        FCanceled = FCanceled || (FDatabase.FExecutingAGrid && FDatabase.FBailFromGrid);
        if (FCanceled)
            SQLCancel(FHandle); // the call then comes back with an error
    });
}

void TRow::CheckCanceled() const
{
    if (FCanceled)
        throw EUserAbort(QStringLiteral("The operation was canceled."));
}

// Runs the statement and logs its start and its end.
int TRow::Execute(const QString &statement)
{
    FDatabase.ExpectTransaction();
    if (FOpen)
        SQLFreeStmt(FHandle, SQL_CLOSE);
    FOpen = FEmptyResult = false;
    FColumns.clear();
    FTick = 0;
    QElapsedTimer start;
    start.start();
    LogCmd(QStringLiteral(">  command [") + MaskSecrets(statement) + u']');
    int code = SQL_NO_DATA;
    if (!statement.trimmed().isEmpty()) {
        FOpen = true;
        code = Await([&] { return SQLExecDirectW(FHandle, Wide(statement), SQLINTEGER(statement.size())); });
    }
    const qint64 milliseconds = start.elapsed();
    LogCmd(u'<' + FDatabase.SlowMarks(milliseconds) + QStringLiteral("finished command in ") +
           QString::number(milliseconds) + QStringLiteral(" ms, result = ") + QString::number(code));
    CheckCanceled();
    return code;
}

int TRow::InitializeSQL(const QString &statement)
{
    const int code = Execute(statement);
    ProcessResult(code);
    return code;
}

bool TRow::InitializeSQLBool(const QString &statement)
{
    return ProcessResult(Execute(statement));
}

bool TRow::ExecuteSQLCommand(const QString &statement, TMessageList &errors)
{
    const int code = Execute(statement);
    if (code != SQL_SUCCESS && code != SQL_NO_DATA)
        Check(code, &errors);
    if (SQL_SUCCEEDED(code))
        DefineColumns();
    return !errors.isEmpty();
}

// Reports what the driver says about its answer. An error without a word is an error all the same.
void TRow::Check(int code, TMessageList *errors)
{
    if (!FDatabase.CheckODBCError(FHandle, errors) && !SQL_SUCCEEDED(code))
        throw ESQLError(QStringLiteral("The database driver reported an error without a message."));
}

bool TRow::GetProcedureDef(const QString &procedure)
{
    // "dbo.Name" is a schema and a name; the name is no pattern.
    const qsizetype point = procedure.lastIndexOf(u'.');
    const QString schema = procedure.left(std::max<qsizetype>(point, 0));
    QString name = procedure.mid(point + 1);
    FOpen = true;
    const int code = Await([&] {
        return SQLProcedureColumnsW(FHandle, nullptr, 0, point > 0 ? Wide(schema) : nullptr, SQLSMALLINT(schema.size()),
                                    Wide(name), SQLSMALLINT(name.size()), nullptr, 0);
    });
    CheckCanceled();
    return ProcessResult(code);
}

bool TRow::ProcessResult(int code)
{
    switch (code) {
    case SQL_SUCCESS_WITH_INFO:
        FDatabase.CheckODBCError(FHandle);
        [[fallthrough]];
    case SQL_SUCCESS:
        DefineColumns();
        return true;
    case SQL_NO_DATA:
        FEmptyResult = true;
        return true;
    default:
        Check(code);
        return false;
    }
}

void TRow::DefineColumns()
{
    SQLFreeStmt(FHandle, SQL_UNBIND);
    FColumns.clear();
    SQLSMALLINT count = 0;
    if (SQLNumResultCols(FHandle, &count) == SQL_ERROR)
        FDatabase.CheckODBCError(FHandle);
    FColumns.resize(size_t(count));
    for (SQLUSMALLINT number = 1; number <= count; ++number) {
        Column &column = FColumns[number - 1U];
        SQLWCHAR name[257];
        SQLSMALLINT length = 0, scale = 0, nullable = 0;
        SQLULEN size = 0;
        const int code = SQLDescribeColW(FHandle, number, name, 256, &length, &column.Type, &size, &scale, &nullable);
        if (code == SQL_ERROR)
            FDatabase.CheckODBCError(FHandle);
        column.Name = FromWide(name, std::min<SQLSMALLINT>(length, 256));
        column.Read = ReadingOf(column.Type, size);
        column.Precision = int(std::min<SQLULEN>(size, INT_MAX));
        column.Scale = scale;
    }
    Bind();
}

// The driver writes a whole row into the buffer. From the first long column on, values are asked for one by one:
// not every driver gives a column that lies before a bound one.
void TRow::Bind()
{
    const auto end = std::find_if(FColumns.begin(), FColumns.end(),
                                  [](const Column &c) { return c.Read == AsLongText || c.Read == AsBytes; });
    size_t bytes = 0;
    for (auto column = FColumns.begin(); column != end; ++column) {
        column->Offset = bytes;
        column->Bytes = BufferOf(column->Read, SQLULEN(column->Precision), column->Type).Bytes;
        bytes += (sizeof(SQLLEN) + column->Bytes + 7) & ~size_t(7);
    }
    if (FBuffer.size() < bytes)
        FBuffer.resize(bytes);
    for (auto column = FColumns.begin(); column != end; ++column) {
        char *place = FBuffer.data() + column->Offset;
        const InBuffer in = BufferOf(column->Read, SQLULEN(column->Precision), column->Type);
        if (SQLBindCol(FHandle, SQLUSMALLINT(column - FColumns.begin() + 1), in.Type, place + sizeof(SQLLEN),
                       SQLLEN(in.Bytes), reinterpret_cast<SQLLEN *>(place)) == SQL_ERROR)
            FDatabase.CheckODBCError(FHandle);
    }
}

bool TRow::MoveNext()
{
    if (!FOpen || FColumns.empty()) {
        FEmptyResult = true;
        return false;
    }
    const int code = SQLFetch(FHandle);
    FEmptyResult = code == SQL_NO_DATA;
    if (code != SQL_SUCCESS && code != SQL_SUCCESS_WITH_INFO) {
        if (code != SQL_NO_DATA)
            Check(code);
        return false;
    }
    if (code == SQL_SUCCESS_WITH_INFO)
        FDatabase.CheckODBCError(FHandle);
    ReadRow();
    IncTick();
    return true;
}

void TRow::ReadRow()
{
    for (size_t i = 0; i < FColumns.size(); ++i) {
        Column &column = FColumns[i];
        SQLLEN length = 0;
        if (column.Bytes)
            std::memcpy(&length, FBuffer.data() + column.Offset, sizeof length);
        // Longer than the driver said that it could be.
        column.Cut = column.Bytes && column.Read == AsText &&
                     (length == SQL_NO_TOTAL || length > SQLLEN(column.Bytes - sizeof(SQLWCHAR)));
        if (!column.Bytes || column.Cut)
            ReadLong(int(i + 1), column);
    }
}

void TRow::ReadLong(int number, Column &column)
{
    const bool binary = column.Read == AsBytes;
    SQLSMALLINT type = SQL_C_WCHAR;
    if (binary)
        type = SQL_C_BINARY;
    else if (column.Read != AsText && column.Read != AsLongText)
        type = BufferOf(column.Read, 0, column.Type).Type;

    const SQLLEN terminator = binary ? 0 : type == SQL_C_CHAR ? 1 : SQLLEN(sizeof(SQLWCHAR));
    alignas(8) char piece[16384];
    QByteArray value;
    column.Blob.clear();
    column.Data.clear();
    for (;;) {
        SQLLEN length = 0;
        const int code = SQLGetData(FHandle, SQLUSMALLINT(number), type, piece, sizeof piece, &length);
        column.Null = code != SQL_NO_DATA && length == SQL_NULL_DATA;
        if (code == SQL_NO_DATA || column.Null)
            break;
        if (!SQL_SUCCEEDED(code)) {
            Check(code);
            return;
        }
        if (type == SQL_C_TYPE_TIMESTAMP) {
            column.Data = MomentText(*reinterpret_cast<SQL_TIMESTAMP_STRUCT *>(piece));
            return;
        }
        if (type == SQL_C_TYPE_TIME) {
            const auto &t = *reinterpret_cast<SQL_TIME_STRUCT *>(piece);
            column.Data = TimeText(QTime(t.hour, t.minute, t.second));
            return;
        }
        const bool more = length == SQL_NO_TOTAL || length > SQLLEN(sizeof piece) - terminator;
        value.append(piece, more ? SQLLEN(sizeof piece) - terminator : length);
        if (!more)
            break;
        IncTick();
    }
    if (binary)
        column.Blob = value;
    else if (type == SQL_C_CHAR)
        column.Data = NumberText(value.constData(), value.size());
    else
        column.Data = FromWide(reinterpret_cast<const SQLWCHAR *>(value.constData()), value.size() / 2);
}

bool TRow::MoreResults(TMessageList *errors)
{
    if (!FOpen)
        return false;
    const int code = Await([&] { return SQLMoreResults(FHandle); });
    CheckCanceled();
    if (code == SQL_NO_DATA) {
        FOpen = false;
        FColumns.clear();
        return false;
    }
    if (code != SQL_SUCCESS)
        Check(code, errors);
    if (SQL_SUCCEEDED(code))
        DefineColumns();
    else
        FColumns.clear(); // an error that is only told, not raised; what follows it is still to come
    return true;
}

void TRow::Finish(TMessageList *errors)
{
    while (MoreResults(errors))
        IncTick();
}

long long TRow::GetRowCount() const
{
    SQLLEN count = -1;
    if (SQLRowCount(FHandle, &count) == SQL_ERROR)
        FDatabase.CheckODBCError(FHandle);
    return count;
}

void TRow::IncTick()
{
    if (++FTick < StepsBetweenMessages)
        return;
    FTick = 0;
    ProcessMessages();
    CheckCanceled();
}

QString TRow::GetColumnName(int column) const
{
    return FColumns.at(size_t(column - 1)).Name;
}

bool TRow::IsMoney(int column) const
{
    constexpr int digitsOfMoney = 19; // the driver tells it as a decimal number
    const Column &c = FColumns.at(size_t(column - 1));
    return (c.Type == SQL_DECIMAL || c.Type == SQL_NUMERIC) && c.Precision == digitsOfMoney;
}

int TRow::GetColumnType(int column) const
{
    return OlderTypeNumber(FColumns.at(size_t(column - 1)).Type);
}

std::vector<TResultColumn> TRow::Describe() const
{
    std::vector<TResultColumn> described;
    for (int number = 1; number <= ColumnCount(); ++number) {
        const Column &column = FColumns[size_t(number - 1)];
        const int type = OlderTypeNumber(column.Type);
        TResultColumn result{column.Name, TResultColumn::Text, column.Precision};
        if (column.Read == AsMoment)
            result.Kind = TResultColumn::Moment;
        else if (type == SQL_BIT)
            result.Kind = TResultColumn::YesNo;
        else if (IsMoney(number))
            result.Kind = TResultColumn::Money;
        else if (column.Read == AsNumber)
            result.Kind = column.Scale > 0 || type == SQL_REAL || type == SQL_FLOAT || type == SQL_DOUBLE
                              ? TResultColumn::Decimal
                              : TResultColumn::Whole;
        described.push_back(result);
    }
    return described;
}

QString TRow::GetColumnDataWithSpacing(int number) const
{
    const Column &column = FColumns.at(size_t(number - 1));
    if (!column.Bytes || column.Cut)
        return column.Data;
    const char *place = FBuffer.data() + column.Offset;
    const SQLLEN length = *reinterpret_cast<const SQLLEN *>(place);
    if (length == SQL_NULL_DATA)
        return {};
    place += sizeof(SQLLEN);
    switch (column.Read) {
    case AsMoment:
        return MomentText(*reinterpret_cast<const SQL_TIMESTAMP_STRUCT *>(place));
    case AsTime: {
        const auto &t = *reinterpret_cast<const SQL_TIME_STRUCT *>(place);
        return TimeText(QTime(t.hour, t.minute, t.second));
    }
    case AsNumber:
        return NumberText(place, std::min<qsizetype>(length, qsizetype(column.Bytes - 1)));
    default:
        return FromWide(reinterpret_cast<const SQLWCHAR *>(place), length / qsizetype(sizeof(SQLWCHAR)));
    }
}

QString TRow::GetColumnData(int column) const
{
    QString text = GetColumnDataWithSpacing(column);
    qsizetype length = text.size();
    while (length > 0 && text[length - 1] == u' ')
        --length;
    text.truncate(length);
    return text;
}

QStringList TRow::GetColumnsData() const
{
    QStringList values;
    values.reserve(ColumnCount());
    for (int column = 1; column <= ColumnCount(); ++column)
        values << GetColumnData(column);
    return values;
}

QString TRow::GetColumnDataPad(int column) const
{
    return RightPad(GetColumnDataWithSpacing(column), PadWidth(column));
}

bool TRow::IsNull(int number) const
{
    const Column &column = FColumns.at(size_t(number - 1));
    if (!column.Bytes || column.Cut)
        return column.Null;
    return *reinterpret_cast<const SQLLEN *>(FBuffer.data() + column.Offset) == SQL_NULL_DATA;
}

QByteArray TRow::GetColumnBlob(int number) const
{
    const Column &column = FColumns.at(size_t(number - 1));
    const bool isShort = column.Read == AsText && (column.Type == SQL_BINARY || column.Type == SQL_VARBINARY);
    return isShort ? QByteArray::fromHex(GetColumnDataWithSpacing(number).toLatin1()) : column.Blob;
}

int TRow::PadWidth(int number) const
{
    const Column &column = FColumns.at(size_t(number - 1));
    const int size = column.Read == AsLongText || column.Read == AsBytes ? 0 : column.Precision;
    return std::max(size, int(column.Name.size()));
}
