// Reading the rows of a result: row sets, bound columns, SQLGetData in pieces.
#include "localserver/driver/Handles.h"

#include <algorithm>
#include <utility>

namespace korvelsql
{
// All, or as many as are wanted when the server still finds more.
std::size_t Statement::RowTotal(std::size_t wanted) const
{
    const std::size_t count = current->rows->Count(wanted);
    return maxRows ? std::min<std::size_t>(count, maxRows) : count;
}

SQLULEN Statement::RowNumber() const
{
    return current && current->rows && firstRow >= 0 && rowsInSet > 0 ? static_cast<SQLULEN>(firstRow) + position + 1
                                                                      : 0;
}

// The row from 0 with which a fetch begins: below 0 before the first, the number of rows behind the last.
std::int64_t Statement::StartOfFetch(SQLSMALLINT orientation, SQLLEN offset, std::int64_t total,
                                     std::int64_t size) const
{
    const bool isBefore = firstRow < 0, isAfter = firstRow >= total;
    std::int64_t start = 0;
    switch (orientation) {
    case SQL_FETCH_NEXT:
        return isBefore ? 0 : isAfter ? total : firstRow + static_cast<std::int64_t>(rowsInSet);
    case SQL_FETCH_FIRST:
        return 0;
    case SQL_FETCH_LAST:
        return std::max<std::int64_t>(total - size, 0);
    case SQL_FETCH_PRIOR:
        return isBefore || firstRow == 0 ? -1 : std::max<std::int64_t>((isAfter ? total : firstRow) - size, 0);
    case SQL_FETCH_ABSOLUTE:
        start = offset > 0 ? offset - 1 : offset < 0 ? total + offset : -1;
        return offset < 0 && start < 0 && -offset <= size ? 0 : start;
    case SQL_FETCH_RELATIVE:
        start = isBefore  ? (offset > 0 ? offset - 1 : -1)
                : isAfter ? (offset < 0 ? total + offset : total)
                          : firstRow + offset;
        return start < 0 && !isBefore && firstRow > 0 && -offset <= size ? 0 : start;
    default:
        throw Failure{"HY106", "Fetch type out of range"};
    }
}

SQLRETURN Statement::Fetch(SQLSMALLINT orientation, SQLLEN offset)
{
    if (!HasRows())
        throw Failure{"24000", "Invalid cursor state"};
    if (orientation != SQL_FETCH_NEXT && cursorType == SQL_CURSOR_FORWARD_ONLY)
        throw Failure{"HY106", "Fetch type out of range"};

    const auto size = static_cast<std::int64_t>(std::max<SQLULEN>(rows->arraySize, 1));
    const std::int64_t next = std::max<std::int64_t>(firstRow, 0) + static_cast<std::int64_t>(rowsInSet);
    const bool isForward = cursorType == SQL_CURSOR_FORWARD_ONLY;
    const auto total =
        static_cast<std::int64_t>(isForward ? RowTotal(static_cast<std::size_t>(next + size)) : RowTotal());
    const std::int64_t start = StartOfFetch(orientation, offset, total, size);
    dataColumn = 0;
    position = 0;
    rowsInSet = start < 0 || start >= total ? 0 : static_cast<std::size_t>(std::min(size, total - start));
    firstRow = start < 0 ? -1 : std::min(start, total);
    if (columnsDescriptor.processed)
        *columnsDescriptor.processed = rowsInSet;
    SQLUSMALLINT *status = columnsDescriptor.status;
    for (std::int64_t i = static_cast<std::int64_t>(rowsInSet); status && i < size; ++i)
        status[i] = SQL_ROW_NOROW;
    if (rowsInSet == 0) {
        AwaitEnd();
        if (start >= total && !current->messagesAtEnd.empty()) {
            const auto messages = std::exchange(current->messagesAtEnd, {});
            for (const Diagnostic &each : messages)
                diagnostics.Add(each);
            if (HasError(messages))
                return SQL_ERROR;
        }
        return SQL_NO_DATA;
    }

    std::size_t failed = 0;
    for (std::size_t i = 0; i < rowsInSet; ++i) {
        const SQLRETURN result = FillRow(static_cast<SQLULEN>(firstRow) + i, i);
        failed += result == SQL_ERROR;
        if (status)
            status[i] = result == SQL_ERROR     ? SQL_ROW_ERROR
                        : result == SQL_SUCCESS ? SQL_ROW_SUCCESS
                                                : SQL_ROW_SUCCESS_WITH_INFO;
    }
    if (failed == rowsInSet && size == 1)
        return SQL_ERROR;
    return diagnostics.records.empty() ? SQL_SUCCESS : SQL_SUCCESS_WITH_INFO;
}

SQLRETURN Statement::FillRow(SQLULEN row, SQLULEN place)
{
    const auto &columns = current->rows->Columns();
    const std::size_t bound = std::min(rows->bindings.size(), columns.size());
    if (bound == 0 || retrieveData == SQL_RD_OFF)
        return SQL_SUCCESS;
    current->rows->Read(row, cells);
    cellsRow = static_cast<std::int64_t>(row);
    SQLRETURN result = SQL_SUCCESS;
    for (std::size_t i = 0; i < bound; ++i) {
        const Binding &binding = rows->bindings[i];
        if (!binding.isBound)
            continue;
        Target target;
        target.cType = binding.type;
        target.room = binding.room;
        target.scale = binding.scale;
        const SQLSMALLINT cType =
            binding.type == SQL_C_DEFAULT ? DefaultCType(Odbc(columns[i].type).sqlType) : binding.type;
        const SQLLEN fixed = FixedSize(cType);
        target.data = Place(binding, *rows, binding.data, fixed ? fixed : binding.room, place);
        target.length = static_cast<SQLLEN *>(Place(binding, *rows, binding.length, sizeof(SQLLEN), place));
        target.indicator = static_cast<SQLLEN *>(Place(binding, *rows, binding.indicator, sizeof(SQLLEN), place));
        const std::size_t before = diagnostics.records.size();
        try {
            Progress progress;
            Deliver(cells[i], columns[i].type, target, progress, diagnostics);
            if (diagnostics.records.size() > before && result == SQL_SUCCESS)
                result = SQL_SUCCESS_WITH_INFO;
        } catch (const Failure &failure) {
            diagnostics.Add(failure);
            result = SQL_ERROR;
        }
        for (std::size_t each = before; each < diagnostics.records.size(); ++each) {
            diagnostics.records[each].row = static_cast<SQLLEN>(place) + 1;
            diagnostics.records[each].column = static_cast<SQLINTEGER>(i) + 1;
        }
    }
    return result;
}

SQLRETURN Statement::GetData(SQLUSMALLINT column, SQLSMALLINT cType, SQLPOINTER data, SQLLEN room, SQLLEN *length)
{
    if (!HasRows() || RowNumber() == 0)
        throw Failure{"24000", "Invalid cursor state"};
    const ResultColumn &wanted = Column(column);
    const std::int64_t row = firstRow + static_cast<std::int64_t>(position);
    if (cellsRow != row) {
        current->rows->Read(static_cast<std::size_t>(row), cells);
        cellsRow = row;
    }
    int scale = -1;
    if (cType == SQL_ARD_TYPE) {
        const Binding *binding = rows->Find(column);
        cType = binding ? binding->type : SQLSMALLINT(SQL_C_DEFAULT);
    }
    if (cType == SQL_C_NUMERIC && column <= rows->bindings.size())
        scale = rows->bindings[column - 1].scale;
    if (dataColumn != column || dataType != cType) {
        dataProgress = Progress();
        dataColumn = column;
        dataType = cType;
    }
    return Deliver(cells[column - 1], wanted.type, {cType, data, room, length, length, scale}, dataProgress,
                   diagnostics);
}

SQLRETURN Statement::SetPosition(SQLULEN row)
{
    if (row < 1 || row > rowsInSet)
        throw Failure{"HY107", "Row value out of range"};
    position = row - 1;
    dataColumn = 0;
    return SQL_SUCCESS;
}

} // namespace korvelsql
